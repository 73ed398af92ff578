/*
 * Answers questions about the scene's vehicles: which are spawned, which car comes next on a lane,
 * and whether somebody stands or walks in a vehicle's way. Calls about spawning go to the spawners
 * found at initialization. The two questions about people share a forecast, kept for 0.1 seconds
 * of game time, that gives each moving hull 13 poses over the next 1.8 seconds. The search for the
 * next car uses the registered road seekers instead.
 */
#include "world/vehicles/VehiclesManager.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/Body.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/traffic/CarAI.h"

ENGINE_DESCRIBE(App::VehiclesManager) {}

namespace App {

using engine::Ref;
using engine::Vector3;

void VehiclesManager::OnInitialize() {
    vehicleSpawner = GameplayDirector()->GetManager<App::VehicleSpawner>();
    aiTankSpawner = GameplayDirector()->GetManager<AITankSpawner>();
    aiMechSpawner = GameplayDirector()->GetManager<AIMechSpawner>();
    spawners = {vehicleSpawner, aiTankSpawner, aiMechSpawner};
    // Missing spawners are dropped here, so the loops over the list need no null test.
    spawners.RemoveAll([](const auto& spawner) { return !spawner; });
}

Ref<VehicleSpawnerBase> VehiclesManager::GetVehicleSpawner(VehicleCategory category) const {
    if (category == VehicleCategory::MechAI) return aiMechSpawner;
    if (category == VehicleCategory::TankAI) return aiTankSpawner;
    // Every category other than the two AI ones ends up at the general spawner.
    return vehicleSpawner;
}

void VehiclesManager::GetAllSpawnedVehiles(Vehicles& result) const {
    for (const auto& spawner : spawners) spawner->GetSpawnedVehicles(result);
}

void VehiclesManager::GetPlayerSpawnedVehicles(const Ref<VehicleSettingsItem>& settings, Vehicles& result) const {
    const auto spawner = GetVehicleSpawner(settings->Category());
    // Without a spawner the list goes back as it came, unfiltered.
    if (!spawner) return;
    spawner->GetSpawnedVehicles(result);
    result.RemoveAll(
        [&](const auto& vehicle) { return !vehicle || !vehicle->IsPlayerOwner || vehicle->Settings() != settings; });
}

Ref<VehicleComponents> VehiclesManager::GetAlreadySpawnedGaragedVehicle(const Ref<VehicleSettingsItem>& settings) {
    // The shared list must be empty here, because the call appends to it.
    GetPlayerSpawnedVehicles(settings, vehicles);
    const auto* found = vehicles.Find([](const auto& vehicle) {
        const SpawnReason reason = vehicle->SpawnReason;
        return reason == SpawnReason::Garage || reason == SpawnReason::MobileShop ||
               reason == SpawnReason::MobileGarage;
    });
    // Copied out before the list is cleared, since `found` points into it.
    const Ref<VehicleComponents> result = found ? *found : nullptr;
    vehicles.Clear();
    return result;
}

void VehiclesManager::ReleaseAllVehicles(bool disableSpawners) {
    for (const auto& spawner : spawners) spawner->ReleaseAllVehicles();
    if (disableSpawners) EnableAllSpawners(false);
}

void VehiclesManager::EnableAllSpawners(bool isEnabled) {
    for (const auto& spawner : spawners) spawner->SetCanSpawn(isEnabled);
}

void VehiclesManager::FindMovers() {
    constexpr float LookEvery = 0.1f, Creeping = 0.7f; // seconds, metres per second
    constexpr float Intended = 2.5f;                   // metres per second that the player's gas announces
    constexpr float Starting = 3;                      // metres per second that traffic soon reaches
    const double now = engine::Time::Now();
    // The first test forces a new search when the game clock has gone back, as the old forecast
    // would otherwise seem valid until the clock caught up.
    if (now >= m_MoversTime && now < m_MoversTime + LookEvery) return;
    m_MoversTime = now;
    m_Movers.clear();
    vehicles.Clear();
    GetAllSpawnedVehiles(vehicles);
    for (const auto& vehicle : vehicles) {
        if (!vehicle || !vehicle->Rigidbody() || !vehicle->NavmeshObstacle || vehicle->IsStreetVehicle()) continue;
        const auto& body = vehicle->Rigidbody();
        const auto root = vehicle->Sceneling();
        // Only motion along the vehicle's own length counts, negative in reverse; a sideways slide
        // does not.
        float speed = root->DirectionToLocal(body->Velocity()).z;
        // Whoever stands before his bonnet holds him until he steps aside.
        if (std::abs(speed) < Intended && vehicle->driver && vehicle->driver->Tag() == Tags::Player)
            if (const auto car = vehicle->FindComponent<CarController>(); car && car->AccelInput() != 0)
                speed = std::copysign(Intended, car->AccelInput());
        if (std::abs(speed) < Creeping) continue;
        const Vector3 size = vehicle->NavmeshObstacle->Size();
        Mover& mover = m_Movers.emplace_back();
        mover.halfWidth = size.x / 2;
        mover.halfLength = size.z / 2;
        // A circle for quick rejection around the present middle: at 10 metres per second and a
        // half length of 2, it is 18 + 2 + 1 = 21 metres.
        mover.reach = std::max(std::abs(speed), Starting) * Mover::Foresight + mover.halfLength + 1;
        // Only the yaw goes into the heading, so it stays level when the vehicle pitches or rolls.
        mover.way[0] = {root->PointToWorld(vehicle->NavmeshObstacle->Center()),
                        engine::Quaternion::Euler(0, root->EulerAngles().y, 0) * Vector3::Forward};
        const auto& seeker = vehicle->roadSeeker;
        if (seeker && seeker->IsActiveAndEnabled() && seeker->Route())
            mover.FollowLane(*seeker, std::max(speed, Starting));
        else
            mover.KeepTurning(speed, body->AngularVelocity().y * engine::ToDegrees);
    }
    vehicles.Clear();
}

void VehiclesManager::Mover::KeepTurning(float speed, float degreesPerSecond) {
    for (size_t i = 1; i < way.size(); ++i) {
        const float seconds = Step * float(i), turn = degreesPerSecond * seconds;
        // The chord of an arc points along half the turn. At 10 metres per second and 30 degrees
        // per second, step 4 (0.6 seconds) lies 6 metres away at 9 degrees, with the hull turned
        // by 18.
        way[i] = {way[0].middle + engine::Quaternion::Euler(0, turn / 2, 0) * way[0].heading * (speed * seconds),
                  engine::Quaternion::Euler(0, turn, 0) * way[0].heading};
    }
}

void VehiclesManager::Mover::FollowLane(const RoadSeeker& seeker, float speed) {
    Ref<TrafficRoute> route;
    Ref<RoadSegment> segment;
    Vector3 heading = way[0].heading;
    const float tail = halfLength * 0.6f; // metres from the middle to the rear wheels
    Vector3 rear = way[0].middle - heading * tail;
    const float wheelbase = Dot(seeker.ReferencePosition() - rear, heading);
    // How far the car is off its lane now, split below into a part along its heading and a part to
    // the side. The first shifts where the lane is sampled, the second fades out step by step.
    const Vector3 off = (seeker.ReferencePosition() - seeker.GetForwardPosition(0, route, segment)).Flat();
    const float ahead = Dot(off, heading);
    const Vector3 aside = off - heading * ahead;
    for (size_t i = 1; i < way.size(); ++i) {
        // An offset of 1.3 metres to the side has shrunk to 0.7 at step 6 and to 0.1 at step 12.
        const float share = float(i) / float(way.size()); // by the end it is back on the lane
        const Vector3 nose =
            seeker.GetForwardPosition(ahead + speed * Step * float(i), route, segment) + aside * (1 - share);
        // The rear is towed: it points at the new nose from where it was and then follows at the
        // fixed wheelbase. Each step therefore needs the rear of the one before.
        heading = (nose - rear).Flat().Unit();
        rear = nose - heading * wheelbase;
        const Vector3 middle = rear + heading * tail;
        way[i] = {{middle.x, way[0].middle.y, middle.z}, heading};
    }
}

Vector3 VehiclesManager::Mover::ToLocal(Vector3 place, int step) const {
    const Pose& pose = way[size_t(step)];
    const Vector3 off = place - pose.middle;
    return {Dot(off, pose.Right()), off.y, Dot(off, pose.heading)};
}

float VehiclesManager::Mover::Depth(Vector3 place, int step) const {
    constexpr float Height = 3; // metres
    const Vector3 local = ToLocal(place, step);
    // The nearer edge decides: with a half width of 1 and a half length of 2.5, a place 0.8 to the
    // side and 1 ahead lies 0.2 deep. Too great a difference in height gives -100, far outside any
    // hull.
    return std::abs(local.y) < Height ? std::min(halfWidth - std::abs(local.x), halfLength - std::abs(local.z)) : -100;
}

bool VehiclesManager::IsAboutToPass(Vector3 place, Vector3 way) {
    constexpr float WaySeconds = 1.2f; // that he takes for it
    FindMovers();
    for (const Mover& mover : m_Movers) {
        // The circle grows by the length of the way, since he may walk into a hull that would not
        // reach him where he stands.
        const float reach = mover.reach + way.Length();
        if ((place - mover.way[0].middle).LengthSquared() > reach * reach) continue;
        const bool isBesideHim = mover.Touches(place + way / 2, 0) || mover.Touches(place + way, 0);
        float staying = -100, going = -100; // how badly it would hit him
        for (int step = 0; step < int(mover.way.size()); ++step) {
            staying = std::max(staying, mover.Depth(place, step));
            // He is taken to keep his pace beyond the end of the way: by the last step, at 1.8
            // seconds, he has gone 1.5 times its length.
            going = std::max(going, mover.Depth(place + way * (Mover::Step * float(step) / WaySeconds), step));
        }
        // Going on must be at least as bad as staying. With -2 for staying and 0.2 for going he
        // has to wait; with 0.3 and -0.1 he walks out of the way and is not held.
        if ((isBesideHim || going > -Mover::Shoulder) && going >= staying) return true;
    }
    return false;
}

Vector3 VehiclesManager::GetStepAside(Vector3 place) {
    constexpr int Steps = 8;     // 1.2 seconds
    constexpr float Room = 0.1f; // metres
    FindMovers();
    Vector3 aside;
    for (const Mover& mover : m_Movers) {
        if ((place - mover.way[0].middle).LengthSquared() > mover.reach * mover.reach) continue;
        for (int step = 0; step <= Steps; ++step) {
            if (!mover.Touches(place, step)) continue;
            const float x = mover.ToLocal(place, step).x;
            // Out over the nearer side: with a half width of 1 and a place 0.8 to the left, the
            // step is 1 + 0.45 + 0.1 - 0.8 = 0.75 metres to the left. The longest one over all
            // steps and hulls is kept.
            const Vector3 out = mover.way[size_t(step)].Right() *
                                std::copysign(mover.halfWidth + Mover::Shoulder + Room - std::abs(x), x);
            if (out.LengthSquared() > aside.LengthSquared()) aside = out;
        }
    }
    return aside;
}

Ref<RoadSeeker> VehiclesManager::GetNext(const Ref<RoadSeeker>& seeker, float maxDistance) const {
    if (!seeker->Route()) return {};
    const float own = seeker->GetSeekPosition();
    const Vector3 position = seeker->ComponentsRoot()->Position();
    Ref<RoadSeeker> best;
    float bestGap = maxDistance;
    for (const auto& other : seekers) {
        if (!other || other == seeker || other->Route() != seeker->Route()) continue;
        const float gap = other->GetSeekPosition() - own;
        // The gap runs along the lane and the distance straight through space; both must be within
        // the limit. `bestGap` shrinks with each find, so the nearest car remains.
        if (gap < 0 || gap > bestGap || Distance(other->ComponentsRoot()->Position(), position) > maxDistance) continue;
        best = other;
        bestGap = gap;
    }
    if (best || !seeker->NextRoute()) return best;

    // What is left of the range after the rest of this road: with 30 metres, a road of 100 and a
    // position of 90, cars up to 20 metres into the next route count.
    float budget = maxDistance - (seeker->Road()->Length - own);
    if (budget < 0) return {};
    for (const auto& other : seekers) {
        if (!other || other == seeker || other->Route() != seeker->NextRoute() || other->GetSeekPosition() > budget)
            continue;
        best = other;
        // Lowering the budget to each find leaves the car closest to the start of the route.
        budget = other->GetSeekPosition();
    }
    return best;
}

}
