/*
 * Puts a character at a ship's helm and takes him away again, without a walk or a climb between. A
 * pending moveTowardVehicleHandle makes OnFrame call ActivateDriver, which seats him and activates
 * the ship manager. Leaving takes two steps: Stop only deactivates that manager, and a later
 * OnFrame finds it inactive and sets him down at the handle. The manager's active state is
 * therefore what keeps him aboard.
 */
#include "world/vehicles/drivers/ShipDriver.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/characters/HumanAgent.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/SwimController.h"
#include "world/vehicles/ControlHintsDefinition.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleHandleSensor.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/boats/ShipController.h"
#include "world/vehicles/boats/ShipParts.h"

ENGINE_DESCRIBE(App::ShipDriver) {}

namespace App {

const AnimatorState* ShipDriver::GetSittingState() const { return &animatorHandler->SittingInShipState(); }
const AnimatorState* ShipDriver::GetThrowOutDriverState() const { return &animatorHandler->ThrowOutDriverState(); }
bool ShipDriver::GetUseVehicleParameter() const { return animatorHandler->UseShip(); }
void ShipDriver::SetUseVehicleParameter(bool useVehicle) { animatorHandler->SetUseShip(useVehicle); }
engine::List<HintDefinition>& ShipDriver::GetControlHints() const {
    return ControlHintsDefinition::SHIP_CONTROL_HINTS();
}

bool ShipDriver::Runnable(bool useTargetTrigger, bool) const {
    // The caller chooses which of the sensor's two triggers counts; either way the vehicle found
    // must be a ship.
    if (!(useTargetTrigger ? vehicleHandleSensor->TargetTriggered() : vehicleHandleSensor->Triggered())) return false;
    const auto vehicle = GetTriggeredVehicle();
    return vehicle && vehicle->type == VehicleType::Ship;
}

void ShipDriver::ActivateDriver() {
    VehicleComponents& ship = *vehicleComponents;
    // Ends the request; left set, it would make OnFrame board again in each frame.
    moveTowardVehicleHandle = false;
    SetUseVehicleParameter(true);
    animatorHandler->SetShipType(int(ship.shipManager->Controller()->ShipType));
    // Agents without this component skip it. ExitedFromVehicle is the counterpart that arms them
    // again.
    if (const auto exoskeletons = owner->GetAgentComponent<PlayerExoskeletonsComponent>()) exoskeletons->Disarm();
    Hop();
    Sceneling()->SetPose(ship.sitPoint->Position(), ship.sitPoint->Rotation());
    ship.driver = Sceneling();
    ship.vehicleModesHandler->SetMode(isPlayer ? VehicleMode::Player : VehicleMode::AI);
    ship.shipManager->Activate(Sceneling());
    if (isPlayer) ServiceLocator::SendMessage(MessageID::Vehicle::Enter, this);
}

void ShipDriver::Stop() {
    if (!running) return;
    // He is still aboard after this; OnFrame does the rest once it sees the manager inactive.
    vehicleComponents->shipManager->Deactivate();
    SetUseVehicleParameter(false);
}

void ShipDriver::OnFrame(float) {
    if (!running || !vehicleComponents) return;
    if (moveTowardVehicleHandle) {
        ActivateDriver();
        if (isPlayer) ServiceLocator::SendMessage(MessageID::Vehicle::Enter, this);
        return;
    }
    // Asks the manager and not a flag of its own, so he also gets off when something other than
    // Stop has deactivated it.
    if (vehicleComponents->shipManager->IsActive()) return;
    Hop();
    // Moves him from the helm to the place where he boards, before SetVehicled ends the ride.
    SetPosition(vehicleComponents->handleTrigger->Position());
    SetVehicled(false, {}, true, false);
    if (isPlayer) ServiceLocator::SendMessage(MessageID::Vehicle::Leave, this);
}

// The caller's wish about fixing the rotation is ignored: the base class is always given true.
void ShipDriver::SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool, bool isMorphTransforming) {
    // First: the end of swimming gives back the weapons and controls that the helm takes away.
    if (vehicled && swimController && swimController->Running()) swimController->Stop();
    ManagePlayerStates(vehicled, isMorphTransforming);
    AbstractVehicleDriver::SetVehicled(vehicled, vehicle, true, isMorphTransforming);
}

/// Also when he is killed or thrown out.
void ShipDriver::ExitedFromVehicle() {
    AbstractVehicleDriver::ExitedFromVehicle();
    // Needed for exits that did not pass through Stop. It uses vehicleComponents after the base
    // call, which must therefore leave it set.
    vehicleComponents->shipManager->Deactivate();
    if (const auto exoskeletons = owner->GetAgentComponent<PlayerExoskeletonsComponent>()) exoskeletons->Arm();
}

}
