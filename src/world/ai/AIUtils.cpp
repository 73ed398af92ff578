/*
 * Answers sight and navigation questions for AI with physics sweeps and path queries. The two
 * sight tests work in opposite ways: `CanSeePlayer` looks at what the sweep hits first, while
 * `IsTargetInLineOfSight` needs a sweep that hits no obstacle. Apart from a reused path buffer,
 * nothing is kept between calls.
 */
#include "world/ai/AIUtils.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/FirearmWeapon.h"
#include "world/weapons/WeaponsComponent.h"

namespace App {

using engine::Ref;
using engine::Vector3;

bool AIUtils::CanSeePlayer(Vector3 origin, const Ref<PlayerAgent>& player, float distance, float verticalOffset,
                           bool& vehicleHit) {
    constexpr auto layers = LayerMasks::Of(
        {Layers::Default, Layers::Player, Layers::Enemy, Layers::Impact, Layers::Climbable, Layers::Ground});
    vehicleHit = false;
    const auto vehicle = player->GetVehicle();
    const Vector3 way = player->Position() + verticalOffset * Vector3::Up - origin;
    // With a rider the sweep goes no further than him, so things behind him can't hide him.
    if (vehicle) distance = std::min(distance, way.Length());
    const auto hit =
        engine::Physics::CastSphere(origin, 0.2f, way.Unit(), distance, {.layers = layers, .hitsTriggers = false});
    if (vehicle && !hit) return true;
    // Without a vehicle or a hit this is false, so a miss on foot falls through to the last line
    // and returns false.
    vehicleHit = IsPartOf(hit.collider, vehicle);
    if (vehicleHit) return true;
    return hit && !WhoIs::Resolve(hit.collider, WhoIs::Masks().AIScanner()).IsEmpty();
}

bool AIUtils::IsPartOf(const Ref<engine::Collider>& collider, const Ref<VehicleComponents>& vehicle) {
    return collider && vehicle && collider->Sceneling()->IsChildOf(vehicle->Sceneling());
}

bool AIUtils::GetSafeNavmeshPosition(Vector3 origin, Vector3 targetPosition, int areaMask, int agentTypeID,
                                     Vector3& result, float maxDistance) {
    // One buffer serves all calls, so they must not overlap, for instance on several threads.
    static engine::NavPath path;
    result = {};
    // The cast keeps the bits of the mask: -1 turns into a mask with all 32 bits set.
    const engine::NavFilter filter{agentTypeID, uint32_t(areaMask), engine::NavFilter::AreasOwn};
    const auto point = engine::Navigation::Nearest(targetPosition, maxDistance, filter);
    if (!point || !engine::Navigation::FindPath(origin, point.position, filter, path)) return false;
    // When the path can't reach the point, its last corner is the furthest place the agent can
    // walk to.
    result = path.Status() == engine::NavStatus::Complete ? point.position : path.Corners().Last();
    return true;
}

bool AIUtils::IsTargetInLineOfSight(const Ref<Agent>& attacker, const Ref<IAttackableObject>& target) {
    if (!target) return false;
    const auto firearm =
        attacker->WeaponsComponent ? attacker->WeaponsComponent->CurrentWeapon().As<FirearmWeapon>() : nullptr;
    const Vector3 origin = firearm ? firearm->AttackPosition()->Position() : attacker->Position() + 1.8f * Vector3::Up;
    const Vector3 line = target->TargetPosition()->Position() - origin;
    return !engine::Physics::CastSphere(origin, 0.1f, line.Unit(), line.Length(),
                                        {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
}

}
