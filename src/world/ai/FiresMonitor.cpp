/*
 * Scans the spawned vehicles on a timer and keeps the fires that count, so that the queries only
 * walk a short list. A burning vehicle counts once it is a wreck, stands as a parked car of an
 * empty vehicle spawner, or has an enabled DestroySceneling. Both spawner sources are looked up
 * once at initialisation and reused by each scan.
 */
#include "world/ai/FiresMonitor.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/FireManager.h"
#include "world/population/DestroySceneling.h"
#include "world/population/VehicleSpawner.h"
#include "world/population/vehicles/EmptyVehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::FiresMonitor) {}

namespace App {

using engine::Ref;

void FiresMonitor::OnInitialize() {
    GameplayManager::OnInitialize();
    vehicleSpawner = m_GameplayDirector->GetManager<VehicleSpawner>();
    emptyCarSpawners.Clear();
    m_GameplayDirector->GetInterfaces(emptyCarSpawners);
}

void FiresMonitor::Update(float) {
    if (!checkTimer.Done()) return;
    checkTimer.Run(CheckInterval);
    // Also drops fires that were added through RegisterFire from outside, so such an entry lasts
    // until the next scan at most.
    fires.Clear();
    spawnedVehicles.Clear();
    if (vehicleSpawner) vehicleSpawner->GetSpawnedVehicles(spawnedVehicles);
    for (const auto& vehicle : spawnedVehicles) {
        const auto fire = vehicle ? vehicle->FindInChildren<FireManager>() : nullptr;
        if (!fire || !fire->IsInFire()) continue;
        const auto despawner = vehicle->FindComponent<DestroySceneling>();
        const auto isParked = [&](const Ref<EmptyVehicleSpawner>& parking) {
            return parking->IsSpawnedVehicle(vehicle);
        };
        // A vehicle that burns but meets none of these conditions is left out and is looked at
        // again in the next scan.
        if (fire->IsWreck() || emptyCarSpawners.Find(isParked) || (despawner && despawner->IsEnabled()))
            RegisterFire(fire);
    }
}

bool FiresMonitor::IsFireInPlayerProximity(float maxDistance) const {
    const auto player = m_GameplayDirector->Player();
    return player && std::ranges::any_of(fires, [&](const Ref<FireManager>& fire) {
               // Compares squares to save the root. With a limit of 10, a fire exactly 10 m away
               // gives 100 < 100 and is refused, whereas FindFireWithinDistance would accept it.
               return fire && (fire->Position() - player->Position()).LengthSquared() < maxDistance * maxDistance;
           });
}

Ref<FireManager> FiresMonitor::FindFireWithinDistance(engine::Vector3 origin, float maxDistance) const {
    const auto* found = fires.Find(
        [&](const Ref<FireManager>& fire) { return fire && Distance(fire->Position(), origin) <= maxDistance; });
    return found ? *found : nullptr;
}

}
