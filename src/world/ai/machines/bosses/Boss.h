#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Map.h"
#include "engine/scene/Layers.h"
#include "world/ai/machines/bosses/attacks/SpecialAttackTypes.h"
#include "world/characters/Agent.h"

namespace engine {
class AudioClip;
class Payload;
}

namespace App {

class BossAIController;
class BossSettingsItem;
class FearZone;

/// The one large enemy of a boss fight. `BossManager` makes a fresh one for each fight.
class Boss final : public Agent {
    ENGINE_TYPE(Boss)
public:
    using Clips = engine::List<engine::Held<engine::AudioClip>>;
    struct Sounds {
        ENGINE_RECORD(Sounds)
        Clips Roars, Charges, Attacks, Magics, Castings, Deaths, Steps, EatingSounds, SpittingSounds;
    };
    struct MultipleAbilityDefinition {
        std::string abilityID;
        float spread = 0; ///< metres to each side
        int count = 1;    ///< instances that are cast together
    };

    const engine::Ref<BossSettingsItem>& Settings() const { return bossSettings; }
    const Sounds& BossSounds() const { return sounds; }
    const engine::Held<engine::Blueprint>& Remains() const { return m_Remains; }
    const std::string& DisplayName() const { return Name; }
    const engine::Ref<engine::Sceneling>& RaycastStart() const { return raycastStart; }
    engine::Ref<PlayerAgent> Player() const;
    /// Nothing without a player.
    engine::Ref<engine::Sceneling> PlayerObject() const;
    bool IsGrounded() const override;

    /// 0 restores all health. Not the dead.
    void Heal(float amount);
    void RegisterKill() {}
    void RegisterDeath() {}

    void PlayAttackSound() { PlayRandom(sounds.Attacks); }
    void PlayRoarSound() { PlayRandom(sounds.Roars); }
    void PlayChargeSound() { PlayRandom(sounds.Charges); }
    void PlayMagicSound() { PlayRandom(sounds.Magics); }
    void PlayMagicCastingSound() { PlayRandom(sounds.Castings); }
    void PlayEatingSound() { PlayRandom(sounds.EatingSounds); }
    void PlaySpittingSound() { PlayRandom(sounds.SpittingSounds); }
    void PlayStepSound() { PlayRandom(sounds.Steps); }
    void PlayAbilitySound(const engine::Held<engine::AudioClip>& clip);

    // From its settings
    std::string Name;
    float DamageMin = 0, DamageMax = 0;
    float Speed = 0;                                                      ///< m/s when walking
    float SpecialAttackFrequency_Min = 0, SpecialAttackFrequency_Max = 0; ///< seconds between random picks
    float TankDamageReductionPercentage = 0;                              ///< of a vehicle's damage that it takes
    int ExpPerKill = 0;
    engine::LayerMask RaycastMask; ///< of its sight

    // Filled by the controller from the animator's behaviours
    engine::List<std::unique_ptr<MagicAttackType>> MagicAttacks;
    engine::List<std::unique_ptr<ChargeAttackType>> ChargeAttacks;
    engine::List<std::unique_ptr<TailsAttackType>> TailAttacks;
    engine::List<ISpecialAttackType*> SpecialAttacks; ///< all of those, by priority
    engine::Map<int, engine::List<ISpecialAttackType*>> OrderedSpecialAttacks;
    int MaxOrderPriorityNumber = 0;
    engine::Map<std::string, MultipleAbilityDefinition> Abilities;

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnSpawn() override;
    void OnDespawn() override;
    void OnDie(const engine::Ref<engine::Sceneling>& killer, DamageTypes kind) override;
    engine::Ref<engine::Sceneling> GetTargetPosition() const override {
        return targetPosition ? targetPosition : Sceneling();
    }
    void OnBossDied(const engine::Payload& sender, const engine::Payload& data);
    void PlayRandom(const Clips& clips);
    void ReleaseVictims();

    engine::Ref<engine::Sceneling> targetPosition; ///< where attackers aim
    Sounds sounds;
    engine::Ref<engine::Sceneling> raycastStart; ///< a direct child: its eyes
    engine::Ref<engine::Sceneling> spawnPoint;
    engine::Held<engine::Blueprint> m_Remains; ///< the effect that shows where a beaten one stood; may be missing
    engine::Ref<BossAIController> aiController;
    engine::Ref<BossSettingsItem> bossSettings;
    engine::Ref<FearZone> fearZone; ///< may be missing
};

}
