#pragma once
#include "world/abilities/Ability.h"

namespace App {

class ThrowFightController;

/// A power that picks something up and uses it with the attack button. The controller on its object does the work.
class AbilityCatchBase : public Ability {
    ENGINE_TYPE(AbilityCatchBase)
public:
    const engine::Ref<App::ThrowFightController>& ThrowFightController() const { return m_Controller; }

    bool CanActivate() override;
    /// Not in its first second.
    bool CanDeactivate() override { return m_DeactivationReadyTime < engine::Time::Now(); }
    float GetEnergyConsumationModifier() override;

protected:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float deltaTime) override;
    void OnCastingFinished() override {} // weapons stay paused for the whole power
    void OnDeactivated() override;
    void OnDisabled() override;
    void OnOwnerDied() override { OnDeactivated(); }
    /// An object is held and not being released.
    bool IsHolding() const;

private:
    void Drop();

    engine::Ref<App::ThrowFightController> m_Controller;
    double m_DeactivationReadyTime = 0; ///< game time
};

/// Grabs a person, vehicle or prop and throws it at the crosshair.
class AbilityCatchAndThrowObject final : public AbilityCatchBase {
    ENGINE_TYPE(AbilityCatchAndThrowObject)
public:
    bool CanActivate() override;
    bool ProcessAttackButton() override;

private:
    void OnActivated(engine::Vector3 position) override;
    engine::Vector3 GetThrowPosition() const;
};

/// Rips out a pole or a tree and swings it as a club.
class AbilityCatchAndFight final : public AbilityCatchBase {
    ENGINE_TYPE(AbilityCatchAndFight)
public:
    bool CanActivate() override;
    bool ProcessAttackButton() override;

private:
    void OnActivated(engine::Vector3 position) override;
};

}
