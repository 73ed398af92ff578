#pragma once
#include "engine/scene/Blueprint.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityInterfaces.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/weapons/IDamageBlocker.h"

namespace App {

class GameplayEffect;
class ProgressiveExplosion;

/// A power with a pooled effect and an expanding blast. As a passive it is ready once a melee blow has begun.
class AbilityBlastBase : public Ability, public IEffectStartListener {
    ENGINE_TYPE(AbilityBlastBase)
public:
    void OnEffectStart(const std::string&) override { isReady = true; }

protected:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float) override { PlayCastAnimation(); }
    void OnDeactivated() override;
    /// At the power's own position.
    virtual void PlayEffect();
    void Explode(engine::Vector3 position);

    engine::Held<engine::Blueprint> effectBlueprint; ///< a `GameplayEffect`
    bool isReady = false;

private:
    engine::Ref<ProgressiveExplosion> explosion; ///< on a child
};

/// A blast at the hero's feet.
class AbilityGroundSlam final : public AbilityBlastBase {
    ENGINE_TYPE(AbilityGroundSlam)
private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
};

/// A blast at the activation point, level with its owner.
class AbilityShockWave final : public AbilityBlastBase {
    ENGINE_TYPE(AbilityShockWave)
public:
    void OnEffectStart(const std::string& data) override;

private:
    bool OnHasValidConditions() override;
    void OnActivated(engine::Vector3 position) override;
};

/// Takes the hero to the activation point when its cast ends, with a blast on arrival.
class AbilityTeleport final : public AbilityBlastBase {
    ENGINE_TYPE(AbilityTeleport)
private:
    void OnActivated(engine::Vector3 position) override;
    void OnCastingFinished() override;
    void OnDeactivated() override;
    void PlayEffect() override;
    engine::Vector3 FindArrival() const;

    engine::Vector3 positionToTeleport;
    BodyHold m_Hold; ///< keeps the hero still during the cast
};

/// No damage reaches the hero while it runs.
class AbilityShieldBarrier final : public Ability, public IDamageBlocker {
    ENGINE_TYPE(AbilityShieldBarrier)
public:
    bool IsDamageBlocked(float) override { return IsRunning(); }
    float GetEnergyConsumationModifier() override;

private:
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float deltaTime) override;
    void OnOwnerDied() override { Deactivate(); }

    float animTimer = 0; ///< seconds left of the pose
};

/// The mech's shield: swallows hits until it has taken its capacity, which is never refilled.
class AbilityAbsorbShield final : public Ability {
    ENGINE_TYPE(AbilityAbsorbShield)
public:
    /// False when the hit goes through, as the one that empties the shield does.
    bool AbsorbDamage(float damage);

    float Radius = 1; ///< scale of the child "Effect"

private:
    void OnInitialized() override;
    bool OnHasValidConditions() override { return capacity > 0; }

    float m_Capacity = 3000; ///< hit points
    float capacity = 0;      ///< what is left
};

/// Heals the hero for as long as it runs.
class AbilitySpellContinous final : public Ability {
    ENGINE_TYPE(AbilitySpellContinous)
public:
    float GetEnergyConsumationModifier() override;

private:
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float deltaTime) override;
    void OnDeactivated() override;

    float baseHealingPower = 20;                    ///< hit points per second
    engine::Ref<engine::Sceneling> effectBlueprint; ///< a child; it hangs on the hero while he heals
    engine::Held<engine::AudioClip> audioLoop;      ///< may be missing

    float healingBonus = 0; ///< a fraction
    float m_Unreported = 0; ///< healed hit points not yet reported to challenges
};

}
