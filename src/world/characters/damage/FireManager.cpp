/*
 * Tells whether a vehicle or wreck burns and counts the cooling until its fire goes out. A
 * `VehicleExplosion` answers for the fire if there is one, else the `wreckFire` object does.
 */
#include "world/characters/damage/FireManager.h"
#include "engine/core/Describe.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/VehicleExplosion.h"

ENGINE_DESCRIBE(App::FireManager) { ENGINE_FIELD(wreckFire); }

namespace App {

void FireManager::OnInitialize() { vehicleExplosion = vehicle->FindInChildren<VehicleExplosion>(); }
bool FireManager::IsWreck() const { return vehicleExplosion ? vehicleExplosion->IsExploded() : bool(wreckFire); }
bool FireManager::IsFireInitialized() const {
    return vehicleExplosion ? vehicleExplosion->IsFireInitialized() : wreckFire && wreckFire->IsActive();
}
bool FireManager::IsInFire() const {
    return vehicleExplosion ? vehicleExplosion->IsInFire() : wreckFire && wreckFire->IsActive();
}

bool FireManager::CoolDown(float deltaTime) {
    // The -1 is raised to 0 first, so the first step counts in full: with steps of 0.5 seconds the
    // sixth call reaches 3 and ends the fire. Pauses in between keep the progress while it burns.
    currentExtinguishDuration = std::max(currentExtinguishDuration, 0.0f) + deltaTime;
    if (currentExtinguishDuration < MinimalEstinguishTime) return false;
    currentExtinguishDuration = -1;
    if (vehicleExplosion)
        vehicleExplosion->CoolDownFire();
    else if (wreckFire)
        wreckFire->SetActive(false);
    return true;
}

void FireManager::OnUpdate(float) {
    if (!IsInFire()) currentExtinguishDuration = -1;
}

}
