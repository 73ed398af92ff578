#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"

namespace App {

class Agent;
class IAttackableObject;
class PlayerAgent;

struct AIUtils {
    /// Whether a thin sweep towards the player meets a character or vehicle first. `vehicleHit` tells whether that
    /// was the vehicle he sits in.
    static bool CanSeePlayer(engine::Vector3 origin, const engine::Ref<PlayerAgent>& player, float distance,
                             float verticalOffset, bool& vehicleHit);
    /// The mesh position near `targetPosition`, or as far as a path from `origin` gets towards it.
    static bool GetSafeNavmeshPosition(engine::Vector3 origin, engine::Vector3 targetPosition, int areaMask,
                                       int agentTypeID, engine::Vector3& result, float maxDistance);
    /// From the attacker's muzzle, or from above his head without a firearm.
    static bool IsTargetInLineOfSight(const engine::Ref<Agent>& attacker, const engine::Ref<IAttackableObject>& target);
};

}
