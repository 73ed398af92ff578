#include "world/abilities/summons/AbilityShark.h"

#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Tags.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/AttributeData.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/AimHelp.h"
#include "world/abilities/effects/QvSharkController.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/TargetingManager.h"
#include "world/characters/damage/Health.h"
#include "world/combat/Opponents.h"
#include "world/hits/Hits.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::AbilityShark) {
    ENGINE_FIELD(sharkBlueprint);
    ENGINE_FIELD(fishShotBlueprint);
    ENGINE_FIELD(shotHeightCorrector);
}

namespace App {

using engine::Ref, engine::Vector3;

void AbilityShark::OnInitialized() {
    Ability::OnInitialized();
    sharkcontroller = sharkBlueprint->Instantiate()->FindComponent<QvSharkController>();
    sharkcontroller->Initialization(Owner());
    fishShotSceneling = fishShotBlueprint->Instantiate(Sceneling());
    DeactivateShotPath();
}

void AbilityShark::OnObjectDestroyed() {
    if (sharkcontroller) sharkcontroller->Sceneling()->Destroy();
}

float AbilityShark::GetEnergyConsumationModifier() { return Percentual(AttributeType::SharkEnergyCost); }

void AbilityShark::StoreTarget(const Ref<engine::Sceneling>& targetObject,
                               const Ref<VehicleComponents>& targetVehicle) {
    target = targetObject;
    vehicle = targetVehicle;
}

bool AbilityShark::CanActivate() {
    if (!Ability::CanActivate()) return false;
    StoreTarget({}, {});
    if (const auto collider = AimHit().collider) {
        const auto ridden = WhoIs::Resolve(collider, WhoIs::Masks().AllStreetVehicles()).sceneling;
        const auto components = ridden ? ridden->FindComponent<VehicleComponents>() : nullptr;
        if (const auto rider = components ? components->GetCurrentDriver() : nullptr)
            StoreTarget(rider->Sceneling(), components);
        else
            StoreTarget(WhoIs::Resolve(collider, WhoIs::Masks().AllHumans()).sceneling, {});
    }
    if (!target || target.Get() == Owner()) StoreTarget(FindMeantPerson(), {});
    return bool(target);
}

/// In a fight it takes no bystander whom the player has not aimed at.
Ref<engine::Sceneling> AbilityShark::FindMeantPerson() const {
    const std::array found{FindAtArmsLength(), FindBesideAim(), FindAttacker(PlayerOwner())};
    for (const auto& one : found)
        if (one && IsOpponentOf(one, PlayerOwner())) return one;
    if (IsAimAtFigure(*PlayerOwner())) return {};
    return found[0] ? found[0] : found[1];
}

/// The crosshair looks past whoever stands so close to the hero.
Ref<engine::Sceneling> AbilityShark::FindAtArmsLength() const {
    constexpr float Reach = 2.5f, Aside = 50; // metres, degrees
    const Vector3 view = gameplayDirector->VirtualTarget()->GetDirection().Flat();
    for (const auto& person : TargetingManager::NearestByTags({Tags::Enemy}, Owner()->Position())) {
        const Vector3 way = person->Position() - Owner()->Position();
        if (way.Length() > Reach) break;
        const auto agent = person->FindComponent<HumanAgent>();
        const auto health = HealthOf(person);
        if (agent && !agent->GetVehicle() && health && !health->Dead() && Angle(view, way.Flat()) < Aside)
            return person;
    }
    return {};
}

/// An opponent, if there is one.
Ref<engine::Sceneling> AbilityShark::FindBesideAim() const {
    constexpr float Range = 35; // metres
    Ref<engine::Sceneling> found;
    for (const auto& one : FindNearAim(PlayerOwner(), Range)) {
        const auto person = one->FindComponent<HumanAgent>();
        if (!person || person->GetVehicle()) continue;
        if (IsOpponentOf(one, PlayerOwner())) return one;
        if (!found) found = one;
    }
    return found;
}

void AbilityShark::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    sharkcontroller->StartAttack(target.Get(), vehicle);
    bRenderShotPath = true;
    pathTimer.Stop();
    fishShotSceneling->SetPosition(Owner()->Position() + shotHeightCorrector);
    SetActiveSafe(fishShotSceneling, true);
}

void AbilityShark::OnUpdate(float deltaTime) {
    constexpr float FishSpeed = 30; // metres a second
    PlayCastAnimation();
    if (pathTimer.Done() || !target) DeactivateShotPath();
    if (!bRenderShotPath) return;
    const Vector3 goal = target->Position() + shotHeightCorrector;
    fishShotSceneling->LookAt(goal);
    fishShotSceneling->SetPosition(MoveTowards(fishShotSceneling->Position(), goal, FishSpeed * deltaTime));
    if (Distance(fishShotSceneling->Position(), goal) > 0.1f) return;
    pathTimer.Run(0.5f);
    bRenderShotPath = false;
}

void AbilityShark::OnDeactivated() {
    Ability::OnDeactivated();
    DeactivateShotPath();
}

void AbilityShark::DeactivateShotPath() {
    pathTimer.Stop();
    bRenderShotPath = false;
    SetActiveSafe(fishShotSceneling, false);
}

}
