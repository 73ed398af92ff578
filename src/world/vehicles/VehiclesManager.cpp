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
    spawners.RemoveAll([](const auto& spawner) { return !spawner; });
}

Ref<VehicleSpawnerBase> VehiclesManager::GetVehicleSpawner(VehicleCategory category) const {
    if (category == VehicleCategory::MechAI) return aiMechSpawner;
    if (category == VehicleCategory::TankAI) return aiTankSpawner;
    return vehicleSpawner;
}

void VehiclesManager::GetAllSpawnedVehiles(Vehicles& result) const {
    for (const auto& spawner : spawners) spawner->GetSpawnedVehicles(result);
}

void VehiclesManager::GetPlayerSpawnedVehicles(const Ref<VehicleSettingsItem>& settings, Vehicles& result) const {
    const auto spawner = GetVehicleSpawner(settings->Category());
    if (!spawner) return;
    spawner->GetSpawnedVehicles(result);
    result.RemoveAll(
        [&](const auto& vehicle) { return !vehicle || !vehicle->IsPlayerOwner || vehicle->Settings() != settings; });
}

Ref<VehicleComponents> VehiclesManager::GetAlreadySpawnedGaragedVehicle(const Ref<VehicleSettingsItem>& settings) {
    GetPlayerSpawnedVehicles(settings, vehicles);
    const auto* found = vehicles.Find([](const auto& vehicle) {
        const SpawnReason reason = vehicle->SpawnReason;
        return reason == SpawnReason::Garage || reason == SpawnReason::MobileShop ||
               reason == SpawnReason::MobileGarage;
    });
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
    const double now = engine::Time::Now();
    if (now >= m_MoversTime && now < m_MoversTime + LookEvery) return;
    m_MoversTime = now;
    m_Movers.clear();
    vehicles.Clear();
    GetAllSpawnedVehiles(vehicles);
    for (const auto& vehicle : vehicles) {
        if (!vehicle || !vehicle->Rigidbody() || !vehicle->NavmeshObstacle || vehicle->IsStreetVehicle()) continue;
        const auto& body = vehicle->Rigidbody();
        const auto root = vehicle->Sceneling();
        float speed = root->DirectionToLocal(body->Velocity()).z;
        // Whoever stands before his bonnet holds him until he steps aside.
        if (std::abs(speed) < Intended && vehicle->driver && vehicle->driver->Tag() == Tags::Player)
            if (const auto car = vehicle->FindComponent<CarController>(); car && car->AccelInput() != 0)
                speed = std::copysign(Intended, car->AccelInput());
        if (std::abs(speed) < Creeping) continue;
        const Vector3 size = vehicle->NavmeshObstacle->Size();
        m_Movers.push_back({root->PointToWorld(vehicle->NavmeshObstacle->Center()), root->EulerAngles().y, speed,
                            body->AngularVelocity().y * engine::ToDegrees, size.x / 2, size.z / 2});
    }
    vehicles.Clear();
}

Vector3 VehiclesManager::Mover::ToLocal(Vector3 place, float seconds) const {
    const engine::Quaternion halfWay = engine::Quaternion::Euler(0, yaw + turn * seconds / 2, 0);
    const Vector3 off = place - (middle + halfWay * Vector3::Forward * (speed * seconds));
    return engine::Quaternion::Euler(0, -yaw - turn * seconds, 0) * off;
}

bool VehiclesManager::Mover::Covers(Vector3 place, float seconds, float shoulder) const {
    constexpr float Height = 3; // metres
    const Vector3 local = ToLocal(place, seconds);
    return std::abs(local.x) < halfWidth + shoulder && std::abs(local.z) < halfLength + shoulder &&
           std::abs(local.y) < Height;
}

bool VehiclesManager::IsAboutToPass(Vector3 place, Vector3 way) {
    constexpr float Foresight = 1.8f, Step = 0.3f;   // seconds
    constexpr float Shoulder = 0.45f, Graze = 0.15f; // metres; who only touches its side need not hurry across
    FindMovers();
    for (const Mover& mover : m_Movers) {
        const float reach = std::abs(mover.speed) * Foresight + mover.halfLength + way.Length() + 1;
        if ((place - mover.middle).LengthSquared() > reach * reach) continue;
        bool passes = false, isInItsWay = false;
        for (float seconds = 0; seconds <= Foresight && !isInItsWay; seconds += Step) {
            isInItsWay = mover.Covers(place, seconds, Graze);
            passes |= mover.Covers(place + way / 2, seconds, Shoulder) || mover.Covers(place + way, seconds, Shoulder);
        }
        if (passes && !isInItsWay) return true;
    }
    return false;
}

Vector3 VehiclesManager::GetStepAside(Vector3 place) {
    constexpr float Foresight = 1.2f;              // seconds
    constexpr float Step = 0.15f;                  // seconds
    constexpr float Shoulder = 0.45f, Room = 0.1f; // metres
    FindMovers();
    Vector3 aside;
    for (const Mover& mover : m_Movers) {
        const float reach = std::abs(mover.speed) * Foresight + mover.halfLength + 1;
        if ((place - mover.middle).LengthSquared() > reach * reach) continue;
        for (float seconds = 0; seconds <= Foresight; seconds += Step) {
            if (!mover.Covers(place, seconds, Shoulder)) continue;
            const float x = mover.ToLocal(place, seconds).x;
            const Vector3 side = engine::Quaternion::Euler(0, mover.yaw + mover.turn * seconds, 0) * Vector3::Right;
            const Vector3 out = side * std::copysign(mover.halfWidth + Shoulder + Room - std::abs(x), x);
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
        if (gap < 0 || gap > bestGap || Distance(other->ComponentsRoot()->Position(), position) > maxDistance) continue;
        best = other;
        bestGap = gap;
    }
    if (best || !seeker->NextRoute()) return best;

    float budget = maxDistance - (seeker->Road()->Length - own);
    if (budget < 0) return {};
    for (const auto& other : seekers) {
        if (!other || other == seeker || other->Route() != seeker->NextRoute() || other->GetSeekPosition() > budget)
            continue;
        best = other;
        budget = other->GetSeekPosition();
    }
    return best;
}

}
