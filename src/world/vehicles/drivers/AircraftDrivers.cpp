/*
 * Seats a pilot in an airplane, helicopter or glider without an entry clip and lets him out again.
 * While moveTowardVehicleHandle is set, OnFrame calls TakeSeat, which places the pilot and starts
 * the manager of that kind through HandOver; on later frames it calls WatchManager. For the
 * airplane and the helicopter, Stop only tells the manager to finish, and the exit follows once
 * WatchManager finds it inactive. The glider does not wait and leaves inside Stop. Each exit works
 * out its spot with RoomToLeave before SetVehicled, because that call clears vehicleComponents.
 */
#include "world/vehicles/drivers/AircraftDrivers.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/HumanAgent.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/ControlHintsDefinition.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/AirplaneController.h"
#include "world/vehicles/aircraft/AirplaneParts.h"
#include "world/vehicles/aircraft/Glider.h"
#include "world/vehicles/aircraft/HelicopterManager.h"
#include "world/vehicles/drivers/RoomToLeave.h"

ENGINE_DESCRIBE(App::AircraftDriver) {}
ENGINE_DESCRIBE(App::AirplaneDriver) {}
ENGINE_DESCRIBE(App::HelicopterDriver) {}
ENGINE_DESCRIBE(App::GliderDriver) {}

namespace App {

using engine::Ref, engine::Vector3;

void AircraftDriver::OnFrame(float) {
    // One that is changing form is hidden.
    if (!running || !vehicleComponents || !vehicleComponents->Sceneling()->IsActive()) return;
    // TakeSeat clears this flag, so seating takes a single frame and the following ones go to
    // WatchManager.
    if (moveTowardVehicleHandle)
        TakeSeat();
    else
        WatchManager();
}

// Needs vehicleComponents to be set already. RunDirectlySitting_Internal comes here too, without
// waiting for OnFrame; clearing the flag keeps the next frame from seating him a second time.
void AircraftDriver::TakeSeat() {
    moveTowardVehicleHandle = false;
    SetUseVehicleParameter(true);
    const auto& seat = vehicleComponents->sitPoint;
    Hop();
    Sceneling()->SetPose(seat->Position(), seat->Rotation());
    vehicleComponents->driver = Sceneling();
    // The manager receives a pilot who is already at the seat and registered as driver, and the
    // message goes out only when the manager has been started.
    HandOver();
    Announce(true);
}

void AircraftDriver::Announce(bool isEntering) {
    if (isPlayer) ServiceLocator::SendMessage(isEntering ? MessageID::Vehicle::Enter : MessageID::Vehicle::Leave, this);
}

// --- Airplane

const AnimatorState* AirplaneDriver::GetSittingState() const { return &animatorHandler->SittingInTankState(); }
bool AirplaneDriver::GetUseVehicleParameter() const { return animatorHandler->UseTank(); }
void AirplaneDriver::SetUseVehicleParameter(bool useVehicle) { animatorHandler->SetUseTank(useVehicle); }
engine::List<HintDefinition>& AirplaneDriver::GetControlHints() const {
    return ControlHintsDefinition::AIRPLANE_CONTROL_HINTS();
}

// Adds the type check to the base conditions; touching no vehicle at all also gives false.
bool AirplaneDriver::Runnable(bool useTargetTrigger, bool checkOpenableVelocity) const {
    if (!AircraftDriver::Runnable(useTargetTrigger, checkOpenableVelocity)) return false;
    const auto vehicle = GetTriggeredVehicle();
    return vehicle && vehicle->type == VehicleType::Airplane;
}

// Stricter than the bare flag: a ride in a vehicle of another type does not count, so Stop ignores
// it.
bool AirplaneDriver::Running() const {
    return running && vehicleComponents && vehicleComponents->type == VehicleType::Airplane;
}

void AirplaneDriver::HandOver() { vehicleComponents->airplaneManager->Activate(Sceneling()); }

// Does not move the character. WatchManager sees the inactive manager on a later frame and takes
// him out there.
void AirplaneDriver::Stop() {
    if (!Running()) return;
    vehicleComponents->airplaneManager->Deactivate();
    SetUseVehicleParameter(false);
}

void AirplaneDriver::WatchManager() {
    constexpr float JumpHeight = 15, Drop = 5; // metres
    constexpr float Impulse = 1000;            // newton seconds
    // A reference of its own, since SetVehicled clears the field while the vehicle is still needed
    // for the leave message.
    const auto vehicle = vehicleComponents;
    if (vehicle->airplaneManager->IsActive()) return;
    const auto plane = vehicle->FindComponent<AirplaneController>();
    // Both tests must fail for a jump: a plane on its wheels, or one for which the 15 m ground
    // check succeeds, lets him out normally. Without an AirplaneController it is never a jump.
    const bool isFalling = plane && !plane->IsOnWheels() && !plane->CheckGroundDistance(JumpHeight, Vector3::Down);
    SetPosition(RoomToLeave(*vehicle, vehicle->handleTrigger->Position()));
    SetVehicled(false, vehicle, true, false);
    // Moves him clear of the plane before pushing him. Leaving at a height of 100 m he starts at
    // 95 m, and the negative factor turns up plus forward into 1000 down and 1000 backward, about
    // 1414 in total.
    if (isFalling && owner) {
        owner->SetPosition(owner->Position() + Vector3::Down * Drop);
        owner->Rigidbody()->AddForce((Sceneling()->Up() + Sceneling()->Forward()) * -Impulse, engine::Push::Impulse);
    }
    Announce(false);
}

// Passes false for the morph argument whatever the caller gave. The airplane message follows the
// base call and, unlike Announce, is sent for AI pilots as well; it uses the by-value parameter,
// which survives the clearing of the field.
void AirplaneDriver::SetVehicled(bool vehicled, Ref<VehicleComponents> vehicle, bool fixRotation, bool) {
    AircraftDriver::SetVehicled(vehicled, vehicle, fixRotation, false);
    ServiceLocator::SendMessage(vehicled ? MessageID::Airplane::Enter : MessageID::Airplane::Leave, this, vehicle);
}

// Switches the manager off for exits that did not begin with Stop. Relies on vehicleComponents
// still being set at this point.
void AirplaneDriver::ExitedFromVehicle() {
    AircraftDriver::ExitedFromVehicle();
    vehicleComponents->airplaneManager->Deactivate();
}

// --- Helicopter

const AnimatorState* HelicopterDriver::GetSittingState() const { return &animatorHandler->SittingInHelicopterState(); }
bool HelicopterDriver::GetUseVehicleParameter() const { return animatorHandler->UseHelicopter(); }
void HelicopterDriver::SetUseVehicleParameter(bool useVehicle) { animatorHandler->SetUseHelicopter(useVehicle); }
engine::List<HintDefinition>& HelicopterDriver::GetControlHints() const {
    return ControlHintsDefinition::HELICOPTER_CONTROL_HINTS();
}

// The active flag has to be on before the next frame, because WatchManager takes a cleared flag as
// the sign to get out.
void HelicopterDriver::HandOver() {
    vehicleComponents->helicopterManager->active = true;
    vehicleComponents->helicopterManager->Initialize(Sceneling(), vehicleComponents); // it may be transformable
}

bool HelicopterDriver::CanLand() const { return vehicleComponents && vehicleComponents->helicopterManager->CanLand(); }

// Only requests the landing; the pilot stays seated until the manager clears its active flag.
void HelicopterDriver::Stop() {
    if (vehicleComponents) vehicleComponents->helicopterManager->Land();
}

void HelicopterDriver::WatchManager() {
    if (vehicleComponents->helicopterManager->active) return;
    Hop();
    SetPosition(RoomToLeave(*vehicleComponents, vehicleComponents->handleTrigger->Position()));
    SetVehicled(false, {}, true, false);
    Announce(false);
}

// Scale is touched only on the way out: 0.01 when the vehicle is changing form, so that he stays
// hidden, and 1 when he really leaves. On entry SetTransformableDriver does the shrinking.
void HelicopterDriver::SetVehicled(bool vehicled, Ref<VehicleComponents> vehicle, bool fixRotation,
                                   bool isMorphTransforming) {
    ManagePlayerStates(vehicled, isMorphTransforming);
    AircraftDriver::SetVehicled(vehicled, vehicle, fixRotation, isMorphTransforming);
    if (!vehicled) Sceneling()->SetLocalScale(isMorphTransforming ? MinPlayerScale : NormalPlayerScale);
}

/// Also when the pilot is killed or thrown out.
void HelicopterDriver::ExitedFromVehicle() {
    AircraftDriver::ExitedFromVehicle();
    if (const auto& manager = vehicleComponents->helicopterManager) manager->Abandon();
}

// SetVehicled must come first, since TakeSeat reads the seat from vehicleComponents. Entering is
// announced inside TakeSeat; leaving is announced here, and only when he gets out for good, not
// when the vehicle merely changes into another form.
void HelicopterDriver::SetTransformableDriver(bool isVehicled, bool isMorphTransforming,
                                              const Ref<VehicleComponents>& vehicle) {
    SetVehicled(isVehicled, vehicle, false, isMorphTransforming);
    if (isVehicled) {
        Sceneling()->SetLocalScale(MinPlayerScale);
        TakeSeat();
    } else if (!isMorphTransforming) {
        Announce(false);
    }
}

// --- Glider

const AnimatorState* GliderDriver::GetSittingState() const { return &animatorHandler->GliderIdleState(); }
/// He leans forward and back while he steers.
bool GliderDriver::SittingIn() const {
    return animatorHandler->GliderIdleState().Running() || animatorHandler->GliderForward().Running() ||
           animatorHandler->GliderStopState().Running();
}
bool GliderDriver::GetUseVehicleParameter() const { return animatorHandler->UseGlider(); }
void GliderDriver::SetUseVehicleParameter(bool useVehicle) { animatorHandler->SetUseGlider(useVehicle); }

// The glider's rotation is reset first because the pilot's facing is then taken from its forward
// direction. The idle animation is set after Activate, which has given the manager his animator
// handler.
void GliderDriver::HandOver() {
    vehicleComponents->Sceneling()->SetRotation({});
    Sceneling()->SetForward(vehicleComponents->Sceneling()->Forward().Flat());
    vehicleComponents->gliderManager->Activate(Sceneling(), animatorHandler);
    vehicleComponents->gliderManager->SetIdleAnimation(true);
}

// The whole exit happens in this call, as this driver has no WatchManager of its own. The steps up
// to the clearing of the driver all read vehicleComponents, so SetVehicled has to stay last.
void GliderDriver::Stop() {
    if (!running || !vehicleComponents) return;
    SetUseVehicleParameter(false);
    vehicleComponents->gliderManager->Deactivate();
    SetPosition(RoomToLeave(*vehicleComponents, vehicleComponents->handleTrigger->Position()));
    vehicleComponents->driver = {};
    Announce(false);
    SetVehicled(false, {}, true, false);
}

// Needs vehicleComponents to be still set, as in the airplane's version.
void GliderDriver::ExitedFromVehicle() {
    AircraftDriver::ExitedFromVehicle();
    vehicleComponents->gliderManager->Deactivate();
}

}
