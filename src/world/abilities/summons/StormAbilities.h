#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/WhoIs.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityInterfaces.h"

namespace engine {
class SphereCollider;
}

namespace App {

class Health;

/// Fills the trigger sphere on its object with lightning: people are electrocuted and knocked down, vehicles damaged.
/// It ends when the hero falls.
class AbilityStormBase : public Ability {
    ENGINE_TYPE(AbilityStormBase)
protected:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float) override { PlayCastAnimation(); }
    void OnDeactivated() override;
    void OnPhysicsStep(float) override { checkedTransforms.clear(); }
    void OnTriggerStay(const engine::Ref<engine::Collider>& collider) override;
    /// For a second of striking.
    virtual float GetDamageTo(const engine::Ref<Health>&) { return GetFinalDamage(); }

    engine::Ref<engine::SphereCollider> targetDetector; ///< strikes while it is enabled
    bool hasTarget = false;                             ///< a living person was struck

private:
    void StrikePerson(const engine::Ref<engine::Sceneling>& person);
    void ReportTarget(const engine::Ref<Health>& health);
    void OnPlayerRagdollEvent(bool isRagdoll);

    WhoIs::UsedTransforms checkedTransforms; ///< struck in this physics step
};

/// The storm that the hero casts at a point. It strikes from the end of the cast on.
class AbilityStorm final : public AbilityStormBase {
    ENGINE_TYPE(AbilityStorm)
public:
    /// It has no cooldown.
    bool CanActivate() override { return !IsRunning() && IsAbilityAvaiableInRunningMode(); }
    float GetEnergyConsumationModifier() override;
    float GetFinalDamage() override;

private:
    void OnActivated(engine::Vector3 position) override;
    void OnCastingFinished() override;

    engine::Held<engine::Blueprint> effect;
    engine::Ref<engine::Sceneling> instantiateEffect; ///< one copy, reused
};

/// A reflex of fist fights: triggers itself while the attack button is held, and ends when it finds nobody alive.
class LightningStormAbility final : public AbilityStormBase,
                                    public ICombatMovementListener,
                                    public IStormAnimationListener {
    ENGINE_TYPE(LightningStormAbility)
public:
    bool CanActivate() override;
    bool CanReactOnCombatMove(const std::string& combatMoveID) override { return combatMoveIDs.Contains(combatMoveID); }
    void AnimationReady() override;

private:
    bool OnHasValidConditions() override;
    void OnActivated(engine::Vector3 position) override;
    void OnDeactivated() override;
    void OnLateFrame(float) override;
    float GetDamageTo(const engine::Ref<Health>& health) override;

    engine::List<std::string> combatMoveIDs;
    float DamagePercent = 0.25f;           ///< share of a person's maximum health
    engine::Ref<engine::Sceneling> effect; ///< a child
    DurationTimer lifeCheckTimer{TimeType::Fixed};
};

}
