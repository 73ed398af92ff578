#include "world/jobs/garbage/PlayerGarbageTruckControl.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/jobs/garbage/GarbageTruckManager.h"
#include "world/vehicles/VehicleModesHandler.h"

ENGINE_DESCRIBE(App::PlayerGarbageTruckControl) {}

namespace App {

void PlayerGarbageTruckControl::OnInitialize() {
    input = ServiceLocator::GetInput();
    vehicleModesHandler = FindComponent<VehicleModesHandler>();
    garbageTruckManager = FindComponent<GarbageTruckManager>();
}

bool PlayerGarbageTruckControl::CanPitchforkUp() const { return garbageTruckManager->CanPitchforkUp(); }
bool PlayerGarbageTruckControl::CanPitchforkDown() const { return garbageTruckManager->CanPitchforkDown(); }
bool PlayerGarbageTruckControl::CanDumpStart() const { return garbageTruckManager->CanDumpStart(); }
bool PlayerGarbageTruckControl::CanDumpEnd() const { return garbageTruckManager->CanDumpEnd(); }
bool PlayerGarbageTruckControl::CanLift() const { return garbageTruckManager->CanLift(); }

void PlayerGarbageTruckControl::OnPhysicsStep(float) {
    if (!isInitialized || vehicleModesHandler->Mode() != VehicleMode::Player) return;
    if (input->DumpStart.GetButtonDown() && CanDumpStart()) return garbageTruckManager->StartDump();
    if (input->DumpEnd.GetButtonDown() && CanDumpEnd()) garbageTruckManager->EndDump();
    if (input->PitchforkUp.GetButtonDown() && CanPitchforkUp()) garbageTruckManager->LiftUp();
    if (input->PitchforkDown.GetButtonDown() && CanPitchforkDown()) garbageTruckManager->LiftDown();
    if (input->LiftContainer.GetButton() && CanLift()) garbageTruckManager->Collect();
}

void PlayerGarbageTruckControl::DriverExited(const engine::Ref<AbstractVehicleDriver>&) {
    if (CanPitchforkUp()) garbageTruckManager->LiftUp();
    if (CanDumpEnd()) garbageTruckManager->EndDump();
}

}
