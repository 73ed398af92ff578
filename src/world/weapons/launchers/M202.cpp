/*
 * Finds targets, marks them and fires a rocket at each in one salvo. Four times a second
 * StoreTargets gathers candidates from the managers, sorts them and fills transformTargets; the
 * markers follow those slots every frame, and OnShoot reads the same slots. A slot index therefore
 * stands for one target, its marker and its rocket. The number of rockets launched passes to
 * ConsumeAmmo through ammoToConsume.
 */
#include "world/weapons/launchers/M202.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/ai/BossManager.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/FireManager.h"
#include "world/characters/damage/Health.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/aircraft/HelicopterAI.h"
#include "world/vehicles/aircraft/HelicopterAIManager.h"
#include "world/vehicles/trains/SplinoTrainManager.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::M202) {
    ENGINE_FIELD(markers);
    ENGINE_FIELD(aimSound);
}

namespace App {

using engine::Ref, engine::Vector3;

void M202::OnInitialize() {
    RocketLauncher::OnInitialize();
    const auto train = GameplayDirector()->GetManager<SplinoTrainManager>();
    // Decided once here, so later searches skip the trains altogether when there were no cars at
    // this point.
    existsTrainManager = train && !train->Cars().IsEmpty();
}

void M202::OnObjectEnabled() {
    // Detached, so that the markers stand in the world and don't swing with the weapon. For the
    // same reason they must be destroyed separately in OnObjectDestroyed.
    for (const auto& marker : markers) marker->SetParent({});
}

void M202::OnObjectDisabled() {
    for (const auto& marker : markers) SetActiveSafe(marker, false);
    ClearTargets();
}

void M202::OnObjectDestroyed() {
    for (const auto& marker : markers)
        if (marker) marker->Destroy();
}

void M202::OnUpdate(float deltaTime) {
    RocketLauncher::OnUpdate(deltaTime);
    // The countdown starts at zero, so the first update searches at once. The markers are moved in
    // every frame, as targets move between searches.
    lastTargetCheck -= deltaTime;
    if (lastTargetCheck <= 0) {
        lastTargetCheck = 0.25f;
        StoreTargets();
    }
    for (int index = 0; index < SalvoSize; ++index) UpdateMarker(index);
}

void M202::UpdateMarker(int index) {
    const auto& target = transformTargets[index];
    const auto health = target ? target->FindComponent<Health>() : nullptr;
    // An inactive object still counts while its own Health is alive, and an object without Health
    // counts while it is active.
    const bool isThere = target && ((health && !health->Dead()) || target->IsActive());
    if (!isThere || IsReloading() || Ammo() < 1 || Distance(target->Position(), Position()) <= 2)
        return DeactiveMarker(index);

    const auto& marker = markers[index];
    // The sound belongs to the moment of locking on; without this test it would start again in
    // every frame.
    if (!marker->IsActiveSelf()) {
        marker->SetActive(true);
        PlaySound(aimSound);
    }
    const Vector3 position = target->Position();
    // One metre from the target towards the weapon and a little higher. For a level target 10
    // metres away the marker hangs 9 metres away and 0.75 metres up.
    marker->SetPosition(position - (position - Position()).Unit() + Vector3::Up * 0.75f);
    const Vector3 way = position - GameplayDirector()->Camera()->Sceneling()->Position();
    marker->SetForward(way);
    constexpr float PlainAt = 14; // metres where it has its own size; near ones would hide the target, far ones vanish
    // At 7 metres from the camera the scale is 0.5. It stops shrinking below 6.3 metres and stops
    // growing beyond 56.
    marker->SetLocalScale(Vector3::One * engine::Clamp(way.Length() / PlainAt, 0.45f, 4));
}

// The counter starts at zero because ConsumeAmmo resets it, and it is compared with the ammo so
// that a salvo never launches more rockets than are loaded. Empty slots and wrecks cost nothing:
// with three targets, one of them a wreck, two rockets leave and two are consumed.
void M202::OnShoot(const Ref<engine::Sceneling>&) {
    for (int index = 0; index < SalvoSize && ammoToConsume < Ammo(); ++index) {
        const auto& target = transformTargets[index];
        if (!target) continue;
        if (const auto fire = target->FindComponent<FireManager>(); fire && fire->IsWreck()) continue;
        const auto rocket = GetBulletFromPool().Cast<RM202Bullet>();
        rocket->SetTarget(target);
        rocket->Activate(target->Position(), this, index);
        ++ammoToConsume;
    }
}

int M202::GetTargetCount() const {
    return int(std::ranges::count_if(transformTargets, [](const auto& target) { return bool(target); }));
}

void M202::ClearTargets() {
    transformTargets.fill({});
    for (TargetInfo& record : targets) record.Reset();
}

// Old targets go first, so without an owner the weapon is left with none. Candidates are tested
// with CanLockOn only after sorting, while the slots are filled from the front, so a rejected one
// takes no slot from the next.
void M202::StoreTargets() {
    ClearTargets();
    if (!Owner()) return;
    CollectCandidates();
    std::ranges::sort(targets.Span(),
                      [](const TargetInfo& x, const TargetInfo& y) { return TargetInfoComparer::Compare(x, y) < 0; });
    // No more targets than rockets: with two left, two are marked.
    const int slots = std::min(SalvoSize, Ammo());
    int filled = 0;
    // Records left over from a larger search stay in the list, hence the test for empty ones.
    for (const TargetInfo& record : targets)
        if (filled < slots && !record.IsEmpty && CanLockOn(record.Transform))
            transformTargets[filled++] = record.Transform;
}

// The Health may sit on a parent, as the candidate can be just a part of something. The angle is
// measured from the aim direction, so the cone reaches 50 degrees to either side.
bool M202::CanLockOn(const Ref<engine::Sceneling>& candidate) const {
    constexpr float Indestructible = 10000; // hit points
    constexpr float Cone = 50;              // degrees
    const auto health = candidate->FindInParents<Health>();
    return health && !health->Dead() && health->MaxHealth() < Indestructible &&
           health->Sceneling()->Layer() != Layers::Player &&
           engine::Angle(VirtualTarget()->GetDirection(), candidate->Position() - Position()) < Cone;
}

// Gathers without regard to angle or health, which CanLockOn tests later. Bosses, helicopters and
// army machines get Priority_10, everything else Priority_1. Every manager may be absent and then
// adds nothing.
void M202::CollectCandidates() {
    const auto director = GameplayDirector();
    const auto addAll = [this](const auto& components, TargetPriority priority) {
        for (const auto& component : components)
            if (component) AddTargetPriority(component->Sceneling(), priority);
    };

    if (const auto bosses = director->GetManager<BossManager>(); bosses && bosses->boss)
        AddTargetPriority(bosses->boss->Sceneling(), TargetPriority::Priority_10);

    spawnedHelicopters.Clear();
    if (const auto helicopters = director->GetManager<HelicopterAIManager>())
        helicopters->GetSpawnedHelicopters(spawnedHelicopters);
    addAll(spawnedHelicopters, TargetPriority::Priority_10);

    LoadVehicles();
    for (const auto& vehicle : spawnedVehicles) {
        if (!vehicle) continue;
        // A vehicle without settings counts as Unknown and so gets the low priority.
        const VehicleCategory category =
            vehicle->Settings() ? vehicle->Settings()->Category() : VehicleCategory::Unknown;
        const bool isArmy = category == VehicleCategory::MechAI || category == VehicleCategory::TankAI;
        AddTargetPriority(vehicle->Sceneling(), isArmy ? TargetPriority::Priority_10 : TargetPriority::Priority_1);
    }

    if (existsTrainManager) {
        // The doors are the targets on a train, not the cars themselves.
        engine::List<Ref<engine::WagonDoor>> doors;
        for (const auto& car : director->GetManager<SplinoTrainManager>()->Cars())
            if (car && car->WagonObject()) car->WagonObject()->FindAllInChildren(doors);
        addAll(doors, TargetPriority::Priority_1);
    }
    if (const auto humans = director->GetManager<HumanSpawner>())
        addAll(humans->SpawnedEnemies(), TargetPriority::Priority_1);
    if (const auto animals = director->GetManager<FarmingAnimalsSpawner>())
        addAll(animals->SpawnedAnimals(), TargetPriority::Priority_1);
}

void M202::LoadVehicles() {
    spawnedVehicles.Clear();
    const auto vehicles = GameplayDirector()->GetManager<VehiclesManager>();
    if (!vehicles) return;
    for (const VehicleCategory category : {VehicleCategory::Unknown, VehicleCategory::MechAI, VehicleCategory::TankAI})
        if (const auto spawner = vehicles->GetVehicleSpawner(category)) spawner->GetSpawnedVehicles(spawnedVehicles);
}

void M202::AddTargetPriority(const Ref<engine::Sceneling>& transform, TargetPriority priority) {
    GetOrCreateEmpty().Set(transform, priority, Distance(Owner()->Position(), transform->Position()));
}

// Takes the first empty record and adds one only if there is none, so repeated searches don't
// lengthen the list. The reference points into the list and should be used before the next record
// is added.
TargetInfo& M202::GetOrCreateEmpty() {
    TargetInfo* empty = targets.Find([](const TargetInfo& record) { return record.IsEmpty; });
    return empty ? *empty : targets.Add({});
}

}
