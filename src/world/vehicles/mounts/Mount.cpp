/*
 * Turns the rider's stick into a gallop. PlayerMountController keeps the driver while the player
 * rides and calls Move with target values; OnFrame eases the current values towards them and hands
 * them to the animator and the driver. The clips that this blend plays then yield the motion that
 * OnRootMotion writes to the body as velocity, so input reaches physics by way of the animation.
 * Paralysis and death interrupt that path with a limp ragdoll, and Repair leads back to it.
 */
#include "world/vehicles/mounts/Mount.h"
#include "engine/animation/AnimalRagdoll.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/ShotController.h"
#include "world/player/PlayerController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/MountDriver.h"

namespace App {

using engine::Payload, engine::Ref, engine::Vector3;

void MountAnimatorHandler::OnObjectCreated() { Animator = GetComponentInChildrenSafe<engine::Animator>(this); }

void MountAnimatorHandler::SetMovement(float vertical, float horizontal) {
    static const engine::Name verticalAnimParameter("Vertical"), horizontalAnimParameter("Horizontal");
    Animator->SetFloat(verticalAnimParameter, vertical);
    Animator->SetFloat(horizontalAnimParameter, horizontal);
}

void MountAnimatorHandler::SetState(MountAnimatorState state) {
    static const engine::Name stateAnimParameter("State");
    // The number of the enum value goes straight into the animator, 0 for Locomotion and 1 for
    // Death, so reordering the enum would change which state is asked for.
    Animator->SetInteger(stateAnimParameter, int(state));
}

// --- The horse

void MountController::OnObjectCreated() {
    animatorHandler = GetComponentSafe<MountAnimatorHandler>(this);
    vehicleComponents = GetComponentSafe<VehicleComponents>(this);
    health = GetComponentSafe<Health>(this);
    _rigidbody = GetComponentSafe<engine::Body>(this);
    animator = GetComponentSafe<engine::Animator>(this);
    // Read here while the constraints are still untouched: Paralyze clears them, and Repair puts
    // this copy back.
    m_Constraints = _rigidbody->Frozen();
    health->OnDie().Add(this, &MountController::OnDie);
}

void MountController::Move(float x, float y) {
    // Forward input alone is scaled. With a multiplier of 2, a y of 0.5 becomes 1, while -0.5
    // stays -0.5.
    verticalTo = y > 0 ? y * verticalMultiplier : y;
    horizontalTo = x;
}

void MountController::OnFrame(float deltaTime) {
    // The early return leaves the blend and the handles as they were while the horse lies limp.
    if (paralyzeTimer.InProgress()) return HandleRagdoll(true);
    if (paralyzeTimer.Done()) {
        // Stopped before the kill, so that the next frame does not find the timer done and kill
        // again.
        paralyzeTimer.Stop();
        health->Kill({}, DamageTypes::None, 0);
    }
    if (health->Dead()) return;
    // The rate depends on the direction of change, not on the sign of the pace. With the defaults,
    // 0 to 1 takes a second at rate 1; 1 to 0, and also 0 to -1, takes half a second at rate 2.
    const float rate = verticalTo > verticalCurrent ? acceleration : decceleration;
    verticalCurrent = engine::MoveTowards(verticalCurrent, verticalTo, rate * deltaTime);
    horizontalCurrent = engine::MoveTowards(horizontalCurrent, horizontalTo, rotationSpeed * deltaTime);
    animatorHandler->SetMovement(verticalCurrent, horizontalCurrent);
    animatorHandler->SetState(MountAnimatorState::Locomotion);
    if (driver) {
        driver->SetVertical(verticalCurrent);
        driver->SetHorizontal(horizontalCurrent);
    }
    PlaceHandles();
}

void MountController::PlaceHandles() const {
    // How far the current pace is towards a full gallop: with a multiplier of 2, a value of 1
    // gives 0.5 and puts the handles midway between the two ridden positions.
    const float pace = engine::InverseLerp(0, verticalMultiplier, verticalCurrent);
    handles->SetPosition(driver && driver->KeepHandles()
                             ? Lerp(handlesPositionInStay->Position(), handlesPositionInSprint->Position(), pace)
                             : handlesPositionDismounted->Position());
}

void MountController::OnRootMotion() {
    const float deltaTime = engine::Time::Delta();
    // Both velocities below divide by this time.
    if (deltaTime <= 0) return;
    // Distance per frame becomes speed: 0.1 m in 0.02 s is 5 m/s at a multiplier of 1. The clip's
    // vertical part is dropped and the body's own is kept in the next line, so that gravity still
    // makes the horse fall.
    const Vector3 stride = animator->DeltaPosition().Flat() * (moveSpeedMultiplier / deltaTime);
    _rigidbody->SetVelocity(stride + Vector3::Up * _rigidbody->Velocity().y);
    // As an angular velocity: the small turn of a short frame is not lost, and the body's interpolation stays smooth.
    const float turn = engine::DeltaAngle(0, animator->DeltaRotation().EulerAngles().y);
    // DeltaAngle has turned a yaw of 359 degrees into -1, so a slight left turn does not become a
    // spin to the right. One degree in 0.02 s gives about 0.87 radians per second.
    _rigidbody->SetAngularVelocity(Vector3::Up * (turn * engine::ToRadians / deltaTime));
}

// Just frees the body and starts the clock; OnFrame does the rest. The freed body can be toppled
// by a push that follows, which is why ThrowAwayAttack paralyzes before it applies its force.
void MountController::Paralyze(float seconds) {
    _rigidbody->SetFrozen(engine::Freeze::Nothing);
    _rigidbody->ResetInertia();
    paralyzeTimer.Run(seconds);
}

void MountController::OnDie(const Ref<Health>&, const Ref<engine::Sceneling>&, DamageTypes, float) {
    animatorHandler->SetState(MountAnimatorState::Death);
    HandleTriggers(false);
    DismountDriver();
    HandleRagdoll(true);
}

void MountController::Repair() {
    // A horse on its feet is left as it is.
    if (!animalRagdoll->IsLimp()) return;
    // Cancels a death that is still pending. A timer left running would make OnFrame turn the
    // horse limp again.
    paralyzeTimer.Stop();
    HandleRagdoll(false);
    HandleTriggers(true);
    _rigidbody->SetFrozen(m_Constraints);
    // Without this the horse would rise at the pace it had when it fell.
    verticalCurrent = horizontalCurrent = verticalTo = horizontalTo = 0;
}

void MountController::HandleRagdoll(bool isEnabled) { animalRagdoll->SetLimp(isEnabled); }

void MountController::HandleTriggers(bool isEnabled) {
    for (const auto& trigger : {vehicleComponents->handleTrigger, vehicleComponents->rightHandleTrigger})
        if (trigger) trigger->SetActive(isEnabled);
}

void MountController::DismountDriver() {
    const auto rider = vehicleComponents->GetCurrentDriver();
    if (!rider) return;
    rider->HandleKickOutOffVehicle(false, false);
    // Set after the kick-out, which has to release him from the saddle first. He flies off to his
    // own right at 5 metres per second.
    rider->FindComponent<RagdollHelper>()->SetRagdollVelocity(rider->Sceneling()->Right() * 5);
}

// --- The player's input

/// Steers by the stick, and towards the camera while the rider aims or shoots.
class PlayerMountController final : public UpdatableVehicleComponent {
    ENGINE_TYPE(PlayerMountController)
private:
    void OnInitialize() override {
        controller = FindComponent<MountController>();
        ServiceLocator::SubscribeMessage(MessageID::Vehicle::Enter, this, &PlayerMountController::OnVehicleEnter);
        ServiceLocator::SubscribeMessage(MessageID::Vehicle::Leave, this, &PlayerMountController::OnVehicleLeave);
    }

    void OnDeinitialize() override {
        ServiceLocator::UnsubscribeMessage(MessageID::Vehicle::Enter, this, &PlayerMountController::OnVehicleEnter);
        ServiceLocator::UnsubscribeMessage(MessageID::Vehicle::Leave, this, &PlayerMountController::OnVehicleLeave);
    }

    void OnVehicleEnter(const Payload& sender, const Payload&) {
        const auto rider = sender.As<MountDriver>();
        // The cast and the comparison pick out a rider of this very mount; other senders leave the
        // driver unchanged.
        if (rider && rider->Vehicle() == vehicle) controller->driver = rider;
    }

    void OnVehicleLeave(const Payload&, const Payload&) {
        // The exchange empties the driver and tells whether there was one, so the weapon is
        // released just when a ride really ends. The payloads are unused, which lets OnUpdate call
        // this with empty ones.
        if (std::exchange(controller->driver, {})) BlockWeaponRotation(false);
        controller->Move(0, 0);
    }

    void BlockWeaponRotation(bool isBlocked) const {
        if (const auto player = gameplayDirector->Player())
            player->ShotController()->IsWeaponRotationBlocked = isBlocked;
    }

    void OnUpdate(float deltaTime) override {
        if (!controller->driver) return;
        if (controller->driver->Vehicle() != vehicle) return OnVehicleLeave({}, {}); // he died in the saddle
        const auto input = ServiceLocator::GetInput();
        const engine::Vector2 stick = input->Joystick.GetAxes();
        const bool isAiming = gameplayDirector->Player()->PlayerController()->IsAimingShooting();
        // Released anew in each ridden frame; FollowCamera blocks it again if needed. Thus no
        // block outlives the aiming that caused it.
        BlockWeaponRotation(false);
        if (isAiming || input->Attack.GetButton()) return FollowCamera(stick, isAiming, deltaTime);
        const float pace = stick.Length();
        // Stick fully back: pace 1, result -1. Half back: pace 0.5, result 0. Fully sideways: pace
        // 1, result 1, so the horse runs on while it turns.
        controller->Move(stick.x, engine::Lerp(pace, -pace, -stick.y)); // pulling back slows it, then reverses it
    }

    void FollowCamera(engine::Vector2 stick, bool isAiming, float deltaTime) const {
        constexpr float Cos30 = 0.866f, Cos45 = 0.707f;
        constexpr float SwingSpeed = 360; // degrees per second
        // Level: a camera that looks steeply down would never count as aligned, and the horse would not stop turning.
        const Vector3 view = gameplayDirector->Camera()->Sceneling()->Forward().Flat().Unit();
        // The cosine of the angle between view and horse: 1 when they agree, 0.866 at 30 degrees,
        // 0.707 at 45.
        const float alignment = Dot(view, Sceneling()->Forward());
        const float side = Dot(view, Sceneling()->Right()) < 0 ? -1 : 1;
        // Shooting without aiming swings the horse itself round, past the animation: from 135
        // degrees off to 45 takes a quarter of a second. While he aims, the turn is left to the
        // steering below.
        if (!isAiming && alignment < Cos45) Sceneling()->Rotate({0, side * SwingSpeed * deltaTime, 0});
        BlockWeaponRotation(alignment < Cos30);
        // Beyond 30 degrees the horse steers fully towards the view by the shorter side; within
        // them the stick steers again.
        controller->Move(alignment < Cos30 ? side : stick.x, stick.y);
    }

    Ref<MountController> controller;
};

}

ENGINE_DESCRIBE(App::MountAnimatorHandler) {}
ENGINE_DESCRIBE(App::MountController) {
    ENGINE_FIELD(acceleration);
    ENGINE_FIELD(decceleration);
    ENGINE_FIELD(rotationSpeed);
    ENGINE_FIELD(handles);
    ENGINE_FIELD(handlesPositionInStay);
    ENGINE_FIELD(handlesPositionInSprint);
    ENGINE_FIELD(handlesPositionDismounted);
    ENGINE_FIELD(animalRagdoll);
    ENGINE_FIELD(moveSpeedMultiplier);
    ENGINE_FIELD(verticalMultiplier);
}
ENGINE_DESCRIBE(App::PlayerMountController) {}
