#include "world/population/SpawnUtils.h"
#include "engine/math/Rotation.h"
#include "engine/navigation/NavPath.h"
#include "engine/navigation/NavSurface.h"
#include "engine/navigation/Navigation.h"
#include "foundation/app/Layers.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/water/WaterManager.h"

namespace App {

using engine::LayerMask;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr LayerMask StandOn = LayerMasks::Of({Layers::Default, Layers::Ground});

Vector3 GroundBelow(Vector3 position, float reach, LayerMask layers = StandOn) {
    const auto hit = engine::Physics::CastSphere(position + Vector3::Up, 0.05f, -Vector3::Up, reach,
                                                 {.layers = layers, .hitsTriggers = false});
    return hit ? hit.point : position;
}

/// Where the search ends, and how far apart its rings lie.
struct Reach {
    float max, step;
};
Reach ReachOf(VehicleType type) { return type == VehicleType::Helicopter ? Reach{100, 3} : Reach{30, 1}; }

constexpr float Slope = 2; ///< metres up or down, on the way from the hero

/// Ground within reach of wheels, and no water over it: beside a quay the bed of the sea lies far below.
bool IsOnLand(Vector3 place, LayerMask ground = StandOn) {
    const auto hit = engine::Physics::CastSphere(place + Vector3::Up * Slope, 0.05f, Vector3::Down, 2 * Slope,
                                                 {.layers = ground, .hitsTriggers = false});
    const bool startsInside = hit.distance == 0; // of the bridge, where it rises
    return hit && !startsInside && !WaterManager::IsInsideWater(hit.point + Vector3::Up * 0.1f);
}

/// A wall keeps traffic out of the sea there. Towels and sandcastles lie on the ground.
bool IsOnBeach(Vector3 place) {
    const auto hit = engine::Physics::CastRay(place + Vector3::Up * 1.5f, Vector3::Down, 6.5f, // below the bridge, too
                                              {.layers = LayerMasks::Of({Layers::Ground}), .hitsTriggers = false});
    const auto ground = hit ? hit.object->FindInParents<engine::NavGround>() : nullptr;
    return ground && ground->m_Area == "Beach";
}

/// From the beach only a helicopter gets over the wall, so he finds all others in the street.
Vector3 AheadOf(const PlayerAgent& player, VehicleType type, float addition) {
    constexpr float Farthest = 60; // metres to the street
    const bool isHelicopter = type == VehicleType::Helicopter;
    auto [max, step] = ReachOf(type);
    Vector3 from = player.Position();
    if (!isHelicopter && IsOnBeach(from)) {
        const auto street = engine::Navigation::Nearest(
            from, Farthest, {0, uint32_t(NavMeshAreas::Roads()), engine::NavFilter::AreasOwn});
        if (street) {
            from = street.position;
            max = Farthest; // it may be the bridge, too narrow for a tank
        }
    }
    const Vector3 ground = GroundBelow(from, 300);
    const Vector3 place = SpawnUtils::GetSpawnPoisition(
        {}, false, from, ground, player.Component::Sceneling()->Forward(), addition + (isHelicopter ? 12.5f : 6),
        isHelicopter ? 12.5f : 6.5f, max, step, isHelicopter);
    const bool isFree = place != ground; // else his own; the free one may lie higher or lower than he stands
    return isFree ? GroundBelow(place + Vector3::Up * (Slope - 1), 2 * Slope) : GroundBelow(player.Position(), 300);
}

}

bool SpawnUtils::IsCutOff(Vector3 place) {
    constexpr float Walk = 27, Reach = 5; // metres; out of the longest room, from corner to corner
    engine::NavFilter filter;
    filter.agentType = NavMeshAgents::Humanoid();
    engine::NavPath path;
    for (int i = 0; i < 12; ++i) { // first at right angles; along a shore the land may lead on in few directions
        const float angle = float(90 * i + 30 * (i / 4));
        const Vector3 there = place + engine::Quaternion::Euler(0, angle, 0) * Vector3{0, 0, Walk};
        const engine::NavPoint goal = engine::Navigation::Nearest(there, Reach, filter);
        if (goal && engine::Navigation::FindPath(place, goal.position, filter, path) &&
            path.Status() == engine::NavStatus::Complete)
            return false;
    }
    return true;
}

float SpawnUtils::GetRadius(VehicleType type, bool useMinRadius) {
    if (type == VehicleType::Helicopter) return useMinRadius ? 4 : 12.5f;
    if (type == VehicleType::Mech) return useMinRadius ? 1 : 6;
    return useMinRadius ? 2 : 6;
}

bool SpawnUtils::IsValidPosition(Vector3 position, Vector3 candidate) {
    return !engine::Physics::CastLine(
        {candidate.x, position.y + 1, candidate.z}, candidate,
        {.layers = LayerMasks::Of({Layers::Climbable, Layers::NotClimb}), .hitsTriggers = false});
}

Vector3 SpawnUtils::GetSpawnPoisition(LayerMask ignored, bool checkFirst, Vector3 position, Vector3 groundPosition,
                                      Vector3 lookDirection, float radius, float startDistance, float maxDistance,
                                      float step, bool canBeOnBeach) {
    const LayerMask mask{
        LayerMasks::Of({Layers::IgnoreRaycast, Layers::Impact, Layers::Player, Layers::Enemy, Layers::Climbable}).bits &
        ~ignored.bits};
    if (checkFirst && PhysicsUtils::IsValidPosition(position, radius, mask)) return position;
    const LayerMask ground{StandOn.bits | ignored.bits};
    return PhysicsUtils::GetValidSpherePosition(
        groundPosition, lookDirection, radius, startDistance, maxDistance, 30, mask, step, [&](Vector3 candidate) {
            return IsValidPosition(position, candidate) && IsOnLand(candidate, ground) &&
                   (canBeOnBeach || !IsOnBeach(candidate));
        });
}

bool SpawnUtils::HasRoomFor(const Ref<PlayerAgent>& player, const Ref<VehicleSettingsItem>& settings) {
    if (!player || !settings) return false;
    constexpr float Roof = 5.5f; // metres: below one he could not drive off
    const Vector3 place = AheadOf(*player, settings->Type(), settings->SpawnRadiusAddition());
    const bool isAhead = (place - player->Position()).Flat().Length() > 1; // else there is none, and this is his own
    return isAhead && IsOnLand(place) && IsValidPosition(place + Vector3::Up * Roof, place);
}

bool SpawnUtils::SpawnVehicleToPlayer(const Ref<PlayerAgent>& player, const Ref<VehicleSettingsItem>& settings,
                                      std::function<void(const Ref<VehicleComponents>&)> callback) {
    const auto vehicles = player && settings ? player->GameplayDirector()->GetManager<VehiclesManager>() : nullptr;
    const auto spawner = vehicles ? vehicles->GetVehicleSpawner(settings->Category()) : nullptr;
    if (!spawner) return false;
    spawner->SpawnVehicle(settings->ID(), AheadOf(*player, settings->Type(), settings->SpawnRadiusAddition()),
                          engine::Quaternion::Look(player->Component::Sceneling()->Forward()), std::move(callback));
    return true;
}

Vector3 SpawnUtils::GetSpawnPosition(const Ref<PlayerAgent>& player, const Ref<VehicleSettingsItem>& settings) {
    return settings && player ? AheadOf(*player, settings->Type(), 0) : Vector3();
}

Vector3 SpawnUtils::GetPlayerSpawnPosition(const Ref<engine::Sceneling>& point) {
    return GetSpawnPoisition({}, false, point->Position(), GroundBelow(point->Position(), 50), point->Forward(), 4,
                             4.5f, 10, 1);
}

Vector3 SpawnUtils::GetVehicleSpawnPositionBySpawnpoint(Vector3 position, Vector3 look,
                                                        const Ref<VehicleSettingsItem>& settings, bool useMinRadius) {
    if (!settings) return {};
    const VehicleType type = settings->Type();
    LayerMask ignored, ground = StandOn;
    // They may stand on roofs.
    if (type == VehicleType::Helicopter || type == VehicleType::Mech) {
        const LayerMask roofs = LayerMasks::Of({Layers::Climbable});
        if (engine::Physics::CastRay(position + Vector3::Up, -Vector3::Up, 10, {.layers = roofs})) {
            ignored = roofs;
            ground.bits |= roofs.bits;
        }
    }
    const bool isBig = type == VehicleType::Car || type == VehicleType::Tank || type == VehicleType::Helicopter ||
                       type == VehicleType::Mech;
    const auto [max, step] = ReachOf(type);
    return GetSpawnPoisition(ignored, isBig, position, GroundBelow(position, 300, ground), look,
                             GetRadius(type, useMinRadius), 0, max, step);
}

}
