/*
 * Gives control of a car to the controller that belongs to the current AI mode and turns the
 * others off. SetMode looks the components up on first use, disables those of other modes, enables
 * the chosen one and then configures the vehicle controller. Spawn applies the stored mode, and
 * Despawn switches everything off. The manual controller passes its input fields on to the vehicle
 * in each physics step.
 */
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/vehicles/IVehicleController.h"
#include "world/vehicles/traffic/CarNavmeshController.h"
#include "world/vehicles/traffic/CurveVehicleController.h"
#include "world/vehicles/traffic/RoadSeeker.h"
#include "world/vehicles/traffic/SkidBrake.h"
#include "world/vehicles/traffic/TargettingVehicleController.h"

ENGINE_DESCRIBE_ENUM(App::AIVehicleMode) {
    type.values = {{"Common", 0}, {"Target", 1}, {"Manual", 2}, {"Navmesh", 3}};
}
ENGINE_DESCRIBE(App::ManualVehicleController) {}
ENGINE_DESCRIBE(App::AIVehicleModesHandler) { ENGINE_FIELD(mode); }

namespace App {

void ManualVehicleController::OnObjectCreated() {
    vehicleController = GetComponentSafe<IVehicleController>(ComponentsRoot());
    skidBrake = GetComponentSafe<SkidBrake>(this);
}

void ManualVehicleController::OnPhysicsStep(float) {
    // Steering still gets through while the skid brake is at work, but VerticalInput is ignored.
    if (skidBrake->IsBreaking())
        vehicleController->Move(HorizontalInput, 0, -1, 1);
    else
        vehicleController->Move(HorizontalInput, VerticalInput, 0, 0);
}

void AIVehicleModesHandler::OnObjectCreated() {
    FindControllers();
    if (!IsEnabled()) Despawn(); // disabled before its first enable hook, so no disable hook has run
}

void AIVehicleModesHandler::FindControllers() {
    // Runs its body once. SetMode and Despawn call it too, so both work even before
    // OnObjectCreated.
    if (std::exchange(initialized, true)) return;
    curveVehicleController = GetComponentSafe<CurveVehicleController>(this);
    targettingVehicleController = GetComponentSafe<TargettingVehicleController>(this);
    roadSeeker = GetComponentSafe<RoadSeeker>(this);
    skidBrake = GetComponentSafe<SkidBrake>(this);
    manualVehicleController = FindComponent<ManualVehicleController>();
    vehicleController = GetComponentSafe<IVehicleController>(ComponentsRoot());
    carNavmeshController = ComponentsRoot()->FindComponent<CarNavmeshController>();
}

void AIVehicleModesHandler::DisableOthers(std::optional<AIVehicleMode> kept) const {
    const auto disable = [&](const engine::Ref<Component>& controller, AIVehicleMode its) {
        // An empty optional equals no mode, so with std::nullopt each controller is switched off.
        if (controller && its != kept) controller->SetEnabled(false);
    };
    disable(curveVehicleController, AIVehicleMode::Common);
    disable(targettingVehicleController, AIVehicleMode::Target);
    disable(manualVehicleController, AIVehicleMode::Manual);
    disable(carNavmeshController, AIVehicleMode::Navmesh);
    // The seeker shares Common with the curve controller, so the two stay on together.
    disable(roadSeeker, AIVehicleMode::Common);
}

void AIVehicleModesHandler::SetMode(AIVehicleMode value) {
    FindControllers();
    mode = value;
    // The mode is stored even if the handler is disabled, and the controllers are left alone. The
    // next Spawn with the handler enabled applies it.
    if (!IsEnabled() || mode < AIVehicleMode::Common || mode > AIVehicleMode::Navmesh) return;
    DisableOthers(mode);
    switch (mode) {
    case AIVehicleMode::Common:
        // Has to come before the seeker is enabled. A seeker that was off did not follow the car,
        // so it must find the road again, while a repeated switch to Common finds it still on and
        // keeps its place.
        if (!roadSeeker->IsEnabled()) roadSeeker->RejoinRoad();
        curveVehicleController->SetEnabled(true);
        roadSeeker->SetEnabled(true);
        break;
    case AIVehicleMode::Target: targettingVehicleController->SetEnabled(true); break;
    case AIVehicleMode::Manual:
        if (manualVehicleController) manualVehicleController->SetEnabled(true);
        break;
    case AIVehicleMode::Navmesh:
        // If the controller already runs, the boost is not given again. The break leaves just the
        // switch, so the vehicle controller is still configured below.
        if (!carNavmeshController || carNavmeshController->IsEnabled()) break;
        carNavmeshController->BoostToPursuitPlayer();
        carNavmeshController->SetEnabled(true);
        break;
    }
    vehicleController->SetOptimizedForAI(mode == AIVehicleMode::Common || mode == AIVehicleMode::Target);
    vehicleController->SetCustomSteerAngle(mode == AIVehicleMode::Navmesh);
}

void AIVehicleModesHandler::Spawn() {
    SetMode(mode);
    skidBrake->SetEnabled(true);
}

void AIVehicleModesHandler::Despawn() {
    FindControllers();
    DisableOthers(std::nullopt);
    if (skidBrake) skidBrake->SetEnabled(false);
    if (vehicleController) vehicleController->SetOptimizedForAI(false);
}

}
