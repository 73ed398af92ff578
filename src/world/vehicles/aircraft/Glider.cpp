/*
 * Pushes a glider along the player's stick, turns it with the camera and keeps the animations of
 * rider and glider in step. Input flows each physics step from PlayerGliderController through
 * GliderControls to the body, and on to GliderManager, which picks the clips and the pitch of the
 * sound. Activate must come first, because the animation methods use the rider's animator handler,
 * which it stores and Deactivate clears. Damage is passed to the rider, and while nobody rides,
 * OnUpdate adjusts the glider's height above land.
 */
#include "world/vehicles/aircraft/Glider.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/AccelerationJoystick.h"

namespace App {

using engine::Ref, engine::Vector2, engine::Vector3;

/// Pushes a glider and turns it with the camera.
class GliderControls final : public engine::Component {
    ENGINE_TYPE(GliderControls)
public:
    /// `direction` is in the glider's axes.
    void AddForce(Vector3 direction, Vector2 axes) {
        // Applied as an acceleration, so the glider's mass does not change how fast it responds.
        // Callers must make sure that the glider is active, since the animation calls below need
        // its rider.
        m_Rigidbody->AddLocalForce(direction * GetForce(axes), engine::Push::Acceleration);
        if (axes.y > 0)
            GliderManager->SetForwardAnimation();
        else if (axes.y < 0)
            GliderManager->SetStopAnimation();
        else
            GliderManager->SetIdleAnimation(false);
    }
    // Sideways flight counts as forward here: only a stick pulled back gets the weaker 20, and y =
    // 0 still gets 50.
    float GetForce(Vector2 axes) const { return IsReverseMove(axes) ? m_ReverseForce : m_MaxForce; }
    static bool IsReverseMove(Vector2 axes) { return axes.y < 0; }
    void SetTransform() {
        // Takes the camera's pitch as well as its heading, so looking down tips the glider down.
        m_Rigidbody->MoveTo(m_Rigidbody->Position(), engine::Quaternion::Look(m_Camera->Sceneling()->Forward()));
    }

    Ref<App::GliderManager> GliderManager;

private:
    void OnObjectCreated() override {
        m_Rigidbody = GetComponentSafe<engine::Body>(this);
        GliderManager = GetComponentSafe<App::GliderManager>(this);
        m_Camera = ServiceLocator::GetCamera();
    }

    float m_MaxForce = 50, m_ReverseForce = 20; ///< metres per second squared
    Ref<engine::Body> m_Rigidbody;
    Ref<engine::Camera> m_Camera;
};

/// Feeds the player's input to the glider that he rides.
class PlayerGliderController final : public UpdatableVehicleComponent {
    ENGINE_TYPE(PlayerGliderController)
private:
    void OnInitialize() override {
        m_input = ServiceLocator::GetInput();
        m_Controls = FindComponent<GliderControls>();
        m_AccelerationJoystick = ServiceLocator::Get<AccelerationJoystick>();
    }

    void OnPhysicsStep(float) override {
        constexpr float MaxPitch = 25; // degrees
        // Without a rider there is no animator handler, and AddForce would use a null one.
        if (!isInitialized || !m_Controls->GliderManager->IsActive()) return;
        const Vector2 stick = m_input->Joystick.GetAxes();
        // Only forward flight can be tilted: half deflection of the vertical axis gives 0.5 * 25 =
        // 12.5 degrees, while flying sideways or back stays level in the glider's axes.
        const float pitch = stick.y > 0 ? m_AccelerationJoystick->GetVerticalAxis() * MaxPitch : 0;
        // The unit length drops the stick's deflection: a stick pushed halfway forward accelerates
        // as hard as one pushed fully.
        m_Controls->AddForce((engine::Quaternion::Euler(pitch, 0, 0) * Vector3{stick.x, 0, stick.y}).Unit(), stick);
        m_Controls->SetTransform(); // in the step: a write between two steps would undo the body's interpolation
    }

    Ref<InputActions> m_input;
    Ref<GliderControls> m_Controls;
    Ref<AccelerationJoystick> m_AccelerationJoystick;
};

/// What hits a glider hurts the hero who rides it, and never the glider.
class GliderHealth final : public Health {
    ENGINE_TYPE(GliderHealth)
private:
    // Does not call the base version, so the glider's own hit points stay untouched. With no
    // driver, or one other than the player, the damage is dropped.
    void ApplyDamage_Internal(float damage, DamageTypes kind, const Ref<engine::Sceneling>& aggressor,
                              const engine::Payload& weapon, float crimeMultiplier) override {
        if (!m_GameplayDirector) m_GameplayDirector = ServiceLocator::Get<GameplayDirector>();
        const auto player = m_GameplayDirector->Player();
        if (player && FindComponent<VehicleComponents>()->driver == player->Component::Sceneling())
            player->Health()->ApplyDamage(damage, kind, aggressor, weapon, crimeMultiplier);
    }

    Ref<GameplayDirector> m_GameplayDirector;
};

void GliderAnimatorHandler::OnObjectCreated() {
    Animator = GetComponentInChildrenSafe<engine::Animator>(this);
    if (Animator) Animator->SetEnabled(false);
}

void GliderManager::OnInitialize() {
    m_GliderAnimatorHandler = FindComponent<GliderAnimatorHandler>();
    // Undoes the switch-off in GliderAnimatorHandler's OnObjectCreated, so the wings do not
    // animate before the glider is initialized.
    m_GliderAnimatorHandler->Animator->SetEnabled(true);
    m_Controller = FindComponent<PlayerGliderController>();
    m_AudioSource = FindComponent<engine::AudioSource>();
    ServiceLocator::SubscribeMessage(MessageID::Player::Died, this, &GliderManager::OnPlayerDied);
}

void GliderManager::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Died, this, &GliderManager::OnPlayerDied);
}

void GliderManager::Activate(const Ref<engine::Sceneling>& owner, const Ref<PlayerAnimatorHandler>& animatorHandler) {
    m_Controller->SetEnabled(true);
    Owner = owner;
    m_PlayerAnimatorHandler = animatorHandler;
    m_AudioSource->Play();
}

void GliderManager::Deactivate() {
    // Lets a repeated call, or one for a glider that nobody rides, leave its pose and sound alone.
    if (!Owner) return;
    Owner = {};
    m_PlayerAnimatorHandler = {};
    m_Controller->SetEnabled(false);
    m_AudioSource->Stop();
    Sceneling()->SetEulerAngles({0, Sceneling()->EulerAngles().y, 0}); // or it would hover at the camera's last pitch
}

void GliderManager::SetForwardAnimation() {
    SetAnimation(GliderState::Forward, m_PlayerAnimatorHandler->GliderForward(), m_GliderAnimatorHandler->Forward(),
                 false);
}

void GliderManager::SetStopAnimation() {
    SetAnimation(GliderState::Stop, m_PlayerAnimatorHandler->GliderStopState(), m_GliderAnimatorHandler->Stop(), false);
}

void GliderManager::SetIdleAnimation(bool isSynchronized) {
    SetAnimation(GliderState::Idle, m_PlayerAnimatorHandler->GliderIdleState(), m_GliderAnimatorHandler->Idle(),
                 isSynchronized);
}

void GliderManager::SetAnimation(GliderState state, const AnimatorState& ofPilot, const AnimatorState& ofGlider,
                                 bool isForced) {
    m_AudioSource->SetPitch(state == GliderState::Forward ? 2 : 1);
    // Rider and glider start their clips together when the state changes, so wings and body stay
    // in step. An unchanged state must not restart them, because this runs in each physics step of
    // the flight.
    if (isForced || IsRequiredSynchronize(state)) {
        ofPilot.RunCross(0);
        ofGlider.RunCross(0);
    }
    // Must follow the check above, which compares the new state with the rider's old one; written
    // earlier, the two would be equal and the clips would not be restarted.
    m_PlayerAnimatorHandler->SetGliderState(int(state));
    m_GliderAnimatorHandler->SetState(state);
}

bool GliderManager::IsRequiredSynchronize(PlayerGliderState state) const {
    return m_PlayerAnimatorHandler->GliderState() != int(state);
}

bool GliderManager::IsRequiredResetGliderAnimatorState(GliderState state) const {
    return m_GliderAnimatorHandler->GliderState() != state;
}

bool GliderManager::IsHitLand(float distance, float& hitDistance) const {
    constexpr engine::LayerMask Land =
        LayerMasks::Of({Layers::Default, Layers::Impact, Layers::Climbable, Layers::Ground});
    // The glider itself is left out of the cast, or its own colliders could be taken for land.
    const engine::RayHit hit =
        engine::Physics::CastRay(m_LandHitPoint->Position(), Vector3::Down, distance,
                                 {.layers = Land, .hitsTriggers = false, .without = Sceneling()});
    // Written on a miss too, so callers may use the distance only when the result is true.
    hitDistance = hit.distance;
    return bool(hit);
}

bool GliderManager::IsRequiredMoveUp(float distance) const {
    float hitDistance = 0;
    return IsHitLand(distance, hitDistance);
}

void GliderManager::OnUpdate(float deltaTime) {
    // Whoever lifted or threw it has left it on.
    if (!BodyHold::IsHeld(Sceneling())) FindComponent<engine::Body>()->SetUsesGravity(false);
    // A ridden glider is moved by forces on its body, so the height correction below is for an
    // empty one.
    if (IsActive()) return;
    const Vector3 rise = Vector3::Up * (m_LandingSpeed * deltaTime);
    // Rises at a quarter of the landing speed. The two limits lie 0.35 apart: for a land distance
    // of 1 they are 0.9 and 1.25, so that small height changes don't make it jitter up and down.
    if (IsRequiredMoveUp(m_LandDistance - 0.1f)) SetPosition(Position() + rise * 0.25f);
    if (IsRequiredMoveDown(m_LandDistance + 0.25f)) SetPosition(Position() - rise);
    if (IsRequiredResetGliderAnimatorState(GliderState::Idle)) m_GliderAnimatorHandler->SetState(GliderState::Idle);
}

/// The sound of a wing beat, for clip events.
class WingsAudio final : public engine::Component {
    ENGINE_TYPE(WingsAudio)
public:
    void OnSound() { audioSource->Play(); }

private:
    void OnObjectCreated() override { audioSource = FindComponent<engine::AudioSource>(); }

    Ref<engine::AudioSource> audioSource;
};

}

ENGINE_DESCRIBE(App::GliderAnimatorHandler) {}
ENGINE_DESCRIBE(App::GliderManager) {
    ENGINE_FIELD(m_LandDistance);
    ENGINE_FIELD(m_LandingSpeed);
    // Land distances are measured down from this point and not from the glider's origin, so moving
    // it changes the height at which an empty glider rests.
    ENGINE_FIELD(m_LandHitPoint);
}
ENGINE_DESCRIBE(App::GliderControls) {
    ENGINE_FIELD(m_MaxForce);
    ENGINE_FIELD(m_ReverseForce);
}
ENGINE_DESCRIBE(App::PlayerGliderController) {}
ENGINE_DESCRIBE(App::GliderHealth) {}
ENGINE_DESCRIBE(App::WingsAudio) { type.Operation("OnSound", &WingsAudio::OnSound); }
