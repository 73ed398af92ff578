/*
 * Ties a vehicle part to its hub. The hub and the director taken from it are stored before the
 * OnInitialize hook runs, so a derived part can use both there.
 */
#include "vehicles/VehicleComponent.h"
#include "app/gameplay/GameplayDirector.h"
#include "engine/core/Describe.h"
#include "vehicles/VehicleComponents.h"
#include "vehicles/VehicleManagerBase.h"

ENGINE_DESCRIBE(App::VehicleComponent) {}
ENGINE_DESCRIBE(App::UpdatableVehicleComponent) {}
ENGINE_DESCRIBE(App::DriverableVehicleComponent) {}
ENGINE_DESCRIBE(App::VehicleManagerBase) {}

namespace App {

void VehicleComponent::Initialize(const engine::Ref<VehicleComponents>& hub) {
    vehicle = hub;
    gameplayDirector = hub->GameplayDirector();
    OnInitialize();
    // Set only after the hook returns, so on a first call OnInitialize still sees false.
    isInitialized = true;
}

}
