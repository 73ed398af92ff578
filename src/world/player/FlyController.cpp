/*
 * Flies the player in one of two styles, by a steady push or by wing beats, between Run and Stop.
 * Control runs each frame: it decides whether flight must end and stores the raw stick for
 * OnPhysicsStep, which spends energy and builds a force from FindPush and FindLift. With wings,
 * those two also begin and end the beats. A smoothed copy of the stick drives the animator and the
 * pitch that OnLateFrame adds to the hips.
 */
#include "world/player/FlyController.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RigidbodyExt.h"
#include "world/player/CharacterControl.h"
#include "world/player/CharacterRotator.h"
#include "world/player/GravitySuspension.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/RopeController.h"
#include "world/player/SwimController.h"
#include "world/vehicles/aircraft/WingsController.h"

ENGINE_DESCRIBE_ENUM(App::FlyStyle) { type.values = {{"Mechanic", 0}, {"Wings", 1}}; }
ENGINE_DESCRIBE(App::FlyController) {
    ENGINE_FIELD(flyStyle);
    ENGINE_FIELD(flyType);
    ENGINE_FIELD(upForce);
    ENGINE_FIELD(downForce);
    ENGINE_FIELD(horizontalForce);
    ENGINE_FIELD(drag);
    ENGINE_FIELD(movingTurnSpeed);
    ENGINE_FIELD(underwaterForceReduction);
    ENGINE_FIELD(particleSystems);
    ENGINE_FIELD(underwaterParticleSystems);
    ENGINE_FIELD(flyAudioSource);
}

namespace App {

using engine::Ref;
using engine::Vector3;

// The gap keeps flight from flickering on and off: once drained below 0.05, he must recover beyond
// 0.3 before Run works again.
constexpr float StartsAbove = 0.3f, EndsBelow = 0.05f; ///< shares of all energy
constexpr float LiftOffSeconds = 0.4f;
constexpr float GlidePush = 0.4f;     ///< share of what a beat gives
constexpr float SidewaysAbove = 0.8f; ///< of the stick

void FlyController::OnInitialize(const Ref<Agent>& agent) {
    m_Player = agent.As<PlayerAgent>();
    m_Rigidbody = agent->Rigidbody();
    animatorHandler = m_Player->PlayerAnimatorHandler();
    wingsController = agent->GetAgentComponent<WingsController>();
    wingsAnimatorHandler = agent->GetAgentComponent<WingsAnimationHandler>();
    ServiceLocator::SubscribeMessage(MessageID::Player::SwimingStarted, this, &FlyController::OnMediumChanged);
    ServiceLocator::SubscribeMessage(MessageID::Player::SwimingStopped, this, &FlyController::OnMediumChanged);
}

void FlyController::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Player::SwimingStarted, this, &FlyController::OnMediumChanged);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::SwimingStopped, this, &FlyController::OnMediumChanged);
}

void FlyController::OnFirstFrame() {
    if (animatorHandler) animatorHandler->SetFlyType(flyType);
}

bool FlyController::IsSwimming() const { return m_Player->SwimController() && m_Player->SwimController()->Running(); }
bool FlyController::Runnable() const { return m_Player->EnergyManager()->GetCurrentEnergy() > StartsAbove; }

void FlyController::ShowTrail(bool isOn) {
    // Both sets stop first, because he may have entered or left the water since the last call, and
    // the other set would play on.
    for (const auto* trail : {&particleSystems, &underwaterParticleSystems})
        for (const auto& particles : *trail) particles->Stop(false);
    if (!isOn) return;
    for (const auto& particles : IsSwimming() ? underwaterParticleSystems : particleSystems) particles->Play(false);
}

void FlyController::OnMediumChanged(const engine::Payload&, const engine::Payload&) { ShowTrail(running); }

void FlyController::Run() {
    if (running || !isSpawned || !Runnable()) return;
    running = true;
    // A physics step may come before the next Control, and would otherwise push him by the stick
    // of the last flight.
    smoothInput = {};
    liftInput = horizontalInput = verticalInput = UpDownInput = 0;
    animatorHandler->SetFly(true);
    animatorHandler->CancelTriggerFrontFlip();
    GravitySuspension::Begin(*this, drag);
    ShowTrail(true);
    liftUpTimer.Run(LiftOffSeconds);
    if (flyAudioSource) {
        flyAudioSource->SetPitch(1);
        flyAudioSource->Play();
    }
    ServiceLocator::SendMessage(MessageID::Player::FlyingStarted, this);
}

void FlyController::Stop() {
    // This also keeps End from being called without its Begin, and the message from going out
    // twice.
    if (!running) return;
    running = false;
    animatorHandler->SetFly(false);
    GravitySuspension::End(*this);
    liftUpTimer.Stop();
    ShowTrail(false);
    if (flyAudioSource) flyAudioSource->Stop();
    if (flyStyle == FlyStyle::Wings) {
        if (wingsAnimatorHandler) wingsAnimatorHandler->SetFwdGlide(false);
        if (wingsController) wingsController->DeactivateAll();
    }
    ServiceLocator::SendMessage(MessageID::Player::FlyingStopped, this);
}

// --- Each frame

void FlyController::Control(bool flyPressed, bool isUpHeld, bool isDownHeld, float horizontalAxis, float verticalAxis) {
    if (!running) return;
    engine::RayHit ground;
    const auto& control = m_Player->CharacterControl();
    // Ground counts only after lift-off, since he may start from it, and a press ends the flight
    // only once the animator's fly state runs.
    if (m_Player->EnergyManager()->GetCurrentEnergy() < EndsBelow ||
        (flyPressed && animatorHandler->FlyState().Running()) ||
        (m_Player->RopeController() && m_Player->RopeController()->Running()) ||
        (!IsLiftingOff() && control->Grounded() && control->IsGroundedRaw(ground)))
        return Stop();

    liftInput = UpDownInput = isUpHeld ? 1 : isDownHeld ? -1 : 0;
    horizontalInput = horizontalAxis;
    verticalInput = verticalAxis;
    // The smoothed values move by 2 a second, so a full stick takes half a second to show; the
    // forces use the raw input.
    const float deltaTime = engine::Time::Delta(), most = 2 * deltaTime;
    smoothInput = {engine::MoveTowards(smoothInput.x, horizontalInput, most),
                   engine::MoveTowards(smoothInput.y, verticalInput, most)};
    animatorHandler->SetFlyX(smoothInput.x);
    animatorHandler->SetFlyZ(smoothInput.y);
    animatorHandler->SetFlyY(engine::MoveTowards(animatorHandler->FlyY(), UpDownInput, most));

    if (!flyAudioSource) return;
    // The pitch rises from 1 to 2 in half a second and falls back in two thirds of one.
    const bool isHard =
        liftInput != 0 || std::max(std::abs(horizontalInput), std::abs(verticalInput)) > 0.2f || IsLiftingOff();
    flyAudioSource->SetPitch(
        engine::MoveTowards(flyAudioSource->Pitch(), isHard ? 2 : 1, (isHard ? 2 : 1.5f) * deltaTime));
}

// --- Each physics step

void FlyController::ConsumeEnergy(float step) {
    const bool hasWings = flyStyle == FlyStyle::Wings;
    // Gliding on the front wings costs nothing, while hovering does.
    if (hasWings && (!wingsController || (wingsController->frontWingsAnimationSettings.Running() &&
                                          wingsController->frontWingsAnimationSettings.Glide())))
        return;
    m_Player->EnergyManager()->ConsumeFlyEnergy(step, m_Player->SwimController() &&
                                                          m_Player->SwimController()->IsUnderwater());
}

void FlyController::OnPhysicsStep(float step) {
    if (!running) return;
    ConsumeEnergy(step);
    // Up or down input cuts the lift-off short, so that a press of down isn't overruled by the
    // lift of 1 below.
    if (liftUpTimer.Done() || liftInput != 0) liftUpTimer.Stop();
    // Without input he doesn't turn after the camera either, as this branch returns before the
    // rotation.
    if (!IsLiftingOff() && liftInput == 0 && horizontalInput == 0 && verticalInput == 0) {
        if (flyStyle == FlyStyle::Mechanic || !wingsController) return;
        WingsAnimationSettings& idle = wingsController->idleWingsAnimationSettings; // hovers on the spot
        Beat(idle);
        // Pushes up while the beat can give force and down by the same amount for the rest of it,
        // which makes him bob.
        m_Rigidbody->AddForce(Vector3::Up * (idle.CanAddForce() ? idle.moveForce : -idle.moveForce));
        return;
    }

    const Ref<engine::Sceneling> camera = gameplayDirector->Camera()->Sceneling();
    const Vector3 ahead = camera->Forward(), aheadFlat = ahead.Flat().Unit();
    const float lift = IsLiftingOff() ? 1 : liftInput, medium = IsSwimming() ? underwaterForceReduction : 1;
    const Vector3 push = FindPush(ahead, aheadFlat, camera->Right().Flat().Unit(), lift != 0);
    // An empty answer skips the whole force, sideways push included, so it differs from a lift of
    // 0, which leaves the push alone.
    if (const auto force = FindLift(lift))
        m_Rigidbody->AddForce((push * horizontalForce + Vector3::Up * (lift * *force)) * medium);
    if (!m_Player->CharacterRotator()->FixingRotation)
        m_Rigidbody->MoveTo(
            m_Rigidbody->Position(),
            RotateTowards(m_Rigidbody->Rotation(), engine::Quaternion::Look(aheadFlat), movingTurnSpeed));
}

/// The clips fly level: his body follows the way up and down.
void FlyController::OnLateFrame(float deltaTime) {
    constexpr float TurnSpeed = 150, Steepest = 70; // degrees a second, degrees
    float wanted = 0;
    // Only forward flight tilts him. Otherwise the pitch runs back to 0, also after Stop: from 70
    // degrees in just under half a second.
    if (running && smoothInput.y > 0) {
        const Vector3 ahead = gameplayDirector->Camera()->Sceneling()->Forward();
        // Looking down gives positive degrees: a forward y of -0.5 becomes 30, and half a stick
        // makes 15 of it. The clamp keeps a rounding error from taking asin out of its range.
        const float down = -std::asin(engine::Clamp(ahead.y, -1, 1)) * engine::ToDegrees;
        wanted = engine::Clamp(down, -Steepest, Steepest) * smoothInput.y;
    }
    m_Pitch = engine::MoveTowards(m_Pitch, wanted, TurnSpeed * deltaTime);
    const auto& hips = m_Player ? m_Player->PelvisTransform() : nullptr;
    if (m_Pitch == 0 || !hips || m_Player->RagdollHelper()->Ragdolled()) return;
    // If the hips still hold what was written here last time, they haven't been posed since, and
    // tilting them again would add up: 20 degrees would become 40.
    if (hips->LocalRotation() != m_Hips) m_AnimatedHips = hips->LocalRotation(); // else the animator is at rest
    hips->SetLocalRotation(m_AnimatedHips);
    hips->SetRotation(engine::Quaternion::AngleAxis(m_Pitch, Sceneling()->Right()) * hips->Rotation());
    m_Hips = hips->LocalRotation();
}

Vector3 FlyController::FindPush(Vector3 ahead, Vector3 aheadFlat, Vector3 right, bool isRising) {
    if (flyStyle == FlyStyle::Wings)
        return wingsController ? FindWingPush(ahead, aheadFlat, right, isRising) : Vector3();
    // Backwards he flies level; along the camera's own direction, pulling back while looking down
    // would raise him.
    return (verticalInput < 0 ? aheadFlat : ahead) * verticalInput + right * horizontalInput;
}

void FlyController::Beat(WingsAnimationSettings& wings, bool endsOthers) {
    if (wings.Running()) return;
    if (wingsAnimatorHandler) wingsAnimatorHandler->SetFwdGlide(false);
    // With lift, up or down, the directional wings don't begin, so they can't end the up beat.
    if (!endsOthers) return;
    wingsController->DeactivateOther(wings);
    wings.Begin();
}

void FlyController::EndFrontBeat() {
    if (!wingsController->frontWingsAnimationSettings.Running()) return;
    if (wingsAnimatorHandler) wingsAnimatorHandler->SetFwdGlide(false);
    wingsController->frontWingsAnimationSettings.End();
}

// Chooses the wings that fit the stick and returns a push only while they glide or their beat can
// give force. isRising is also true on the way down, because the caller passes it for any lift
// other than 0.
Vector3 FlyController::FindWingPush(Vector3 ahead, Vector3 aheadFlat, Vector3 right, bool isRising) {
    WingsController& wings = *wingsController;
    WingsAnimationSettings& front = wings.frontWingsAnimationSettings;
    const auto beat = [&](WingsAnimationSettings& side, Vector3 push) {
        Beat(side, !isRising);
        return side.CanAddForce() ? push : Vector3();
    };
    const Vector3 level = aheadFlat * verticalInput + right * horizontalInput,
                  free = ahead * verticalInput + right * horizontalInput;
    if (verticalInput > 0) {
        // With the stick 0.9 to the left and 0.3 ahead the left wings beat; at 0.5 to the left the
        // front ones do.
        if (horizontalInput < -SidewaysAbove) return beat(wings.leftWingsAnimationSettings, free);
        if (horizontalInput > SidewaysAbove) return beat(wings.rightWingsAnimationSettings, free);
        Beat(front, !isRising);
        const bool isGliding = front.Glide();
        if (wingsAnimatorHandler) wingsAnimatorHandler->SetFwdGlide(isGliding && !isRising);
        // In a glide the forward part drops to 0.4 while sideways keeps its full share; with lift
        // there is no push at all.
        if (isGliding) return isRising ? Vector3() : ahead * (GlidePush * verticalInput) + right * horizontalInput;
        return front.CanAddForce() ? free : Vector3();
    }
    if (horizontalInput > 0) return beat(wings.rightWingsAnimationSettings, level);
    // The back wings serve only straight back; a backward diagonal goes to the side wings.
    if (verticalInput < 0 && horizontalInput == 0) return beat(wings.backWingsAnimationSettings, level);
    EndFrontBeat();
    return horizontalInput < 0 ? beat(wings.leftWingsAnimationSettings, level) : Vector3();
}

// Returns the force that the caller multiplies by lift, or nothing when no force at all may act in
// this step.
std::optional<float> FlyController::FindLift(float lift) {
    if (flyStyle == FlyStyle::Mechanic) return lift > 0 ? upForce : downForce;
    // Lift-off doesn't wait for a beat, so he rises from the first step.
    if (IsLiftingOff()) return upForce;
    if (!wingsController) return {};
    WingsAnimationSettings& up = wingsController->upWingsAnimationSettings;
    if (lift > 0) {
        EndFrontBeat();
        Beat(up);
        if (!up.CanAddForce()) return {};
        return up.moveForce;
    }
    if (lift < 0) {
        if (wingsAnimatorHandler) wingsAnimatorHandler->SetFwdGlide(false);
        // Going down ends the beats of all wings, whereas level flight ends only the up beat and
        // leaves the directional ones running.
        wingsController->DeactivateAll();
    } else if (up.Running()) {
        up.End();
    }
    return downForce;
}

}
