#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
class Body;
}

namespace App {

/// A second way to move, of a mech or a ridden animal, which the technology button toggles.
class VehicleTechnology : public engine::Component {
    ENGINE_TYPE(VehicleTechnology)
public:
    virtual bool CanActivate() const { return true; }
    virtual bool CanMove() const { return true; }
    virtual bool IsActive() const { return false; }
    virtual bool IsFlying() const { return false; }
    virtual bool CanFly() const { return false; }

    /// Both play their sound.
    void Activate();
    void Deactivate();
    /// Back to idle at once, for the next life of a pooled vehicle.
    virtual void Reset() {}
    void Move(engine::Vector2 move) { OnMove(move); }
    void Turn(float turn) { OnTurn(turn); }
    void MoveUp() { OnMoveUp(); }
    void MoveDown() { OnMoveDown(); }
    float MaxForwardSpeed() const { return m_MaxForwardSpeed; }
    float MaxBackwardSpeed() const { return m_MaxBackwardSpeed; }

protected:
    /// `effects` may be missing.
    void InitializeWith(const engine::Ref<engine::AudioSource>& effects);
    void PlayOneShot(const engine::Held<engine::AudioClip>& clip) const;

    virtual void OnInitialize() {}
    virtual void OnActivate() {}
    virtual void OnDeactivate() {}
    virtual void OnMove(engine::Vector2) {}
    virtual void OnTurn(float) {}
    virtual void OnMoveUp() {}
    virtual void OnMoveDown() {}

    float m_MaxForwardSpeed = 10, m_MaxBackwardSpeed = 6; ///< m/s
    bool isInitialized = false;

private:
    engine::Held<engine::AudioClip> activationSound, deactivationSound;
    engine::Ref<engine::AudioSource> audioSource;
};

/// One jet flame with its sound.
class JetControl final : public engine::Component {
    ENGINE_TYPE(JetControl)
public:
    bool IsActive() const { return isActive; }
    void SetIsActive(bool active);

private:
    void OnObjectCreated() override;

    engine::Ref<engine::AudioSource> audioSource; ///< may be missing
    bool isActive = false;
};

enum class JetpackState : int32_t { None, Launch, Flying, Landing };

/// Flight on jets: a jump, hovering from its top, and a fall with the jets off. Its owner decides when it has landed.
class JetFlight {
public:
    void Initialize(const engine::Ref<engine::Sceneling>& flyer);
    JetpackState State() const { return m_State; }
    bool CanActivate() const { return m_State == JetpackState::None || m_State == JetpackState::Landing; }
    /// Jumps with this impulse, or catches the fall. True for a jump.
    bool Activate(float launchImpulse);
    void Deactivate();
    /// While it hovers. A request holds for all physics steps up to the next frame, so call it in every frame.
    void RequestUp() { m_IsFlyingUp = m_State == JetpackState::Flying; }
    void RequestDown() { m_IsFlyingDown = m_State == JetpackState::Flying; }
    /// Once a physics step; the forces are newtons.
    void Step(float upForce, float downForce);
    /// Once a frame, before the requests.
    void ClearRequests() { m_IsFlyingUp = m_IsFlyingDown = false; }
    void Land() { Enter(JetpackState::None); }

private:
    void Enter(JetpackState state);

    engine::Ref<engine::Body> m_Body;
    engine::List<engine::Ref<JetControl>> m_Jets;
    JetpackState m_State = JetpackState::None;
    bool m_IsFlyingUp = false, m_IsFlyingDown = false;
    bool m_IsDeactivationRequest = false; ///< made during the jump
    bool m_HasJumped = false;             ///< the impulse has been simulated
    float m_DragBackup = 0;
};

/// The part of a jetpack that is the same on a mech and on an animal. `Base` is the technology of such a vehicle.
template <class Base>
class JetTechnology : public Base {
public:
    JetpackState State() const { return m_Flight.State(); }
    bool CanActivate() const override { return m_Flight.CanActivate(); }
    bool IsActive() const override { return State() != JetpackState::None; }
    bool IsFlying() const override { return State() == JetpackState::Flying; }
    bool CanFly() const override { return true; }

protected:
    JetFlight m_Flight;

private:
    void OnInitialize() override { m_Flight.Initialize(this->Sceneling()); }
    void OnDeactivate() override { m_Flight.Deactivate(); }
    void OnMoveUp() override { m_Flight.RequestUp(); }
    void OnMoveDown() override { m_Flight.RequestDown(); }
    void OnFrame(float) override { m_Flight.ClearRequests(); }
};

}
