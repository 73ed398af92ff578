/*
 * Implements the two technologies a mech can carry, a jetpack and a roller. While one is active,
 * `MechController` passes its input to `OnMove` and `OnTurn` in place of walking, and both steer
 * through `SteerByCabin`, which also turns the legs. The jetpack applies forces and ends its own
 * flight on reaching the ground; the roller sets the velocity and steps through timed transitions.
 */
#include "world/vehicles/heavy/MechTechnology.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/powers/SmallPowers.h"
#include "world/vehicles/heavy/Mech.h"

ENGINE_DESCRIBE(App::MechTechnology) {}
ENGINE_DESCRIBE(App::MechJetpack) {
    ENGINE_FIELD(LaunchForce);
    ENGINE_FIELD(UpForce);
    ENGINE_FIELD(DownForce);
    ENGINE_FIELD(MoveForce);
    ENGINE_FIELD(launchSound);
    type.Order(engine::Hook::Frame, -10); // forgets the last frame's requests before the input makes new ones
}
ENGINE_DESCRIBE(App::MechRoller) {
    ENGINE_FIELD(m_ActivationDuration);
    ENGINE_FIELD(m_DeactivationDuration);
}

namespace App {

using engine::Ref, engine::Vector3;

namespace {
const engine::Name AnimLandID("land"), AnimJetpackID("jetpack"), AnimRollerParamID("roller"), AnimTurnParamID("turn");
}

void MechTechnology::Initialize(const Ref<MechController>& controller) {
    mechController = controller;
    InitializeWith(controller->Sounds->Effects);
}

// --- Jetpack

void MechJetpack::OnActivate() {
    mechController->Animator->SetBool(AnimLandID, false);
    if (m_Flight.Activate(LaunchForce) && launchSound) mechController->Sounds->Engine->PlayOneShot(launchSound);
    mechController->SetActiveFallingEffect(false);
}

void MechJetpack::Reset() {
    m_Flight.Land();
    mechController->SetActiveFallingEffect(false);
}

void MechJetpack::OnMove(engine::Vector2) {
    if (!IsFlying()) return;
    // The push goes along the body's own forward axis, so the mech flies a curve while its legs
    // come round. With `MoveForce` 1000, a direction of length 0.5 and a top speed of 10, it is
    // 5000 newtons.
    const float thrust = MoveForce * mechController->SteerByCabin().Length() * m_MaxForwardSpeed;
    mechController->Rigidbody->AddLocalForce(Vector3::Forward * thrust);
}

void MechJetpack::OnPhysicsStep(float) {
    if (!isInitialized) return;
    m_Flight.Step(UpForce, DownForce);
    if (State() == JetpackState::Landing) mechController->SetActiveFallingEffect(true);
    // The launch is left out because the ground is still close below and would end the flight at
    // once. `TryLand` must stay last, since it sets off the shock wave.
    if (IsActive() && State() != JetpackState::Launch && mechController->TryLand()) {
        mechController->Animator->SetBool(AnimLandID, true);
        Reset();
    }
    mechController->Animator->SetBool(AnimJetpackID, IsActive());
}

// --- Roller

void MechRoller::Begin(State transition, float seconds) {
    state = transition;
    m_Transition.Run(seconds);
    mechController->Animator->SetBool(AnimRollerParamID, transition == State::Activating);
    // Silent during a transition; `OnMove` starts the sound again once the roller can move.
    SetRolling(false);
}

void MechRoller::OnFrame(float) {
    if (!m_Transition.Done()) return;
    // Stopped so that the next frame does not find it done again and turn `Activated` into `None`.
    m_Transition.Stop();
    state = state == State::Activating ? State::Activated : State::None;
}

void MechRoller::SetRolling(bool isRolling) const { SetPlaying(mechController->Sounds->Roller, isRolling); }

void MechRoller::OnMove(engine::Vector2) {
    if (!CanMove()) return;
    const Vector3 direction = mechController->SteerByCabin();
    const float rollSpeed = direction.Length() * m_MaxForwardSpeed;
    // It keeps falling: with no vertical velocity it would roll on through the air from every ledge.
    engine::Body& body = *mechController->Rigidbody;
    // A fall of -3 is kept, while a rise of 2 becomes 0.
    body.SetVelocity(direction * rollSpeed + Vector3::Up * std::min(body.Velocity().y, 0.0f));
    SetRolling(rollSpeed != 0);
}

// The turn is shown as seen from the cabin: mirrored when it faces backwards, and 0 when it stands
// nearly sideways, between about 84 and 96 degrees, where the sign would flip back and forth.
void MechRoller::OnTurn(float turn) {
    const float along =
        Dot(Sceneling()->Forward().Flat().Unit(), mechController->Cabine->Sceneling()->Forward().Flat().Unit());
    mechController->Animator->SetFloat(AnimTurnParamID, std::abs(along) < 0.1f ? 0 : along > 0 ? turn : -turn);
}

bool MechRoller::OnIsAbilitySupported(const Ref<Ability>& ability) const { return !ability.Is<AbilityAbsorbShield>(); }

}
