#include "world/population/SpawnUtils.h"
#include "engine/math/Rotation.h"
#include "engine/navigation/NavPath.h"
#include "engine/navigation/Navigation.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/traffic/RoadGraph.h"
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

/// Ground within reach of wheels, and no water over it: beside a quay the bed of the sea lies far below.
bool IsOnLand(Vector3 place, LayerMask ground = StandOn) {
    constexpr float Slope = 2; // metres up or down, on the way from the hero
    const auto hit = engine::Physics::CastSphere(place + Vector3::Up * Slope, 0.05f, Vector3::Down, 2 * Slope,
                                                 {.layers = ground, .hitsTriggers = false});
    return hit && !WaterManager::IsInsideWater(hit.point + Vector3::Up * 0.1f);
}

/// Where he looks, unless something else than the view behind him is on the screen.
Vector3 ViewOf(const PlayerAgent& player) {
    constexpr float Behind = 12; // metres
    const auto camera = ServiceLocator::GetCamera();
    const Vector3 view = camera ? camera->Sceneling()->Forward().Flat() : Vector3();
    const bool isHis = camera && Distance(camera->Sceneling()->Position(), player.Position()) < Behind;
    return isHis && view.Length() > 0.1f ? view.Unit() : player.Component::Sceneling()->Forward();
}

bool SeesPast(Vector3 from, Vector3 to) {
    constexpr float Eyes = 1.4f; // metres
    return !engine::Physics::CastLine(
        from + Vector3::Up * Eyes, to + Vector3::Up * Eyes,
        {.layers = LayerMasks::Of({Layers::Climbable, Layers::NotClimb}), .hitsTriggers = false});
}

/// In the street or square where he stands, with room for the doors: farther off it would wait in some courtyard. If
/// there is room anywhere before his eyes, it is there.
std::optional<Vector3> InSightOf(const PlayerAgent& player, float radius) {
    constexpr float Nearest = 5, Farthest = 25, Step = 1; // metres
    constexpr LayerMask Taken = LayerMasks::Of(
        {Layers::IgnoreRaycast, Layers::Impact, Layers::Player, Layers::Enemy, Layers::Climbable, Layers::NotClimb});
    const Vector3 from = player.Position();
    const auto isFine = [&](Vector3 place) {
        constexpr float Wheels = 2.6f; // metres from its middle, however it stands: a pier may be too narrow
        const bool isWide = std::ranges::all_of(
            std::initializer_list<Vector3>{{}, Vector3::Right, Vector3::Left, Vector3::Forward, Vector3::Back},
            [&](Vector3 side) { return IsOnLand(place + side * Wheels); });
        return isWide && SeesPast(from, place);
    };
    const Vector3 ground = GroundBelow(from, 300);
    const Vector3 view = ViewOf(player), besideHim = engine::Quaternion::Euler(0, 18, 0) * view; // else he hides it
    const auto isSeen = [&](Vector3 place) {
        constexpr float HalfView = 32; // degrees
        return Angle((place - ground).Flat(), view) < HalfView && isFine(place);
    };
    for (const auto& isRight : {std::function<bool(Vector3)>(isSeen), std::function<bool(Vector3)>(isFine)}) {
        const Vector3 found = PhysicsUtils::GetValidSpherePosition(ground, besideHim, radius, Nearest, Farthest, 15,
                                                                   Taken, Step, isRight);
        if (found != ground) return found;
    }
    return std::nullopt;
}

Vector3 AheadOf(const PlayerAgent& player, VehicleType type, float addition) {
    const bool isHelicopter = type == VehicleType::Helicopter;
    const auto [max, step] = ReachOf(type);
    if (const auto place = isHelicopter ? std::nullopt : InSightOf(player, addition + 3.5f)) return *place;
    return SpawnUtils::GetSpawnPoisition({}, false, player.Position(), GroundBelow(player.Position(), 300),
                                         player.Component::Sceneling()->Forward(),
                                         addition + (isHelicopter ? 12.5f : 6), isHelicopter ? 12.5f : 6.5f, max, step);
}

bool HasWheels(VehicleType type) {
    using enum VehicleType;
    constexpr std::array OnRoads{Car, Bike, Bicycle, Gyroboard, Tank, Skateboard, Unicycle, Trailer, Transformer};
    return std::ranges::find(OnRoads, type) != OnRoads.end();
}

/// Of a vehicle and the stretch ahead of it, on which it drives off.
bool IsFree(const Berth& berth, float halfLength) {
    constexpr float HalfWidth = 1.35f, HalfHeight = 0.6f, Way = 7; // metres
    constexpr LayerMask Taken = LayerMasks::Of(
        {Layers::IgnoreRaycast, Layers::Impact, Layers::Player, Layers::Enemy, Layers::Climbable, Layers::NotClimb});
    const Vector3 middle = berth.place + berth.heading * Vector3{0, HalfHeight + 0.4f, Way / 2};
    return engine::Physics::IsBoxFree(middle, {HalfWidth, HalfHeight, halfLength + Way / 2}, berth.heading,
                                      {.layers = Taken, .hitsTriggers = false});
}

/// On the nearest lane, at the kerb, ready to drive off; before his eyes if there is room.
std::optional<Berth> OnRoad(const PlayerAgent& player, float halfLength) {
    constexpr float Nearest = 5, Farthest = 40, Level = 3, Step = 3, ToKerb = 0.5f, HalfView = 35; // metres, degrees
    engine::List<Ref<RoadSegment>> segments;
    FindRoadSegments(player.Position(), Farthest, segments);
    const Vector3 from = player.Position(), view = ViewOf(player);
    const auto away = [&](const Berth& berth) { return Distance(berth.place, from); };
    std::vector<Berth> berths;
    for (const auto& segment : segments) {
        if (segment->FindInParents<Crossroads>()) continue;
        for (const auto& lane : segment->road->routes)
            for (float along = std::min(Step, segment->Length / 2); along < segment->Length; along += Step) {
                const float aside = lane->offset + std::copysign(ToKerb, lane->offset);
                const Berth berth{segment->Sceneling()->PointToWorld({aside, 0, along}), lane->GetRotation(segment)};
                if (away(berth) > Nearest && away(berth) < Farthest && std::abs(berth.place.y - from.y) < Level)
                    berths.push_back(berth);
            }
    }
    std::ranges::sort(berths, {}, away);
    for (const bool mustBeSeen : {true, false})
        for (const Berth& berth : berths)
            if ((!mustBeSeen || Angle((berth.place - from).Flat(), view) < HalfView) && SeesPast(from, berth.place) &&
                IsOnLand(berth.place) && IsFree(berth, halfLength))
                return berth;
    return std::nullopt;
}

/// As he looks, unless something stands before it there.
engine::Quaternion FreeHeading(const PlayerAgent& player, Vector3 place, float halfLength) {
    const auto ahead = engine::Quaternion::Look(player.Component::Sceneling()->Forward());
    for (const float turn : {0, 45, -45, 90, -90, 135, -135, 180})
        if (const Berth berth{place, engine::Quaternion::Euler(0, turn, 0) * ahead}; IsFree(berth, halfLength))
            return berth.heading;
    return ahead;
}

}

Berth SpawnUtils::FindBerth(const PlayerAgent& player, const VehicleSettingsItem& settings) {
    const float halfLength = (settings.Type() == VehicleType::Car ? 2.6f : 1.5f) + settings.SpawnRadiusAddition();
    if (const auto berth = HasWheels(settings.Type()) ? OnRoad(player, halfLength) : std::nullopt) return *berth;
    const Vector3 place = AheadOf(player, settings.Type(), settings.SpawnRadiusAddition());
    return {place, FreeHeading(player, place, halfLength)};
}

bool SpawnUtils::IsCutOff(Vector3 place) {
    constexpr float Walk = 14, Reach = 5; // metres
    engine::NavFilter filter;
    filter.agentType = NavMeshAgents::Humanoid();
    engine::NavPath path;
    for (const float angle : {0.0f, 90.0f, 180.0f, 270.0f}) {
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
                                      float step) {
    const LayerMask mask{
        LayerMasks::Of({Layers::IgnoreRaycast, Layers::Impact, Layers::Player, Layers::Enemy, Layers::Climbable}).bits &
        ~ignored.bits};
    if (checkFirst && PhysicsUtils::IsValidPosition(position, radius, mask)) return position;
    const LayerMask ground{StandOn.bits | ignored.bits};
    return PhysicsUtils::GetValidSpherePosition(
        groundPosition, lookDirection, radius, startDistance, maxDistance, 30, mask, step,
        [&](Vector3 candidate) { return IsValidPosition(position, candidate) && IsOnLand(candidate, ground); });
}

bool SpawnUtils::HasRoomFor(const Ref<PlayerAgent>& player, const Ref<VehicleSettingsItem>& settings) {
    if (!player || !settings) return false;
    const Vector3 place = FindBerth(*player, *settings).place;
    const bool isAhead = (place - player->Position()).Flat().Length() > 1; // else there is none, and this is his own
    return isAhead && IsOnLand(place);
}

bool SpawnUtils::SpawnVehicleToPlayer(const Ref<PlayerAgent>& player, const Ref<VehicleSettingsItem>& settings,
                                      std::function<void(const Ref<VehicleComponents>&)> callback) {
    const auto vehicles = player && settings ? player->GameplayDirector()->GetManager<VehiclesManager>() : nullptr;
    const auto spawner = vehicles ? vehicles->GetVehicleSpawner(settings->Category()) : nullptr;
    if (!spawner) return false;
    const auto [place, heading] = FindBerth(*player, *settings);
    spawner->SpawnVehicle(settings->ID(), place, heading, std::move(callback));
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
