/*
 * Turns a fall into a glide for as long as the animator's glide flag is set; that flag, not a
 * field here, holds the state of the mode. Run sets it once the fall is fast enough, Control then
 * steers the body in each physics step, and Stop clears it on landing, on despawning or when the
 * fall has stayed slow for a while. A wingsuit's settings take over the steering entirely; with
 * others the velocity is damped and one force is added per step.
 */
#include "world/player/GlideController.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/WingsuitGlobalSettings.h"
#include "foundation/settings/SettingsManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/camera/CameraManager.h"

ENGINE_DESCRIBE(App::GlideController) {}

namespace App {

using engine::Ref;
using engine::Vector3;

constexpr float SidewaysLeft = 0.8f, ForwardLeft = 0.94f; ///< of the speed, after 1/25 s
constexpr float HardlyFalling = -1;                       ///< metres a second

// --- The flight

void GlideBehaviour::Control(Vector3& move, const Ref<engine::Body>& rigidbody, PlayerAnimatorHandler& animatorHandler,
                             GlideController& controller) {
    if (const auto wingsuit = glideSettings.As<WingsuitData>())
        return wingsuit->Control(move, rigidbody, animatorHandler);
    // A fall of at least 1 m/s cancels the countdown. Slower falling, or rising, has to last 0.4 s
    // without a break before the glide ends, so a short updraft does not end it.
    if (rigidbody->Velocity().y <= HardlyFalling)
        stopTimer.Stop();
    else if (!stopTimer.Running())
        stopTimer.Run(0.4f);
    if (stopTimer.Done()) return controller.Stop();

    const engine::Quaternion rotation = rigidbody->Rotation();
    const Vector3 wish = rotation.Inverse() * move;
    const float effort = std::max(wish.z, 0.0f);
    animatorHandler.GlideX().BlendTo(wish.x);
    animatorHandler.GlideY().BlendTo(effort);
    if (rigidbody->IsKinematic()) return;

    Vector3 velocity = rotation.Inverse() * rigidbody->Velocity();
    // The damping factors hold for 1/25 s, so they are raised to the number of such spans in this
    // step. With a step of 0.02 s that is 0.5, and sideways speed keeps 0.8^0.5, about 0.89, of
    // itself.
    const float beats = 25 * engine::Time::PhysicsDelta();
    velocity.x *= std::pow(SidewaysLeft, beats);
    // Full effort loses no forward speed, no effort keeps 0.94 per span, and pulling back brakes
    // as strongly as sideways.
    velocity.z *= std::pow(wish.z < 0 ? SidewaysLeft : engine::Lerp(ForwardLeft, 1, effort), beats);
    rigidbody->SetVelocity(rotation * velocity);

    // Slow flight accelerates more; a fast fall gives more lift.
    const GlideSettings& settings = *glideSettings;
    const float up =
        engine::Lerp(1, settings.MaxUpForceCoeff(), std::max(-velocity.y, 0.0f) / settings.TresholdDownSpeed());
    const float ahead =
        engine::Lerp(settings.MaxForwardForceCoeff(), 1, std::max(velocity.z, 0.0f) / settings.TresholdForwardSpeed());
    // Seven parts ahead to three parts up: with `ahead` 1 and `up` 2 this gives 0.7 forward and
    // 0.6 up. Without forward input `effort` is 0, and so is the whole force.
    const Vector3 direction = engine::Lerp(rotation * Vector3::Forward * ahead, rotation * Vector3::Up * up, 0.3f);
    rigidbody->AddForce(direction * (effort * settings.MaxGlideMoveForce()));
}

// --- The mode

void GlideController::OnInitialize(const Ref<Agent>& agent) {
    m_Rigidbody = agent->Rigidbody();
    animatorHandler = agent->GetAgentComponent<PlayerAnimatorHandler>();
    wingsAnimatorHandler = agent->GetAgentComponent<WingsAnimationHandler>();
    glideBehaviour.glideSettings = SettingsManager::GlideSettings();
}

// OnDespawned reaches this through Stop, so the handler is only touched once OnInitialize has set
// it.
bool GlideController::Running() const { return isInitialized && animatorHandler->Glide(); }
bool GlideController::Crashable() const {
    return animatorHandler->GlideState().Running() || animatorHandler->RollFromGlideState().Running();
}

bool GlideController::HasWingsuit() const { return glideBehaviour.glideSettings.Is<WingsuitData>(); }

bool GlideController::Runnable() const {
    // Falling speeds are negative: a StartGlideSpeed of -5 would ask for a fall faster than 5 m/s.
    return m_Rigidbody->Velocity().y < glideBehaviour.glideSettings->StartGlideSpeed() && !owner->IsGrounded();
}

void GlideController::Run() {
    if (Running() || !Runnable()) return;
    animatorHandler->SetGlide(true);
    animatorHandler->GlideY().ForceValue(1);
    glideBehaviour.stopTimer.Stop();
    if (HasWingsuit())
        gameplayDirector->CameraManager()->SetWingsuitCamera(
            true, owner->Animator()->Bone(engine::HumanBone::Hips)->Child(0));
}

void GlideController::Control(Vector3& move) {
    if (!Running()) return;
    if (owner->IsGrounded()) return Stop();
    glideBehaviour.Control(move, m_Rigidbody, *animatorHandler, *this);
    // The behaviour only sets the targets of both blends; they move towards them here.
    for (AutoBlend* blend : {&animatorHandler->GlideY(), &animatorHandler->GlideX()})
        blend->Update(engine::Time::PhysicsDelta());
    if (wingsAnimatorHandler) wingsAnimatorHandler->SetGlideY(animatorHandler->GlideY().TargetValue());
}

void GlideController::Stop() {
    if (!Running()) return;
    animatorHandler->SetGlide(false);
    glideBehaviour.stopTimer.Stop();
}

}
