/*
 * Plays the sounds of a vehicle's second way to move, and flies vehicles on jets. `JetFlight` is a
 * state machine: `Activate` leads from `None` to `Launch`, `Step` goes on to `Flying` at the top
 * of the jump, `Deactivate` leads to `Landing`, and `Land` back to `None`. `Enter` makes all these
 * changes and keeps drag, requests and flames in line with the state.
 */
#include "world/vehicles/heavy/Technology.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"

ENGINE_DESCRIBE(App::VehicleTechnology) {
    ENGINE_FIELD(m_MaxForwardSpeed);
    ENGINE_FIELD(m_MaxBackwardSpeed);
    ENGINE_FIELD(activationSound);
    ENGINE_FIELD(deactivationSound);
}
ENGINE_DESCRIBE(App::JetControl) {}

namespace App {

using engine::Ref, engine::Vector3;

void VehicleTechnology::InitializeWith(const Ref<engine::AudioSource>& effects) {
    audioSource = effects;
    OnInitialize();
    isInitialized = true;
}

void VehicleTechnology::PlayOneShot(const engine::Held<engine::AudioClip>& clip) const {
    if (audioSource && clip) audioSource->PlayOneShot(clip);
}

void VehicleTechnology::Activate() {
    OnActivate();
    PlayOneShot(activationSound);
}

void VehicleTechnology::Deactivate() {
    OnDeactivate();
    PlayOneShot(deactivationSound);
}

void JetControl::OnObjectCreated() {
    audioSource = FindComponent<engine::AudioSource>();
    if (!isActive) Sceneling()->SetActive(false);
}

void JetControl::SetIsActive(bool active) {
    // A repeated call does nothing, so the sound does not start afresh when `Launch` turns into
    // `Flying`.
    if (std::exchange(isActive, active) == active) return;
    Sceneling()->SetActive(active);
    if (audioSource) active ? audioSource->Play() : audioSource->Stop();
}

void JetFlight::Initialize(const Ref<engine::Sceneling>& flyer) {
    m_Body = flyer->FindComponent<engine::Body>();
    m_Jets.Clear();
    flyer->FindAllInChildren(m_Jets, true);
}

bool JetFlight::Activate(float launchImpulse) {
    // Catching a fall needs no impulse. The state is then `Flying`, so the next line returns
    // false.
    if (m_State == JetpackState::Landing) Enter(JetpackState::Flying);
    if (m_State != JetpackState::None) return false;
    Enter(JetpackState::Launch);
    m_Body->AddForce(Vector3::Up * launchImpulse, engine::Push::Impulse);
    return true;
}

void JetFlight::Deactivate() {
    // A jump is not cut short: the wish is kept until its top, where `Step` picks `Landing`
    // instead of `Flying`.
    if (m_State == JetpackState::Launch) m_IsDeactivationRequest = true;
    if (m_State == JetpackState::Flying) Enter(JetpackState::Landing);
}

void JetFlight::Enter(JetpackState state) {
    // Must come before the new state is stored, as it asks whether the old one was `Flying`.
    // Otherwise the hovering drag of 1 would stay on the body.
    if (m_State == JetpackState::Flying) m_Body->SetDrag(m_DragBackup);
    m_State = state;
    if (state == JetpackState::Flying) {
        m_DragBackup = m_Body->Drag();
        m_Body->SetDrag(1);
    }
    m_IsDeactivationRequest = m_HasJumped = false;
    ClearRequests();
    for (const auto& jet : m_Jets) jet->SetIsActive(state == JetpackState::Launch || state == JetpackState::Flying);
}

void JetFlight::Step(float upForce, float downForce) {
    // The first step after the impulse only sets `m_HasJumped`, since the velocity does not show
    // the jump yet and 0 would pass for its top.
    if (m_State == JetpackState::Launch && std::exchange(m_HasJumped, true) && m_Body->Velocity().y <= 0)
        Enter(m_IsDeactivationRequest ? JetpackState::Landing : JetpackState::Flying);
    if (m_State != JetpackState::Flying) return;
    const float thrust = m_IsFlyingUp ? upForce : m_IsFlyingDown ? -downForce : 0;
    // Mass times gravity cancels the weight, so zero thrust hovers. With 100 kg and 9.81 that is
    // 981 N; an `upForce` of 500 makes it 1481 N and leaves 5 m/s2 upwards. Up wins if both are
    // requested.
    m_Body->AddForce(Vector3::Up * (thrust + m_Body->Mass() * engine::Physics::Gravity().Length()));
}

}
