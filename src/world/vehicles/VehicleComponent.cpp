/*
 * Ties a part to its hub. The hub and its director are stored before OnInitialize runs, so an
 * override can use both, while isInitialized turns true only after it returns.
 */
#include "world/vehicles/VehicleComponent.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleManagerBase.h"

ENGINE_DESCRIBE(App::VehicleComponent) {}
ENGINE_DESCRIBE(App::UpdatableVehicleComponent) {}
ENGINE_DESCRIBE(App::DriverableVehicleComponent) {}
ENGINE_DESCRIBE(App::VehicleManagerBase) {}

namespace App {

void VehicleComponent::Initialize(const engine::Ref<VehicleComponents>& hub) {
    vehicle = hub;
    gameplayDirector = hub->GameplayDirector();
    OnInitialize();
    isInitialized = true;
}

}
