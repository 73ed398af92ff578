/*
 * Compares the camera's distance with minimalDistance in each late frame and passes the result to
 * the vehicle's animator. Animate is called at any distance, after SetAnimated, so it is up to the
 * animator to heed the flag, which is already current for this frame.
 */
#include "world/vehicles/VehicleAnimatorController.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/vehicles/IVehicleController.h"

ENGINE_DESCRIBE(App::VehicleAnimatorController) { ENGINE_FIELD(minimalDistance); }

namespace App {

void VehicleAnimatorController::OnInitialize() { vehicleAnimator = GetComponentSafe<IVehicleAnimator>(this); }

void VehicleAnimatorController::OnLateFrame(float deltaTime) {
    const auto camera = isInitialized && gameplayDirector ? gameplayDirector->Camera() : nullptr;
    if (!camera || !vehicleAnimator) return;
    vehicleAnimator->SetAnimated(Distance(camera->Sceneling()->Position(), Position()) < minimalDistance);
    vehicleAnimator->Animate(deltaTime);
}

}
