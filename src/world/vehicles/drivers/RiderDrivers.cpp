/*
 * Leads riders of bicycles, motorbikes, boards and unicycles through one sequence: walk to the
 * handle, get on, ride, get off, step clear. RiderDriver::OnFrame chooses the step from
 * moveTowardVehicleHandle and the animator states that are running, so the clips set the pace. The
 * kinds replace single steps or add to them, such as the handle to walk to or how the vehicle is
 * held. Until UpdateRide hands the vehicle to player or AI, HoldVehicle keeps it in its empty
 * mode.
 */
#include "world/vehicles/drivers/RiderDrivers.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/ControlHintsDefinition.h"
#include "world/vehicles/DoorReservator.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleHandleSensor.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/bikes/MotorbikeParts.h"
#include "world/vehicles/boards/SkateboardParts.h"
#include "world/vehicles/drivers/RoomToLeave.h"
#include "world/vehicles/riding/UnicycleAnimatorHandler.h"

ENGINE_DESCRIBE(App::RiderDriver) {}
ENGINE_DESCRIBE(App::BicycleDriver) {}
ENGINE_DESCRIBE(App::BikeDriver) {}
ENGINE_DESCRIBE(App::SkateboardDriver) {}
ENGINE_DESCRIBE(App::GyroboardDriver) {}
ENGINE_DESCRIBE(App::UnicycleDriver) {}

namespace App {

using engine::Limb, engine::Ref, engine::Vector3;

// Ties a kind to its animator states. Kind is also pasted into the parameter's accessors, so Bike
// yields UseBike and SetUseBike, and its spelling must match the animator handler's.
#define APP_BIND(Kind, HINTS, Sitting, ThrowOut, GetOn, GetOff)                                                \
    engine::List<HintDefinition>& Kind##Driver::GetControlHints() const {                                      \
        return ControlHintsDefinition::HINTS##_CONTROL_HINTS();                                                \
    }                                                                                                          \
    const AnimatorState* Kind##Driver::GetSittingState() const { return &animatorHandler->Sitting(); }         \
    const AnimatorState* Kind##Driver::GetThrowOutDriverState() const { return &animatorHandler->ThrowOut(); } \
    const AnimatorState& Kind##Driver::GetOnState() const { return animatorHandler->GetOn(); }                 \
    const AnimatorState& Kind##Driver::GetOffState() const { return animatorHandler->GetOff(); }               \
    bool Kind##Driver::GetUseVehicleParameter() const { return animatorHandler->Use##Kind(); }                 \
    void Kind##Driver::SetUseVehicleParameter(bool useVehicle) { animatorHandler->SetUse##Kind(useVehicle); }
APP_BIND(Bicycle, BICYCLE, SittingOnBicycleState, ThrowOutBicycleDriverState, GetOnBicycleState, GetOffBicycleState)
APP_BIND(Bike, BIKE, SittingOnBikeState, ThrowOutBikeDriverState, GetOnBikeState, GetOffBikeState)
APP_BIND(Skateboard, SKATEBOARD, SkateboardGroundedState, ThrowOutSkateboardDriverState, GetOnSkateboardState,
         GetOffSkateboardState)
APP_BIND(Gyroboard, GYROBOARD, StandingOnGyroboardState, ThrowOutGyroboardDriverState, GetOnGyroboardState,
         GetOffGyroboardState)
APP_BIND(Unicycle, UNICYCLE, UniCycleIdleState, UnicycleThrowOutDriverState, UniCycleMountOnState,
         UniCycleMountOffState)
#undef APP_BIND

// --- The common sequence

void RiderDriver::OnFrame(float) {
    // The steps below use vehicleComponents unchecked and rely on this test. The first matching
    // branch wins. Between setting the parameter and the start of the get-on state no branch
    // applies: the parameter being up is what keeps StepOff from ending the ride at once.
    if (!running || !vehicleComponents) return;
    // A cyclist is pulled off before the walk to the handle, the others during it.
    if (IsThrowingOut() && (!moveTowardVehicleHandle || GetVehicleType() == VehicleType::Bicycle))
        UpdateThrowOut();
    else if (moveTowardVehicleHandle)
        UpdateWalk();
    else if (GetOnState().Running())
        UpdateGetOn();
    else if (SittingIn())
        UpdateRide();
    else if (GetOffState().Running())
        UpdateGetOff();
    else if (!GetUseVehicleParameter())
        StepOff();
}

void RiderDriver::StepOff() {
    // Only the player is moved to a free place; others stay where the get-off left them. It has to
    // precede SetVehicled, which is given an empty vehicle.
    if (isPlayer) SetPosition(RoomToLeave(*vehicleComponents, Position()));
    SetVehicled(false, {}, true, false);
}

RiderDriver::Object RiderDriver::EntryHandle() const { return vehicleComponents->handleTrigger; }
RiderDriver::Object RiderDriver::ExitHandle() const { return vehicleComponents->handleTrigger; }
// Needs a throw-out state that is not null, which APP_BIND supplies for each kind.
bool RiderDriver::IsThrowingOut() const { return GetThrowOutDriverState()->Running(); }
// Reads the time of whichever state is current, so it has a meaning only inside the get-on and
// get-off steps.
bool RiderDriver::IsPastTakeOff() const { return animator->CurrentState().time > 0.4f; }
// The motorbike overrides this, as its mode is kept by vehicleModesHandler instead.
void RiderDriver::HoldVehicle() { vehicleComponents->streetVehicleModesHelper->SetEmptyStanding(); }

// Moves and turns the rider one step and tells whether he has arrived. At 60 frames a second a
// step is 0.05 m and about 4.2 degrees, so from 0.12 m away he arrives in the third frame if the
// turn is done by then.
bool RiderDriver::Approach(const Object& target) {
    constexpr float Speed = 3, TurnSpeed = 250; // metres and degrees per second
    const auto self = Sceneling();
    const float deltaTime = engine::Time::Delta();
    const Vector3 position = MoveTowards(self->Position(), target->Position(), Speed * deltaTime);
    const auto rotation = RotateTowards(self->Rotation(), target->Rotation(), TurnSpeed * deltaTime);
    self->SetPose(position, rotation);
    // Position and rotation must both match exactly, which works because the last step ends on the
    // target. The computed values are compared, not ones read back from the scene.
    return position == target->Position() && rotation == target->Rotation();
}

void RiderDriver::UpdateThrowOut() {
    HoldVehicle();
    // He came only to pull the driver off, so he does not go on to mount.
    if (onlyThrowOutDriver) Stop();
}

void RiderDriver::UpdateWalk() {
    // A skateboard is not held during the walk, only from the get-on step.
    if (vehicleComponents->IsStreetVehicle() && GetVehicleType() != VehicleType::Skateboard) HoldVehicle();
    const bool hasArrived = Approach(EntryHandle());
    SetWalking(!hasArrived);
    if (!hasArrived) return;
    // Everything from here on happens once per walk. With the flag down, OnFrame leaves this step
    // alone, and OnReachedHandle can count on the parameter being set.
    moveTowardVehicleHandle = false;
    SetUseVehicleParameter(true);
    OnReachedHandle();
}

void RiderDriver::UpdateGetOn() {
    HoldVehicle();
    Approach(vehicleComponents->sitPoint);
}

void RiderDriver::UpdateRide() {
    // A short clip or a long frame can end the get-on before the rider has arrived.
    Approach(vehicleComponents->sitPoint);
    StreetVehicleModesHelper& modes = *vehicleComponents->streetVehicleModesHelper;
    // Once the mode is Player or AI the handover is done, so the lines below run once and not in
    // every frame. While ThrowOutVictim holds, he must not claim the vehicle back.
    if (animatorHandler->ThrowOutVictim() || modes.Mode() == StreetVehicleMode::Player ||
        modes.Mode() == StreetVehicleMode::AI)
        return;
    vehicleComponents->driver = Sceneling();
    ReleaseDoors();
    isPlayer ? modes.SetPlayerState() : modes.SetAIState();
    AnnounceEnter();
}

void RiderDriver::UpdateGetOff() {
    // Until take-off the clip plays on the spot; only then is he drawn to the handle.
    if (IsPastTakeOff()) Approach(ExitHandle());
    HoldVehicle();
    AnnounceLeave();
}

void RiderDriver::AnnounceEnter() {
    // The exchange returns the old value, so the achievement can count for the first call only.
    const bool isFirstRide = !std::exchange(activationAchievementAdded, true);
    if (!isPlayer) return;
    if (isFirstRide && Achievement())
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, Achievement(), 1);
    // Arms AnnounceLeave again, which would otherwise stay silent after the first ride.
    exitMessageTriggered = false;
    ServiceLocator::SendMessage(MessageID::Vehicle::Enter, this);
}

void RiderDriver::AnnounceLeave() {
    // UpdateGetOff calls this every frame; the flag reduces it to one message per ride.
    if (isPlayer && !std::exchange(exitMessageTriggered, true))
        ServiceLocator::SendMessage(MessageID::Vehicle::Leave, this);
}

void RiderDriver::SetVehicled(bool vehicled, Ref<VehicleComponents> vehicle, bool fixRotation, bool) {
    // When vehicled is true, vehicle must not be null. A vehicle without a mode helper is accepted
    // and skips this step.
    if (const auto modes = vehicled ? vehicle->streetVehicleModesHelper : nullptr;
        modes && modes->Mode() == StreetVehicleMode::Free)
        modes->SetEmptyStanding();
    AbstractVehicleDriver::SetVehicled(vehicled, vehicle, fixRotation, false);
}

// The caller must have checked the vehicle and its grips.
void RiderDriver::HoldHandlebar() const {
    for (const auto& [hand, grip] : {std::pair(Limb::LeftHand, vehicleComponents->leftHandle),
                                     std::pair(Limb::RightHand, vehicleComponents->rightHandle)}) {
        animator->SetLimbPosition(hand, grip->Position());
        animator->SetLimbRotation(hand, grip->Rotation());
    }
}

// --- Bicycle

void BicycleDriver::OnInitialize(const Ref<Agent>& agent) {
    RiderDriver::OnInitialize(agent);
    // AddUnique keeps a repeated initialisation from kicking him twice.
    OnKickedOutOffVehicle().AddUnique(this, &BicycleDriver::KickedOut);
}

void BicycleDriver::OnDeinitialize() { OnKickedOutOffVehicle().Remove(this, &BicycleDriver::KickedOut); }

// Asks for the whole driving machine, not the single sitting state, so its other riding states
// count too.
bool BicycleDriver::SittingIn() const { return animatorHandler->BicycleDrivingMachine().Running(); }

RiderDriver::Object BicycleDriver::EntryHandle() const {
    // The side was chosen in SetVehicled, so he walks to the handle that the get-on clip is
    // mirrored for.
    return animatorHandler->MirrorGetInVehicle() ? vehicleComponents->rightHandleTrigger
                                                 : vehicleComponents->handleTrigger;
}

void BicycleDriver::OnFrame(float deltaTime) {
    if (running && vehicleComponents) animatorHandler->SetSItOnBicycleBlend(vehicleComponents->sittingBlend);
    RiderDriver::OnFrame(deltaTime);
}

// Starts the clip directly with a short cross-fade, on top of the parameter set just before.
void BicycleDriver::OnReachedHandle() { GetOnState().RunCrossFixed(0.2f); }

// Before take-off he keeps his place beside the bicycle, and only the bicycle is held.
void BicycleDriver::UpdateGetOn() { IsPastTakeOff() ? RiderDriver::UpdateGetOn() : HoldVehicle(); }

void BicycleDriver::SetVehicled(bool vehicled, Ref<VehicleComponents> vehicle, bool fixRotation, bool) {
    if (vehicled && vehicle->streetVehicleModesHelper->Mode() == StreetVehicleMode::Free) {
        vehicle->streetVehicleModesHelper->SetEmptyStanding();
        // The nearer side wins: 1.4 m to the left handle and 0.9 m to the right one mirrors the
        // clip, while equal distances do not.
        animatorHandler->SetMirrorGetInVehicle(Distance(Position(), vehicle->handleTrigger->Position()) >
                                               Distance(Position(), vehicle->rightHandleTrigger->Position()));
    }
    if (vehicled) animatorHandler->SetSItOnBicycleBlend(vehicle->sittingBlend);
    RiderDriver::SetVehicled(vehicled, vehicle, fixRotation, false);
}

void BicycleDriver::KickedOut(const Ref<VehicleComponents>& vehicle) {
    constexpr float Impulse = 50, StandUpDelay = 3; // newton seconds, seconds
    if (!vehicle) return;
    const auto& thief = vehicle->doorReservator->Reservator();
    // Away from the thief: with the thief at the origin and the rider at (2, 0, 0) the impulse is
    // (50, 0, 0). Without a thief he falls to the bicycle's right.
    const Vector3 direction = thief ? (Position() - thief->Position()).Unit() : vehicle->Sceneling()->Right();
    humanOwner->RagdollHelper()->ApplyForce(direction * Impulse, StandUpDelay);
}

void BicycleDriver::OnInverseKinematics(int) {
    constexpr Vector3 Sole{0, 0.05f, 0};
    if (!running || !vehicleComponents || !SittingIn()) return;
    HoldHandlebar();
    animator->SetLimbPosition(Limb::RightFoot, vehicleComponents->rightPedal->Position() + Sole);
    // In reverse the weight is 0, which leaves the left foot to the clip.
    animator->SetLimbPosition(Limb::LeftFoot, vehicleComponents->leftPedal->Position() + Sole,
                              animatorHandler->BicycleReverseState().Running() ? 0 : 1);
}

// --- Motorbike

bool BikeDriver::SittingIn() const { return animatorHandler->BikeDrivingMachine().Running(); }

bool BikeDriver::IsThrowingOut() const {
    // A motorbike rider can be in either of two throw-out states, and both must stop the normal
    // sequence.
    return RiderDriver::IsThrowingOut() || animatorHandler->ThrowOutDriverState().Running();
}

RiderDriver::Object BikeDriver::EntryHandle() const {
    const auto& handle = vehicleHandleSensor->GetTargetHandle();
    // The sensor may be pointing at a handle of another vehicle, so its choice counts only when it
    // belongs to this motorbike.
    return handle && handle->IsChildOf(vehicleComponents->Sceneling()) ? handle : vehicleComponents->handleTrigger;
}

void BikeDriver::OnFrame(float deltaTime) {
    // Repeated from the base because vehicleComponents is read before the base gets to check it.
    if (!running || !vehicleComponents) return;
    CheckBeingKickedOut();
    animatorHandler->SetSItOnBicycleBlend(vehicleComponents->sittingBlend);
    RiderDriver::OnFrame(deltaTime);
}

void BikeDriver::HoldVehicle() { vehicleComponents->vehicleModesHandler->SetMode(VehicleMode::Empty); }

void BikeDriver::UpdateThrowOut() {
    // Unless he came only for the driver, he waits here until the throw-out clip is over.
    if (!onlyThrowOutDriver) return;
    Stop();
    SetUseVehicleParameter(false);
}

void BikeDriver::UpdateGetOn() {
    if (IsPastTakeOff()) Approach(vehicleComponents->sitPoint);
}

void BikeDriver::UpdateRide() {
    Approach(vehicleComponents->sitPoint);
    ReleaseDoors();
    VehicleModesHandler& modes = *vehicleComponents->vehicleModesHandler;
    // Approach and ReleaseDoors run in every frame of the ride. The rest is the handover, which
    // takes place only from the empty mode and leaves it.
    if (modes.Mode() != VehicleMode::Empty) return;
    vehicleComponents->driver = Sceneling();
    // On its head it would stay there: its controller keeps the roll.
    if (const auto bike = vehicleComponents->Sceneling(); vehicleComponents->IsUpsideDown())
        bike->SetEulerAngles({0, bike->EulerAngles().y, 0});
    modes.SetMode(isPlayer ? VehicleMode::Player : VehicleMode::AI);
    // The same hook that serves riders seated directly, so BikeAnimator learns its vehicle either
    // way.
    RunDirectlySitting_Internal(vehicleComponents);
    AnnounceEnter();
}

void BikeDriver::RunDirectlySitting_Internal(const Ref<VehicleComponents>& vehicle) {
    if (const auto bikeAnimator = FindComponent<BikeAnimator>()) bikeAnimator->SetVehicle(vehicle);
}

void BikeDriver::SetVehicled(bool vehicled, Ref<VehicleComponents> vehicle, bool fixRotation, bool) {
    if (vehicled) animatorHandler->SetSItOnBicycleBlend(vehicle->sittingBlend);
    RiderDriver::SetVehicled(vehicled, vehicle, fixRotation, false);
}

// More than a query. If the usual handle is blocked, it switches to the mirrored side and clears
// the parameter itself, so the get-off begins there although the answer is false.
bool BikeDriver::CanStop() const {
    if (!vehicleComponents || !CheckHandleCollision(vehicleComponents->handleTrigger)) return true;
    animatorHandler->SetMirrorGetInVehicle(true);
    vehicleHandleSensor->SetTargetHandle(vehicleComponents->rightHandleTrigger);
    animatorHandler->SetUseBike(false);
    return false;
}

void BikeDriver::Stop() {
    if (!running) return;
    // Chosen before the base Stop, so the side is settled when the get-off begins.
    animatorHandler->SetMirrorGetInVehicle(vehicleComponents && ExitHandle() == vehicleComponents->rightHandleTrigger);
    RiderDriver::Stop();
    // Drops the lean and pitch of the ride and keeps the heading: (12, 90, 20) becomes (0, 90, 0).
    Sceneling()->SetEulerAngles({0, Sceneling()->EulerAngles().y, 0});
}

void BikeDriver::LoadThrowOutAnimations() {
    const auto state = [&](const std::string& name) {
        return ThrowOutAnimation{{engine::Name("Base Layer.BikeMachine." + name), animator, 0}};
    };
    // Attacks and defences stand in the same order, handlebar first and knee second; keep the two
    // lists in step.
    animatorHandler->throwOutAnimations = {state("attackhandlebar"), state("attackkickknee")};
    animatorHandler->throwOutVictimAnimations = {state("attackhandlebdefense"), state("attackkickkneedefense")};
}

// --- Boards

bool SkateboardDriver::SittingIn() const {
    static const engine::Name Riding("ActiveSkateboard");
    // Goes by tag, so every riding state that carries it counts, not just the grounded one bound
    // above.
    return animator->CurrentState().tag == Riding;
}

void SkateboardDriver::OnSpawned() {
    RiderDriver::OnSpawned();
    if (!isPlayer) animatorHandler->SkaterDirection().ForceValue(1);
}

void SkateboardDriver::OnReachedHandle() {
    vehicleComponents->skateboardAnimatorHandler->SetEnabled(true);
    // The push-off follows half a second later, from UpdateGetOn.
    startSkateboardTimer.Run(0.5f);
}

void SkateboardDriver::UpdateGetOn() {
    RiderDriver::UpdateGetOn();
    if (!startSkateboardTimer.Done()) return;
    // Stopped first, so the two triggers fire once. Rider and board get theirs in the same frame
    // and stay in step.
    startSkateboardTimer.Stop();
    animatorHandler->TriggerStartSkateboard();
    vehicleComponents->skateboardAnimatorHandler->TriggerStart();
}

void SkateboardDriver::OnRootMotion() {
    // Lifts the seat by the clip's own height offset; Approach in UpdateRide then takes the rider
    // along.
    if (running && vehicleComponents && SittingIn())
        vehicleComponents->sitPoint->SetLocalPosition({0, animatorHandler->SkaterYOffset(), 0});
}

void GyroboardDriver::OnInverseKinematics(int) {
    // A board without a handlebar has no leftHandle, and the hands are left to the clip.
    if (running && vehicleComponents && SittingIn() && vehicleComponents->leftHandle) HoldHandlebar();
}

// --- Unicycle

/// The rider's animator parameter.
enum class PlayerUnicycleState : int32_t { MountOffState, IdleState, ForwardState, MountOn, ThrowOutDriver };

bool UnicycleDriver::SittingIn() const {
    // May be asked while there is no animator handler yet, and then answers no.
    return animatorHandler &&
           (animatorHandler->UniCycleIdleState().Running() || animatorHandler->UniCycleForward().Running());
}

void UnicycleDriver::SetUnicycleVehicleAnimation(UnicycleState state) const {
    if (const auto handler = vehicleComponents->FindComponent<UnicycleAnimatorHandler>())
        handler->SetUnicycleState(state);
}

void UnicycleDriver::OnFrame(float deltaTime) {
    // Stop clears the parameter, so SetMoving falls silent and cannot overwrite the mount-off
    // state that Stop has set.
    if (running && vehicleComponents && GetUseVehicleParameter()) SetMoving();
    RiderDriver::OnFrame(deltaTime);
}

void UnicycleDriver::SetMoving() {
    constexpr float RestingSpeed = 0.1f; // metres per second; a body on a spring is never exactly still
    const auto& agent = vehicleComponents->NavmeshAgent;
    // The player's unicycle is moved by physics, an AI's by its navigation agent; without an agent
    // it counts as resting.
    const Vector3 velocity = isPlayer ? vehicleComponents->Rigidbody()->Velocity()
                             : agent  ? agent->DesiredVelocity()
                                      : Vector3();
    // Height is ignored: a velocity of (0.03, 2, 0.04) has a flat length of 0.05 and counts as
    // resting.
    const bool isMoving = velocity.Flat().Length() > RestingSpeed;
    // The animator receives the position in the enum, 1 for idle and 2 for forward, so its order
    // must not change.
    animatorHandler->SetUnicycleState(
        int(isMoving ? PlayerUnicycleState::ForwardState : PlayerUnicycleState::IdleState));
    // The rider has one moving state for both directions, but the unicycle tells them apart.
    // Moving exactly sideways gives 0 and counts as backward.
    SetUnicycleVehicleAnimation(!isMoving                                   ? UnicycleState::IdleState
                                : Dot(velocity, Sceneling()->Forward()) > 0 ? UnicycleState::Forward
                                                                            : UnicycleState::Backward);
}

void UnicycleDriver::OnReachedHandle() { SetUnicycleVehicleAnimation(UnicycleState::IdleState); }

void UnicycleDriver::UpdateGetOn() {
    RiderDriver::UpdateGetOn();
    // Repeated in each frame of the get-on; UpdateRide gives the reservation up at the handover.
    vehicleComponents->doorReservator->Reserve(Sceneling());
}

void UnicycleDriver::Stop() {
    if (!running) return;
    RiderDriver::Stop();
    if (GetUseVehicleParameter()) return; // refused
    if (SittingIn() && !onlyThrowOutDriver) animatorHandler->SetUnicycleState(int(PlayerUnicycleState::MountOffState));
    SetUnicycleVehicleAnimation(UnicycleState::EmptyIdleState);
    // Sent at once and not only in the get-off step; the flag in AnnounceLeave prevents a second
    // message.
    AnnounceLeave();
}

void UnicycleDriver::SetVehicled(bool vehicled, Ref<VehicleComponents> vehicle, bool fixRotation, bool) {
    // When he throws out another driver, the parameter goes up now instead of at the handle.
    if (vehicled && animatorHandler->ThrowOutDriver()) SetUseVehicleParameter(true);
    RiderDriver::SetVehicled(vehicled, vehicle, fixRotation, false);
}

void UnicycleDriver::OnInverseKinematics(int) {
    if (!vehicleComponents || !SittingIn()) return;
    animator->SetLimbPosition(Limb::LeftFoot, vehicleComponents->leftPedal->Position());
    animator->SetLimbPosition(Limb::RightFoot, vehicleComponents->rightPedal->Position());
}

}
