#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/heavy/Technology.h"

namespace App {

class Ability;
class MechController;

class MechTechnology : public VehicleTechnology {
    ENGINE_TYPE(MechTechnology)
public:
    void Initialize(const engine::Ref<MechController>& controller);
    /// Whether the ability, which may be none, can run beside it.
    bool IsAbilitySupported(const engine::Ref<Ability>& ability) const { return OnIsAbilitySupported(ability); }

protected:
    virtual bool OnIsAbilitySupported(const engine::Ref<Ability>&) const { return true; }

    engine::Ref<MechController> mechController;
};

/// Launches the mech, lets it hover and fly, and lands it with a shock wave.
class MechJetpack final : public JetTechnology<MechTechnology> {
    ENGINE_TYPE(MechJetpack)
public:
    void Reset() override;

private:
    void OnActivate() override;
    void OnMove(engine::Vector2 move) override;
    void OnPhysicsStep(float) override;

    float LaunchForce = 8000;               ///< newton seconds
    float UpForce = 8000, DownForce = 8000; ///< newtons
    float MoveForce = 1000;                 ///< newtons for each m/s of `m_MaxForwardSpeed`
    engine::Held<engine::AudioClip> launchSound;
};

/// The mech crouches on wheels and rolls fast, without its shield.
class MechRoller final : public MechTechnology {
    ENGINE_TYPE(MechRoller)
public:
    enum class State : int32_t { None, Activating, Activated, Deactivating };

    bool CanActivate() const override { return state == State::None; }
    bool IsActive() const override { return state != State::None; }
    bool CanMove() const override { return state == State::Activated; }
    void Reset() override { Begin(State::Deactivating, 0); }

private:
    void OnActivate() override { Begin(State::Activating, m_ActivationDuration); }
    void OnDeactivate() override { Begin(State::Deactivating, m_DeactivationDuration); }
    void OnMove(engine::Vector2 move) override;
    void OnTurn(float turn) override;
    bool OnIsAbilitySupported(const engine::Ref<Ability>& ability) const override;
    void OnFrame(float) override;
    /// Replaces a transition that still runs.
    void Begin(State transition, float seconds);
    void SetRolling(bool isRolling) const;

    float m_ActivationDuration = 1, m_DeactivationDuration = 1; ///< seconds
    State state = State::None;
    DurationTimer m_Transition;
};

}
