#pragma once
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/abilities/AbilityInterfaces.h"
#include "world/characters/AgentComponent.h"
#include "world/weapons/IDamageBlocker.h"

namespace App {

enum class CharacterMode : int32_t;
class Ability;
class AbilityHolder;
class CameraSounds;
class EnergyScript;
class InputActions;
class Skill;

/// The hero's powers: three slots on the ability buttons, the built-in passives, and the energy they cost.
class AbilityManager final : public UpdatableAgentComponent, public IDamageBlocker, public IEffectStartListener {
    ENGINE_TYPE(AbilityManager)
public:
    static constexpr int SlotCount = 3;
    static constexpr float PASSIVE_CHECK_INTERVAL = 0.15f; ///< seconds

    // Empty slots hold nothing.
    engine::Ref<Ability> Primary() const { return actives[0]; }
    engine::Ref<Ability> Secondary() const { return actives[1]; }
    engine::Ref<Ability> Tertiary() const { return actives[2]; }
    const engine::List<engine::Ref<Ability>>& ActiveAbilities() const { return actives; }
    const engine::List<engine::Ref<Ability>>& PassiveAbilities() const { return passives; }

    /// Creates the power in that slot, or swaps two slots if it is in another. False when nothing changed. Without
    /// `isRequiredSave` the power is only lent: no later save stores it.
    bool SetAbility(const std::string& abilityID, int toIndex, bool isRequiredSave);
    /// Appends the id of each slot; empty for an empty one.
    void StoreAbility(engine::List<std::string>& storeAbilities) const;
    void RestoreAbility(const engine::List<std::string>& storeAbilities);
    /// Deselects the powers that none of these skills grants; the caller saves it.
    void ClearUnlearnedAbilities(const engine::List<std::shared_ptr<Skill>>& learnedSkills);
    void ClearAllAbilities();

    /// Takes no energy.
    bool TryActivateAbility(const engine::Ref<Ability>& ability, bool reportFailedState);
    /// True when the attack button belongs to a running power.
    bool TryProcessAttackButton();
    bool TryProcessCombatMoveReaction(const std::string& movementID);

    bool IsMovementBlocked() const;
    bool GetIsMovementBlocked() const { return IsMovementBlocked(); }
    /// Whether a running slot power forbids one of these modes.
    bool IsRunningAbilityWithRestriction(CharacterMode restriction) const;
    /// Whether its button is lit.
    bool IsAbilityCooldownEffectReady(const engine::Ref<Ability>& ability) const;
    bool HasMinEnergyForActivation(const engine::Ref<Ability>& ability) const;
    bool HasEnergyToConsume(const engine::Ref<Ability>& ability) const;
    /// Its cost once, or this frame's share of it.
    void ConsumeEnergy(const engine::Ref<Ability>& ability, bool continuous);

    bool IsDamageBlocked(float damage) override;
    bool IsSupported(const engine::Ref<Agent>& owner) override;

    // Animation events
    void OnEffectStart(const std::string& data) override;
    void OnStormAnimationReady();
    void TurnOffMagicShield();
    void OnOwnerDied();

    /// Told when a button cannot start its power; set by the HUD: `= {this, &Hud::OnFailed}`.
    engine::Listener<const engine::Ref<Ability>&> AbilityActivationFailed;

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnUpdate(float deltaTime) override;

    engine::Ref<Ability> CreateAbility(const std::string& abilityID);
    engine::Ref<AbilityHolder> TryGetAbilityHolder(const Ability& ability, const std::string& abilityID) const;
    void LoadBuiltInAbilities();
    void LoadSelectedAbilities();
    void SaveSelection();
    void CleanAbility(int index);
    void RebuildAllAbilities();

    void CheckPassives();
    void ReadButton(int index);
    void Tick(const engine::Ref<Ability>& ability, float deltaTime);
    bool ActivateAbility(const engine::Ref<Ability>& ability);
    engine::Vector3 GetActivationPoint(const Ability& ability) const;
    void ReportFailure(const engine::Ref<Ability>& ability);

    engine::List<std::string> builtInAbilities; ///< ids; the passive ones among them become the passives

    engine::List<engine::Ref<Ability>> actives = engine::List<engine::Ref<Ability>>(SlotCount);
    engine::List<engine::Ref<Ability>> passives;
    engine::List<engine::Ref<Ability>> allAbilities;   ///< the filled slots, then the passives
    engine::List<engine::Ref<Ability>> m_IdleBuiltIns; ///< built in but not passive: only kept to be destroyed
    engine::List<engine::Ref<Ability>> m_Lent;         ///< in a slot without being part of the saved selection
    engine::List<engine::Ref<AbilityHolder>> holders;
    DurationTimer passiveChecker;
    engine::Ref<EnergyScript> energy;       ///< may be missing: then all is free
    engine::Ref<CameraSounds> cameraSounds; ///< may be missing
    engine::Ref<InputActions> input;
    engine::Ref<PlayerAgent> playerOwner;
};

/// `point`, or the point `maxRange` metres from `origin` towards it if it lies farther. No limit for 0.
engine::Vector3 ClampToRange(engine::Vector3 origin, engine::Vector3 point, float maxRange);

}
