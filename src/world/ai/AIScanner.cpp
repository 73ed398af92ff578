/*
 * Runs a timed scan that turns distance, view angle, line of sight and recent noise into a track
 * on the player with an expiry time. An agent ticks the scan through `OnUpdate`; without an agent
 * among its parents the scanner spawns itself and ticks from `OnFrame`. Between two scans the
 * getters return the last result, so a track can be reported up to one interval past its expiry.
 * The noise time is static and thus shared by the scanners, while each has its own track, which
 * `UpdateByOtherScanner` can pass on.
 */
#include "world/ai/AIScanner.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/AIUtils.h"
#include "world/ai/ITargetManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::AIScannerZone) {
    ENGINE_FIELD(maxDistance);
    ENGINE_FIELD(trackNew);
    ENGINE_FIELD(keepTrackDuration);
    ENGINE_FIELD(use360Angle);
    ENGINE_FIELD(useRaycast);
    ENGINE_FIELD(useRaycastTracked);
}
ENGINE_DESCRIBE(App::AIScannerZonesDataform) { ENGINE_FIELD(zones); }
ENGINE_DESCRIBE(App::AIScanner) {
    ENGINE_FIELD(RaycastOffset);
    ENGINE_FIELD(interval);
    ENGINE_FIELD(maxAngle);
    ENGINE_FIELD(hearDistance);
    ENGINE_FIELD(zones);
    ENGINE_FIELD(raycastOrigin);
}

namespace App {

using engine::Ref;
using engine::Vector3;

namespace {
constexpr float NoiseMemory = 2, NoiseTrackDuration = 4; ///< seconds
constexpr engine::LayerMask SightLayers =
    LayerMasks::Of({Layers::Default, Layers::Impact, Layers::Player, Layers::Enemy, Layers::Climbable, Layers::Ground});
}

const AIScannerZone* AIScannerZonesDataform::GetZone(float distance) const {
    // The list has to be sorted by rising `maxDistance`, since the first match wins: with zones of
    // 10 and 30 metres, a distance of 15 gives the second and 31 gives null.
    return zones.Find([&](const AIScannerZone& zone) { return zone.maxDistance >= distance; });
}

void AIScanner::OnInitialize(const Ref<Agent>&) { targetManager = FindComponent<ITargetManager>(); }

void AIScanner::OnSpawned() {
    checkTimer.FakeDone(interval);
    m_HasTrackToPlayer = false;
    trackedUntil = -1;
    SetTrackShootable(false);
}

void AIScanner::OnFirstFrame() {
    m_IsOnVehicle = !FindInParents<Agent>(true);
    if (m_IsOnVehicle) OnSpawned();
}

void AIScanner::OnFrame(float deltaTime) {
    if (!m_IsOnVehicle) return;
    // Asked again in each frame until the vehicle has a director; until then `Player()` is null
    // and a scan finds no target.
    if (!gameplayDirector)
        if (const auto vehicle = FindInParents<VehicleComponents>()) gameplayDirector = vehicle->GameplayDirector();
    OnUpdate(deltaTime);
}

void AIScanner::SetTrackShootable(bool isTracked) {
    m_TrackShootable = isTracked;
    // `Scan` refreshes this flag only while shootable tracking is on, so an old true would
    // otherwise stay.
    if (!isTracked) m_Shootable = false;
}

void AIScanner::UpdateByOtherScanner(const Ref<AIScanner>& otherScanner) {
    if (!otherScanner || !otherScanner->m_HasTrackToPlayer || otherScanner->trackedUntil <= trackedUntil) return;
    m_HasTrackToPlayer = true;
    trackedUntil = otherScanner->trackedUntil;
}

Ref<engine::Sceneling> AIScanner::GetTarget() const {
    const auto player = Player();
    // No target without a player, even if the target manager has one; `Hit` and `Scan` rely on
    // this when they use `Player()` unchecked.
    if (!player) return {};
    const auto target = targetManager ? targetManager->GetTarget() : nullptr;
    return target ? target : player->Sceneling();
}

bool AIScanner::CheckAngle(const Ref<engine::Sceneling>& player) const {
    return engine::Angle(ComponentsRoot()->Forward(), player->Position() - ComponentsRoot()->Position()) <= maxAngle;
}

bool AIScanner::Hit(bool& isPlayersVehicleHit) const {
    isPlayersVehicleHit = false;
    const auto target = GetTarget();
    if (!target) return false;
    const auto vehicle = Player()->GetVehicle();
    const Vector3 root = ComponentsRoot()->Position();
    Vector3 end = target->Position();
    // Without an origin object the ray starts half a metre towards the target, and higher when the
    // player is in a vehicle.
    const Vector3 start = raycastOrigin
                              ? raycastOrigin->Position()
                              : root + (vehicle ? Vector3{0, 2, 0} : RaycastOffset) + 0.5f * (end - root).Unit();
    if (target == Player()->Sceneling()) end += vehicle ? vehicle->TargetOffsetForAIScanner : RaycastOffset;

    // Its own colliders and trigger zones are neither a target nor cover.
    const auto hit = engine::Physics::CastLine(
        start, end, {.layers = SightLayers, .hitsTriggers = false, .without = ComponentsRoot()});
    if (!hit) return vehicle && target == Player()->Sceneling(); // it ended above the rider of an open one
    isPlayersVehicleHit = AIUtils::IsPartOf(hit.collider, vehicle);
    return isPlayersVehicleHit || !WhoIs::Resolve(hit.collider, WhoIs::Masks().AIScanner()).IsEmpty();
}

void AIScanner::OnUpdate(float) {
    if (!checkTimer.Done()) return;
    checkTimer.Run(interval);
    if (const auto target = GetTarget()) Scan(target);
}

void AIScanner::Scan(const Ref<engine::Sceneling>& target) {
    const auto player = Player();
    const Vector3 root = ComponentsRoot()->Position();
    const double now = engine::Time::Now();
    const auto trackFor = [&](float seconds) {
        trackedUntil = now + seconds;
        m_HasTrackToPlayer = true;
    };

    bool isVehicleHit = false;
    const bool isSeen = m_TrackShootable && Hit(isVehicleHit);
    // A ray that ends on the player's vehicle allows shooting only if he isn't sitting in an
    // openable one.
    if (m_TrackShootable) m_Shootable = isVehicleHit ? !player->IsSittingInOpenableVehicle() : isSeen;

    // The upper bound is rounded to float like the stored time, which may otherwise lie just above
    // `now` in the frame of the noise.
    const bool isNoisy = *LastNoiseTime > 0 && *LastNoiseTime >= now - NoiseMemory && *LastNoiseTime <= float(now);
    // Noise needs neither zone, angle nor ray. An attack at 10 s, scanned at 11.5 s, gives a track
    // until 15.5 s.
    if (isNoisy && Distance(root, target->Position()) < hearDistance) return trackFor(NoiseTrackDuration);

    m_HasTrackToPlayer = trackedUntil >= now;
    const AIScannerZone* zone = zones->GetZone(Distance(root, player->Position()));
    // Beyond the last zone a track isn't renewed, but it still lasts until its expiry.
    if (!zone) return;
    if (!m_HasTrackToPlayer && (!zone->trackNew || (!zone->use360Angle && !CheckAngle(player->Sceneling())))) return;
    const bool needsRay = m_HasTrackToPlayer ? zone->useRaycastTracked : zone->useRaycast;
    // The ray already cast for shooting is reused. A `keepTrackDuration` below `interval` lets the
    // track lapse between scans, so the next one must pass the stricter rules for a new track.
    if (!needsRay || (m_TrackShootable ? isSeen : Hit(isVehicleHit))) trackFor(zone->keepTrackDuration);
}

}
