/*
 * Finds the colliders that a human's own capsule overlaps, by passing that capsule to the general
 * query; without an agent it returns 0 and leaves the list as it was.
 */
#include "engine/physics/Collider.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/characters/HumanAgent.h"

namespace App {

// Defined here because util must not depend on agents.
int PhysicsUtils::GetHumanOverlappingColliders(const engine::Ref<HumanAgent>& agent, engine::LayerMask layerMask,
                                               engine::List<engine::Ref<engine::Collider>>& result) {
    return agent ? GetCapsuleOverlappingColliders(agent->CapsuleCollider(), layerMask, result) : 0;
}

}
