/*
 * Chooses targets for the hero, either the best one in the line of sight or the nearest one to a
 * place. Both ways fill the shared list m_Targets through CollectTargets, which asks the spawners
 * and managers for what is there now. GetBestTarget then has ProcessTargets score each entry by
 * distance and angle, while GetNearest ignores the scores and compares distances itself. Since the
 * lists are members, each search overwrites the last one, and a search must not be started while
 * another still reads them. NearestByTags stands apart and uses lists of its own.
 */
#include "world/characters/TargetingManager.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/BossManager.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/weapons/VirtualTarget.h"

// Each kind has its own bit, so kinds can be combined: Enemy and Vehicle give 3, and All is 1 + 2
// + 4 + 8 = 15.
ENGINE_DESCRIBE_ENUM(App::TargetMask) {
    type.isFlags = true;
    type.values = {{"None", 0}, {"Enemy", 1}, {"Vehicle", 2}, {"Boss", 4}, {"Animal", 8}, {"All", 15}};
}
ENGINE_DESCRIBE(App::TargetingManager) {}

namespace App {

using engine::Ref;
using engine::Vector3;

void TargetingManager::OnInitialize() {
    // Room made in advance, so that usual searches need not allocate; it is no limit.
    m_Vehicles.Reserve(64);
    m_Targets.Reserve(128);
    // CollectTargets checks each of these before use, so a manager that is not there just adds no
    // targets.
    m_HumanSpawner = m_GameplayDirector->GetManager<HumanSpawner>();
    m_VehiclesManager = m_GameplayDirector->GetManager<VehiclesManager>();
    m_BossManager = m_GameplayDirector->GetManager<BossManager>();
    m_AnimalSpawner = m_GameplayDirector->GetManager<FarmingAnimalsSpawner>();
}

Ref<IAttackableObject> TargetingManager::GetBestTarget(float maxRange, float maxCameraAngle, TargetMask mask,
                                                       bool checkPhysics) {
    ProcessTargets(maxRange, maxCameraAngle, mask, checkPhysics);
    const TargetData* best = nullptr;
    // Starting from Missed leaves out whatever EvaluateTarget rejected, and if nothing else
    // remains the result is empty. Of two equal scores the one collected first wins.
    for (const TargetData& target : m_Targets)
        if (target.Score > (best ? best->Score : Missed)) best = &target;
    return best ? best->Object : nullptr;
}

// Looks at enemies and vehicles only, in all directions and at any distance. Targets whose maximum
// health is above the limit are passed over, however little they have left.
Ref<Health> TargetingManager::GetNearest(Vector3 position, float maxHealth) {
    m_Targets.Clear();
    CollectTargets(TargetMask(int(TargetMask::Enemy) | int(TargetMask::Vehicle)));
    const auto hero = m_GameplayDirector->Player();
    // Whatever SparedBy returns for the hero is left out below, even if it is the nearest.
    const auto spared = SparedBy(hero ? hero->Sceneling() : nullptr);
    Ref<Health> nearest;
    float nearestDistance = std::numeric_limits<float>::infinity();
    for (const TargetData& target : m_Targets) {
        const auto health = target.Object->Health();
        if (!health || health->Dead() || health->MaxHealth() > maxHealth || health->Sceneling() == spared) continue;
        const float distance = Distance(health->Position(), position);
        if (distance < nearestDistance) nearest = health;
        nearestDistance = std::min(nearestDistance, distance);
    }
    // The vehicles were needed only while collecting; emptying the list lets go of these
    // references until the next search.
    m_Vehicles.Clear();
    return nearest;
}

engine::List<Ref<engine::Sceneling>> TargetingManager::NearestByTags(std::initializer_list<engine::Name> tags,
                                                                     Vector3 from) {
    engine::List<Ref<engine::Sceneling>> all, tagged;
    for (const engine::Name tag : tags) {
        tagged.Clear();
        engine::Scenes::FindAllByTag(tag, tagged);
        all.AddRange(tagged);
    }
    // Squared distances give the same order as real ones and save the roots. The sort is stable,
    // so objects equally far away stay in the order in which the tags were given.
    std::ranges::stable_sort(all.Span(), {},
                             [from](const auto& object) { return (object->Position() - from).LengthSquared(); });
    return all;
}

void TargetingManager::ProcessTargets(float maxRange, float maxCameraAngle, TargetMask mask, bool checkPhysics) {
    // Cleared before the camera is checked, so that without a camera GetBestTarget finds an empty
    // list and not the targets of the last search.
    m_Targets.Clear();
    const auto camera = m_GameplayDirector->Camera();
    if (!camera) return;
    const auto& aim = m_GameplayDirector->VirtualTarget();
    // A virtual target, if there is one, replaces the camera's direction; distances and rays still
    // start at the camera.
    const Vector3 lookDirection = aim ? aim->GetDirection() : camera->Sceneling()->Forward();
    CollectTargets(mask);
    for (TargetData& target : m_Targets)
        EvaluateTarget(target, maxRange, maxCameraAngle, lookDirection, camera->Sceneling()->Position(), checkPhysics);
    m_Vehicles.Clear();
}

void TargetingManager::CollectTargets(TargetMask mask) {
    if (HasFlag(mask, TargetMask::Enemy) && m_HumanSpawner)
        for (const auto& human : m_HumanSpawner->SpawnedEnemies())
            if (human && human->IsAlive()) AddTarget(human);
    if (HasFlag(mask, TargetMask::Vehicle) && m_VehiclesManager) {
        m_VehiclesManager->GetAllSpawnedVehiles(m_Vehicles);
        for (const auto& vehicle : m_Vehicles) AddTarget(vehicle);
    }
    if (HasFlag(mask, TargetMask::Boss) && m_BossManager) AddTarget(m_BossManager->boss.As<IAttackableObject>());
    if (HasFlag(mask, TargetMask::Animal) && m_AnimalSpawner)
        for (const auto& animal : m_AnimalSpawner->SpawnedAnimals())
            if (animal && animal->IsAlive()) AddTarget(animal);
}

void TargetingManager::EvaluateTarget(TargetData& target, float maxRange, float maxAngle, Vector3 lookDirection,
                                      Vector3 lookPosition, bool checkPhysics) {
    const Vector3 way = target.Object->Sceneling()->Position() - lookPosition;
    target.Distance = way.Length();
    target.Angle = engine::Angle(lookDirection, way.Unit());
    // Set before the checks, so that each early return leaves the target rejected.
    target.Score = Missed;
    if (target.Distance > maxRange || target.Angle > maxAngle) return;
    // The ray ends at the target's position, so obstacles behind it do not count. A single hit is
    // still accepted; from two on the target is rejected.
    if (checkPhysics && engine::Physics::CastRay(m_Hits, lookPosition, way.Unit(), target.Distance,
                                                 {.layers = LayerMasks::Obstacles}) >= 2)
        return;
    // One metre weighs as much as one degree. With limits of 50 metres and 30 degrees, a target at
    // 20 metres and 10 degrees gets 30 + 20 = 50.
    target.Score = (maxRange - target.Distance) + (maxAngle - target.Angle);
    const auto vehicle = target.Object.As<VehicleComponents>();
    // Halving lets an empty street vehicle lose to livelier targets without ruling it out: its 50
    // becomes 25, and an enemy at 30 metres and 20 degrees wins with 20 + 10 = 30.
    if (vehicle && vehicle->IsStreetVehicle() && !vehicle->GetCurrentDriver()) target.Score /= 2;
}

}
