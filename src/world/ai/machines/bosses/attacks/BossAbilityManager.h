#pragma once
#include "engine/core/Map.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/abilities/AbilityInterfaces.h"
#include "world/characters/AgentComponent.h"
#include "world/weapons/IDamageBlocker.h"

namespace App {

class Ability;
class AbilityHolder;
class AbilitySettingsItem;
class Boss;

/// The powers that a boss casts as its magic: no slots, no energy, no input.
class BossAbilityManager final : public UpdatableAgentComponent, public IDamageBlocker, public IEffectStartListener {
    ENGINE_TYPE(BossAbilityManager)
public:
    using Abilities = engine::List<engine::Ref<Ability>>;
    static constexpr float PASSIVE_CHECK_INTERVAL = 0.15f; ///< seconds

    /// Casts every instance of the id around the target. Nothing happens while they are still being made.
    void UseAbility(const std::string& abilityID, const engine::Ref<engine::Sceneling>& target, bool parentToTarget,
                    engine::Vector3 positionOffset);
    bool TryActivateAbility(const std::string& abilityID, const engine::Ref<engine::Sceneling>& target,
                            bool parentToTarget, engine::Vector3 positionOffset);
    const Abilities& ActiveAbilities() const { return actives; }
    bool IsMovementBlocked() const;
    bool IsDamageBlocked(float damage) override;
    void OnEffectStart(const std::string& data) override;
    void OnOwnerDied();

private:
    void OnInitialize(const engine::Ref<Agent>& agent) override;
    void OnDeinitialize() override;
    void OnDied(const engine::Ref<engine::Sceneling>&, DamageTypes) override { OnOwnerDied(); }
    void OnUpdate(float deltaTime) override;
    engine::Runlet CreateInstances(engine::Ref<AbilitySettingsItem> settings, int count);
    engine::Ref<Ability> Adopt(const engine::Ref<engine::Sceneling>& object,
                               const engine::Ref<AbilitySettingsItem>& settings);
    void CheckPassives();

    Abilities actives, passives;
    engine::List<engine::Ref<AbilityHolder>> holders;
    engine::Map<std::string, Abilities> allAbilities; ///< an id is entered once all its instances exist
    DurationTimer passiveChecker;
    engine::Ref<Boss> bossOwner;
};

}
