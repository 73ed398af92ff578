/*
 * Takes a rider onto a horse, keeps him there and sets him down again, with the animator deciding
 * when each phase ends. OnFrame places his root for the phase that is running, while the state
 * behaviour's callbacks switch handleIK as he enters and leaves the seated state. Stop merely
 * clears the animator parameter; OnLateFrame finishes the ride once the dismount is over.
 * OnInverseKinematics pins feet and hands in between.
 */
#include "world/vehicles/drivers/MountDriver.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/ControlHintsDefinition.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/RoomToLeave.h"

ENGINE_DESCRIBE(App::SittingOnMountStateMachineBehaviour) {}
ENGINE_DESCRIBE(App::MountDriver) {}

namespace App {

using engine::Vector3;

void SittingOnMountStateMachineBehaviour::OnStateEnter(engine::Animator&, const engine::StateInfo&, int) {
    if (Enter) Enter();
}

void SittingOnMountStateMachineBehaviour::OnStateExit(engine::Animator&, const engine::StateInfo&, int) {
    if (Exit) Exit();
}

const AnimatorState* MountDriver::GetSittingState() const { return &animatorHandler->SittingOnMountState(); }
bool MountDriver::GetUseVehicleParameter() const { return animatorHandler->UseMount(); }
void MountDriver::SetUseVehicleParameter(bool useVehicle) { animatorHandler->SetUseMount(useVehicle); }
// Exactly zero: while the gun layer is still blending in or out, the hands stay off the reins.
bool MountDriver::KeepHandles() const { return animatorHandler->TorsoGunLayerWeight() == 0; }
engine::List<HintDefinition>& MountDriver::GetControlHints() const {
    return ControlHintsDefinition::MOUNT_CONTROL_HINTS();
}

void MountDriver::Stop() {
    if (vehicleComponents) { // he climbs off on the side where he will stand
        const Vector3 room = RoomToLeave(*vehicleComponents, vehicleComponents->handleTrigger->Position());
        // The place is turned into the horse's own space, where the sign of x tells the side: 1.2
        // mirrors the clip, -1.2 or 0 does not.
        animatorHandler->SetMirrorGetInVehicle(vehicleComponents->Sceneling()->PointToLocal(room).x > 0);
    }
    // He still belongs to the horse after this; SetVehicled(false) follows from OnLateFrame.
    SetUseVehicleParameter(false);
}

void MountDriver::SetVertical(float value) {
    static const engine::Name parameter("Vertical");
    animator->SetFloat(parameter, value);
}

void MountDriver::SetHorizontal(float value) {
    static const engine::Name parameter("Horizontal");
    animator->SetFloat(parameter, value);
}

void MountDriver::EnteringToVehicle() {
    AbstractVehicleDriver::EnteringToVehicle();
    // A first value, in case the ride ends without OnFrame ever seeing the dismounting state.
    dismountPosition = vehicleComponents->handleTrigger->Position();
    // At every ride: the animator makes its behaviours anew when it is rebound.
    if (const auto behaviour = animator->FindBehaviour<SittingOnMountStateMachineBehaviour>()) {
        behaviour->Enter = [this] { HandleSittingState(true); };
        behaviour->Exit = [this] { HandleSittingState(false); };
    }
}

void MountDriver::ExitedFromVehicle() {
    AbstractVehicleDriver::ExitedFromVehicle();
    enterMessageTriggered = handleIK = false;
}

void MountDriver::HandleSittingState(bool isSitting) {
    // Set before the vehicle test, so leaving the state releases the limbs even when the horse is
    // already gone.
    handleIK = isSitting;
    if (!vehicleComponents) return;
    const auto& seat = vehicleComponents->sitPoint;
    // Seated he is exactly at the seat, otherwise 0.9 m below it: a seat at height 1.5 puts his
    // root at 0.6.
    Sceneling()->SetPose(seat->Position() + (isSitting ? Vector3() : GetMountingOffset()), seat->Rotation());
}

void MountDriver::AnnounceOnce() {
    // Called in each frame of the climb and also when he is seated directly; the exchange lets
    // only the first call through until ExitedFromVehicle lowers the flag.
    if (isPlayer && !std::exchange(enterMessageTriggered, true))
        ServiceLocator::SendMessage(MessageID::Vehicle::Enter, this);
}

void MountDriver::OnFrame(float deltaTime) {
    constexpr float MountSpeed = 10, MountTurnSpeed = 360; // metres and degrees per second
    if (!running || !vehicleComponents) return;
    const auto self = Sceneling();
    const auto seat = vehicleComponents->sitPoint;
    const Vector3 lowered = seat->Position() + GetMountingOffset();
    // There is no walk to the horse. The request is used up in one frame, which starts the climb
    // and claims the horse.
    if (std::exchange(moveTowardVehicleHandle, false)) {
        SetUseVehicleParameter(true);
        vehicleComponents->driver = self;
    } else if (animatorHandler->MountingState().Running() && !handleIK) {
        // At 60 frames a second this is about 0.17 m and 6 degrees a frame. Once handleIK is up he
        // has been put on the seat, and a mounting state that still runs must not pull him down
        // again.
        self->SetPose(MoveTowards(self->Position(), lowered, MountSpeed * deltaTime),
                      RotateTowards(self->Rotation(), seat->Rotation(), MountTurnSpeed * deltaTime));
        AnnounceOnce();
    } else if (animatorHandler->DismountingState().Running()) {
        self->SetPosition(lowered);
        // Refreshed every frame because the horse can move; OnLateFrame uses the last value after
        // the clip has ended.
        dismountPosition = vehicleComponents->handleTrigger->Position();
    } else if (animatorHandler->SittingOnMountState().Running()) {
        self->SetPose(seat->Position(), seat->Rotation());
    }
}

/// In the frame in which the animator has ended the dismount: he would be drawn standing in the horse.
void MountDriver::OnLateFrame(float) {
    // All of these must be over. Without the test of moveTowardVehicleHandle, a ride just
    // requested would end here before OnFrame had set the parameter.
    if (!running || !vehicleComponents || GetUseVehicleParameter() || moveTowardVehicleHandle ||
        animatorHandler->MountingState().Running() || animatorHandler->SittingOnMountState().Running() ||
        animatorHandler->DismountingState().Running())
        return;
    // Needs the horse, so it comes before SetVehicled, which is given an empty vehicle.
    SetPosition(RoomToLeave(*vehicleComponents, dismountPosition));
    if (isPlayer) ServiceLocator::SendMessage(MessageID::Vehicle::Leave, this);
    SetVehicled(false, {}, true, false);
}

void MountDriver::OnInverseKinematics(int) {
    if (!handleIK || !vehicleComponents) return;
    const VehicleComponents& mount = *vehicleComponents;
    constexpr Vector3 Sole{0, 0.05f, 0};
    animator->SetLimbPosition(engine::Limb::LeftFoot, mount.leftPedal->Position() + Sole);
    animator->SetLimbPosition(engine::Limb::RightFoot, mount.rightPedal->Position() + Sole);
    // With a gun up only the hands are let go; the feet stay in the stirrups.
    if (!KeepHandles()) return;
    for (const auto& [hand, rein] :
         {std::pair(engine::Limb::LeftHand, mount.leftHandle), std::pair(engine::Limb::RightHand, mount.rightHandle)}) {
        animator->SetLimbPosition(hand, rein->Position());
        animator->SetLimbRotation(hand, rein->Rotation());
    }
}

}
