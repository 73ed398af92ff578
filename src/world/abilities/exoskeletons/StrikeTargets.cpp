/*
 * Finds what a strike has hit by searching from the struck object up through its parents, and
 * breaks struck parts.
 */
#include "world/abilities/exoskeletons/StrikeTargets.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "world/ai/BossManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/weapons/Victims.h"

namespace App {

using engine::Ref;

Ref<engine::Body> FindEnemyHips(const Ref<engine::Sceneling>& target) {
    const auto enemy = target ? target->FindInParents<EnemyAgent>() : nullptr;
    const auto hips = enemy && enemy->Animator() ? enemy->Animator()->Bone(engine::HumanBone::Hips) : nullptr;
    return hips ? hips->FindComponent<engine::Body>() : nullptr;
}

// Needs a target, whereas `FindEnemyHips` accepts none.
Ref<Health> FindBossHealth(const Ref<engine::Sceneling>& target) {
    const auto boss = target->FindInParents<Boss>();
    return boss ? boss->Health() : nullptr;
}

void BurstStruckPart(const Ref<engine::Collider>& collider, engine::Vector3 from) {
    // The vehicle part is tried when no fragments burst, so one strike does not do both.
    if (!BurstFragments(collider, from)) BurstVehiclePart(collider, from);
}

}
