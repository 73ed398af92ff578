#include "world/vehicles/VehiclesManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/CarAI.h"

ENGINE_DESCRIBE(App::VehiclesManager) {}

namespace App {

using engine::Ref;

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

Ref<RoadSeeker> VehiclesManager::GetNext(const Ref<RoadSeeker>& seeker, float maxDistance) const {
    if (!seeker->Route()) return {};
    const float own = seeker->GetSeekPosition();
    const engine::Vector3 position = seeker->ComponentsRoot()->Position();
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
