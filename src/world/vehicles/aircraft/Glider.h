/*
 * Declares a glider's side of being flown: one component wraps its animator, the other links
 * glider and pilot. A move is named by a GliderState, and that one value goes to both animators,
 * so the two are meant to change together. Whether the glider is in use is read from Owner, with
 * no separate flag. When the pilot dies, the manager goes through the same Deactivate as on a
 * normal dismount.
 */
#pragma once
#include "foundation/util/animation/AnimatorState.h"
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class AudioSource;
class Payload;
}

namespace App {

class PlayerAnimatorHandler;
class PlayerGliderController;

/// The same numbers serve the glider's animator and its pilot's.
enum class GliderState : int32_t { MountOn = 1, Idle, Forward, Stop, MountOff };
using PlayerGliderState = GliderState;

/// The glider's own animator.
class GliderAnimatorHandler final : public engine::Component {
    ENGINE_TYPE(GliderAnimatorHandler)
public:
    // Inside this class the method's name hides the enum of the same name, so the type has to be
    // written with App:: in front. The number is cast without a range check: an animator value
    // outside 1 to 5 comes back as a GliderState that has no name.
    App::GliderState GliderState() const { return App::GliderState(StateInt()); }
    int StateInt() const { return Animator->Integer(m_State); }
    void SetStateInt(int state) { Animator->SetInteger(m_State, state); }
    // StateInt and SetStateInt use Animator directly, so ask this before calling them. SetState
    // asks by itself and silently drops the change when there is no animator.
    bool CanSetValue() const { return bool(Animator); }
    void SetState(App::GliderState state) {
        if (CanSetValue()) SetStateInt(int(state));
    }

    // The text must match the state's name in the animator, as in the four getters below. The
    // result is built on each call from the present Animator, so it need not be renewed when
    // Animator changes.
    AnimatorState MountOn() const { return {engine::Name("Base Layer.Glider-MountOn"), Animator, 0}; }
    AnimatorState Idle() const { return {engine::Name("Base Layer.Glider-Idle"), Animator, 0}; }
    AnimatorState Forward() const { return {engine::Name("Base Layer.Glider-Forward"), Animator, 0}; }
    AnimatorState Stop() const { return {engine::Name("Base Layer.Glider-Stop"), Animator, 0}; }
    AnimatorState MountOff() const { return {engine::Name("Base Layer.Glider-MountOff"), Animator, 0}; }

    engine::Ref<engine::Animator> Animator;

private:
    void OnObjectCreated() override;

    // Reading and writing go through this one animator parameter, so
    // SetState(GliderState::Forward) stores 3 and StateInt then gives 3.
    engine::Name m_State{"State"};
};

/// Hands a glider to its pilot and keeps both animators in step. An empty glider settles just above the ground.
class GliderManager final : public UpdatableVehicleComponent {
    ENGINE_TYPE(GliderManager)
public:
    void Activate(const engine::Ref<engine::Sceneling>& owner,
                  const engine::Ref<PlayerAnimatorHandler>& animatorHandler);
    void Deactivate();
    bool IsActive() const { return bool(Owner); }

    void SetForwardAnimation();
    void SetStopAnimation();
    void SetIdleAnimation(bool isSynchronized);

    bool IsHitLand(float distance, float& hitDistance) const;
    bool IsRequiredMoveUp(float distance) const;
    // The exact opposite of IsRequiredMoveUp, so one of the two is true at each distance and no
    // height counts as neither.
    bool IsRequiredMoveDown(float distance) const { return !IsRequiredMoveUp(distance); }
    bool IsRequiredResetGliderAnimatorState(GliderState state) const;
    bool IsRequiredSynchronize(PlayerGliderState state) const;

    engine::Ref<engine::Sceneling> Owner; ///< the pilot

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnUpdate(float deltaTime) override;
    void OnPlayerDied(const engine::Payload&, const engine::Payload&) { Deactivate(); }
    // One state but two AnimatorStates, because pilot and glider share the numbers while each has
    // its own animation.
    void SetAnimation(GliderState state, const AnimatorState& ofPilot, const AnimatorState& ofGlider, bool isForced);

    float m_LandDistance = 0.5f; ///< metres above the ground at which it hovers when empty
    float m_LandingSpeed = 2;    ///< metres per second
    engine::Ref<engine::Sceneling> m_LandHitPoint;

    engine::Ref<PlayerAnimatorHandler> m_PlayerAnimatorHandler;
    engine::Ref<GliderAnimatorHandler> m_GliderAnimatorHandler;
    engine::Ref<PlayerGliderController> m_Controller;
    engine::Ref<engine::AudioSource> m_AudioSource;
};

}
