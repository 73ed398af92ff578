#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"

namespace engine {
class Collider;
}

namespace App {

class Agent;
class IAttackableObject;
class PlayerAgent;
class VehicleComponents;

struct AIUtils {
    /// Whether a thin sweep towards the player meets a character or vehicle first, or nothing on the way to the rider
    /// of an open vehicle. `vehicleHit` tells whether that was the vehicle he sits in.
    static bool CanSeePlayer(engine::Vector3 origin, const engine::Ref<PlayerAgent>& player, float distance,
                             float verticalOffset, bool& vehicleHit);
    /// Windows, doors and seats included.
    static bool IsPartOf(const engine::Ref<engine::Collider>& collider, const engine::Ref<VehicleComponents>& vehicle);
    /// The mesh position near `targetPosition`, or as far as a path from `origin` gets towards it.
    static bool GetSafeNavmeshPosition(engine::Vector3 origin, engine::Vector3 targetPosition, int areaMask,
                                       int agentTypeID, engine::Vector3& result, float maxDistance);
    /// From the attacker's muzzle, or from above his head without a firearm.
    static bool IsTargetInLineOfSight(const engine::Ref<Agent>& attacker, const engine::Ref<IAttackableObject>& target);
};

}
