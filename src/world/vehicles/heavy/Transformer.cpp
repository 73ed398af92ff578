/*
 * Walks a transformer and animates it. `PlayerTransformerController` passes the joystick to
 * `TransformerController::Move` in every frame while the manager is active. The physics step turns
 * that input into a heading, a velocity, an animation speed and footsteps, while the frame handles
 * the attack pose. `TransformerManager` switches the controller on and off and finds the driver
 * and the weapons.
 */
#include "world/vehicles/heavy/Transformer.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/drivers/CabinDrivers.h"
#include "world/vehicles/transforming/AnimatorHandlers.h"

namespace App {

using engine::Ref, engine::Vector3;

void TransformerManager::SetControllerActive(bool isActive) {
    FindComponent<TransformerController>()->SetIsActive(isActive);
}

Ref<CabinDriver> TransformerManager::DriverOf(const Object& owner) const {
    return owner->FindComponent<TransformerDriver>();
}

// If several mappings share the button, the last one wins; without a match the result is null.
Ref<WeaponController> TransformerManager::WeaponOf(std::string_view buttonName) const {
    Ref<WeaponController> last;
    for (const auto& mapping : m_WeaponButtonMappingInfos)
        if (mapping.ButtonName() == buttonName) last = mapping.WeaponController();
    return last;
}

void TransformerController::OnObjectCreated() {
    health = FindComponent<Health>();
    Rigidbody = FindComponent<engine::Body>();
    AnimatorHandler = FindComponent<TransformerAnimatorHandler>();
    TransformerManager = FindComponent<App::TransformerManager>();
    Sounds = FindInChildren<TransformerSounds>();
}

void TransformerController::Move(float x, float y) {
    if (!health->Dead()) m_Input.Set(x, y);
}

void TransformerController::SetIsActive(bool active) {
    isActive = active;
    if (active) {
        m_CameraTransform = ServiceLocator::GetCamera()->Sceneling();
        AnimatorHandler->Initialize(); // a form that was hidden has a fresh animator
        AnimatorHandler->SetUseTransformer(true);
    } else {
        AnimatorHandler->Deactive();
        // Stops the walk but keeps the vertical speed, so a transformer that is left in mid-air
        // goes on falling.
        Rigidbody->SetVelocity(Vector3::Up * Rigidbody->Velocity().y);
        // Otherwise the old stick position would still be there at the next activation.
        m_Input = {};
    }
}

void TransformerController::OnFrame(float deltaTime) {
    if (!isActive) return;
    TransformerAnimatorHandler& handler = *AnimatorHandler;
    const bool isAttacking = TransformerManager->FindPressedFireButton();
    handler.SetAttack(isAttacking);
    // `WalkTreeBlend` stands for all four blends: a handler that has it must have the other three
    // too, as the loop uses them unchecked.
    if (!handler.WalkTreeBlend) return;
    for (auto* blend : {&handler.WalkTreeBlend, &handler.StrafeX, &handler.StrafeY, &handler.IdleSubBlend})
        (*blend)->Update(deltaTime);
    // The goal is 1 while attacking and 0 otherwise, and is set only when it changes.
    if (handler.WalkTreeBlend->TargetValue() != float(isAttacking)) handler.WalkTreeBlend->BlendTo(isAttacking);
    handler.IdleSubBlend->BlendTo(0);
}

void TransformerController::OnPhysicsStep(float step) {
    // `Update` comes first in the condition so that the paralysis is updated in every step, also
    // while the controller is off. Until it ends the velocity is left alone, so the body keeps
    // whatever motion a push gave it.
    if (m_Paralysis.Update() || !isActive) return;
    const Vector3 direction = ViewRelativeDirection(*m_CameraTransform, m_Input.Value());
    TurnBodyTowards(*Rigidbody, direction, RotationSpeed * step);
    const float magnitude = m_Input.Value().Length();
    const float speed = magnitude * MaxForwardSpeed;
    const bool isRunning = magnitude > RunThreshold;
    // Replaces the horizontal velocity in each step, so other sideways pushes do not add up. The
    // vertical part is carried over; without it a fall would start anew each time. A stick at half
    // gives half of `MaxForwardSpeed`.
    Rigidbody->SetVelocity(direction.Unit() * speed + Vector3::Up * Rigidbody->Velocity().y);
    Rigidbody->AddForce(engine::Physics::Gravity() * GravityMultiplicator, engine::Push::Acceleration);

    // The animation has three fixed speeds: standing, walking up to `RunThreshold` and running
    // above it. The body's speed, in contrast, follows the stick smoothly.
    AnimatorHandler->SetForward(speed == 0 ? 0 : isRunning ? AnimSpeedRun : AnimSpeedWalk);
    const float interval = isRunning ? RunSoundInteval : WalkSoundInterval;
    if (const auto clip = m_Steps.Advance(step, speed != 0, interval, Sounds->FootStepClips))
        Sounds->FootSteps->PlayOneShot(clip);
    if (AnimatorHandler->StrafeX) {
        const engine::Vector2 stick = ServiceLocator::GetInput()->Joystick.GetAxes();
        AnimatorHandler->StrafeX->BlendTo(stick.x);
        AnimatorHandler->StrafeY->BlendTo(stick.y);
    }
    // Comes last, so that this step has still used the input at its former age.
    m_Input.Age(step);
}

// Feeds the player's stick to the controller beside it. It goes through `Move`, which ignores
// input once the transformer is dead.
class PlayerTransformerController final : public engine::Component {
    ENGINE_TYPE(PlayerTransformerController)
private:
    void OnObjectCreated() override { controller = FindComponent<TransformerController>(); }

    void OnFrame(float) override {
        if (!controller->TransformerManager->IsActive()) return;
        const engine::Vector2 stick = ServiceLocator::GetInput()->Joystick.GetAxes();
        controller->Move(stick.x, stick.y);
    }

    Ref<TransformerController> controller;
};

}

ENGINE_DESCRIBE(App::TransformerManager) {}
ENGINE_DESCRIBE(App::TransformerController) {
    ENGINE_FIELD(RunThreshold);
    ENGINE_FIELD(MaxForwardSpeed);
    ENGINE_FIELD(RotationSpeed);
    ENGINE_FIELD(WalkSoundInterval);
    ENGINE_FIELD(RunSoundInteval);
    ENGINE_FIELD(GravityMultiplicator);
    ENGINE_FIELD(AnimSpeedRun);
    ENGINE_FIELD(AnimSpeedWalk);
}
ENGINE_DESCRIBE(App::PlayerTransformerController) {}
