#pragma once
#include "engine/core/DateTime.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/records/DogSlot.h"
#include "world/ai/ICompanion.h"
#include "world/ai/machines/creatures/CreatureSounds.h"
#include "world/characters/damage/IHitZoneOwner.h"
#include "world/map/HUDRadarItem.h"
#include "world/weapons/IAttackableObject.h"

namespace engine {
class AudioSource;
}

namespace App {

class DogAIController;
class DogSaveEntity;
class DogSettingsItem;

/// Where the dog of a slot stands, as a child of the hero.
class DogSpot final : public BaseBehaviour {
    ENGINE_TYPE(DogSpot)
public:
    DogSlot Slot() const { return slot; }

private:
    DogSlot slot = DogSlot::None;
};

/// One companion: its level, stats, death and revival. `DogManager` keeps it near the hero; `DogAIController` moves it.
class Dog final : public BaseBehaviour,
                  public IHUDRadarItem,
                  public IHitZoneOwner,
                  public IAttackableObject,
                  public ICompanion {
    ENGINE_TYPE(Dog)
public:
    using Sounds = CreatureSounds;
    static constexpr uint32_t COLLISION_MASK = 2112513; ///< the layers that its spawn position keeps clear of

    /// A shop dog has no AI and no spot, and animates while the game is paused.
    void Initialize(const engine::Ref<DogSettingsItem>& settings, const engine::Ref<DogSaveEntity>& record,
                    const engine::Ref<DogSpot>& spot, const engine::Ref<ICompanionMaster>& master, bool isShop);
    void Deinitialize();
    /// Name, level and death from its record again.
    void Refresh();

    /// It stays despawned when there is no room beside its spot.
    void Spawn();
    void Despawn();
    /// Revived, and back at its spot.
    void Respawn();
    void Revive();
    void TeleportToSpot();
    bool GetValidDogPosition(engine::Vector3& position) const;

    void SetLevel(int newLevel);
    void SetupStats();
    float GetScaledValue(float min, float max) const;
    void SetScale(float scale);
    void ResetScale() { SetScale(1); }
    void RegisterKill();
    void RegisterDeath();
    /// 0 restores all health. Not the dead.
    void Heal(float amount);
    void Rename(const std::string& name);
    /// The sound of a bite.
    void Attack() { Play(sounds.Attacks); }
    void Bark() { Play(sounds.Barks); }
    void AttackTargetInDirection();

    bool IsAlive() const;
    DogSlot Slot() const;
    bool IsPrimary() const { return Slot() == DogSlot::Primary; }
    bool IsEquipped() const { return Slot() != DogSlot::None; }
    bool IsOwned() const;
    int Exp() const;
    std::string DisplayName() const;
    const Sounds& DogSounds() const { return sounds; }
    engine::DateTime ReviveTime() const; ///< universal
    engine::TimeSpan RemainingReviveTime() const;
    engine::TimeSpan GetRemainingReviveTime() const { return RemainingReviveTime(); }

    engine::Vector3 HUDPosition() const override { return Position() + engine::Vector3::Up; }
    engine::Ref<engine::Sceneling> Target() const override { return Sceneling(); }
    engine::Held<engine::Blueprint> Blueprint() const override { return hudRadarBlueprint; }
    float Scale() const override { return 1; }
    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const override;
    engine::Ref<engine::Sceneling> TargetPosition() const override { return targetPosition; }
    engine::Ref<engine::Sceneling> Sceneling() const override { return Component::Sceneling(); }
    engine::Ref<App::Health> Health() const override { return m_Health; }
    bool IsSpawned() const override { return m_IsSpawned; }
    engine::Ref<ICompanionMaster> Master() const override { return companionMaster; }

    engine::Ref<DogSettingsItem> Settings;
    float Damage = 0; ///< of a bite
    float Speed = 0;  ///< m/s when walking
    std::string Name; ///< given by the player; may be empty
    engine::Ref<Agent> Owner;
    int Level = 0;
    engine::Ref<DogSpot> Spot;
    engine::Ref<engine::AudioSource> Audio;

private:
    void OnFrame(float deltaTime) override { KeepOffOwner(deltaTime); }
    void OnContactEnter(const engine::Contact& contact) override;
    void KeepOffOwner(float seconds);
    void OnDie();
    void EnableCollider(bool isEnabled);
    void Play(const Sounds::Clips& clips) const;

    engine::Ref<engine::Sceneling> targetPosition; ///< where attackers and the revive ray aim
    Sounds sounds;
    engine::Held<engine::Blueprint> hudRadarBlueprint; ///< may be missing
    engine::Ref<App::Health> m_Health;
    engine::Ref<DogSaveEntity> saveEntity;
    engine::Ref<DogAIController> aiController;
    engine::Ref<engine::Collider> dogCollider;
    engine::Ref<ICompanionMaster> companionMaster;
    bool m_IsSpawned = false, m_IsShop = false;
};

}
