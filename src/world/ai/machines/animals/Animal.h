#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/machines/creatures/CreatureSounds.h"
#include "world/characters/Agent.h"
#include "world/map/HUDRadarItem.h"

namespace engine {
class Payload;
}

namespace App {

enum class AnimalBehaviour : int32_t;
class AnimalAIController;
class AnimalRagdollHelper;
class AnimalSaveEntity;
class BaseAnimalNavmeshController;
class BreedAnimalSettingsItem;
class FarmingAnimalEnclosure;
class FarmingAnimalsSpawner;
class HumanFireManager;
class PlayerAnimatorHandler;

/// A four-legged character. Its stats come from its breed and level; `AnimalAIController` moves it.
class Animal : public Agent, public IHUDRadarItem {
    ENGINE_TYPE(Animal)
public:
    using Sounds = CreatureSounds;

    const engine::Ref<BreedAnimalSettingsItem>& Settings() const { return m_Breed; }
    const Sounds& AnimalSounds() const { return sounds; }
    /// 1 without a save entity.
    int Level() const;
    std::string DisplayName() const;
    /// The first call after the scared time also clears `WasAttacked`.
    bool IsScared();
    bool IsChoking() const;
    /// Nothing outside a farm.
    engine::Ref<FarmingAnimalEnclosure> Enclosure() const;
    AnimalSaveEntity* SaveEntity() const { return saveEntity; }
    /// The entity must outlive the animal, or be taken back with null.
    void SetSaveEntity(AnimalSaveEntity* entity);
    bool IsGrounded() const override;

    engine::Vector3 HUDPosition() const override;
    engine::Ref<engine::Sceneling> Target() const override { return Sceneling(); }
    engine::Held<engine::Blueprint> Blueprint() const override { return hudRadarBlueprint; }
    float Scale() const override { return 1; }

    /// Stops the AI; the body goes at once or after 20 s.
    void Despawn(bool instant);
    /// For good: the spawner releases the instance.
    void DespawnAndRemove();
    void Respawn();
    void Revive();
    /// 0 restores all health. Not the dead.
    void Heal(float amount);
    void KillAnimal();
    void Rename(const std::string& name);

    /// Only ever raises the level.
    void SetLevel(int newLevel);
    void SetupStats();
    void SetScale(float scale);
    void ResetScale() { SetScale(1); }

    void GetNewRandomSpot();
    void Scare();
    /// Runs there when hungry, else walks.
    void GoFeed(engine::Vector3 foodPosition);
    /// The attack cry.
    void Attack() { Cry(sounds.Attacks); }
    void Bark() { Cry(sounds.Barks); }
    void RandomizePitch();

    float Damage = 0;         ///< of a bite
    float Speed = 0;          ///< m/s when walking
    std::string Name;         ///< given by the player; may be empty
    engine::Ref<Agent> Owner; ///< nobody for farm animals
    AnimalBehaviour Behaviour{};
    engine::Ref<BaseAnimalNavmeshController> NavmeshController;
    engine::Ref<App::PlayerAnimatorHandler> PlayerAnimatorHandler;
    engine::Ref<AnimalRagdollHelper> RagdollHelper;
    engine::Ref<HumanFireManager> FireManager; ///< may be missing
    engine::Vector3 Spot;                      ///< where it is going
    bool WasAttacked = false;                  ///< it runs to its spot
    engine::Vector3 ExtraVelocity;             ///< m/s of a blow; only its navigation agent moves it

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnSpawn() override;
    void OnDespawn() override { Withdraw(); }
    void OnUpdate(float deltaTime) override;
    void OnYell() override;
    void OnHeat(float damage, const engine::Ref<engine::Sceneling>& attacker, float crimeMultiplier) override;
    void OnContactEnter(const engine::Contact& contact) override;
    void OnRootMotion() override {}
    void OnAnimalDied(const engine::Payload& sender, const engine::Payload& data);
    /// Stops the AI and takes the marker off the HUD.
    void Withdraw();
    /// Unless a sound is still playing.
    void Cry(const Sounds::Clips& clips);
    void PlayRandom(const Sounds::Clips& clips);

    Sounds sounds;
    engine::Ref<engine::Sceneling> hudPosition;
    engine::Held<engine::Blueprint> hudRadarBlueprint; ///< may be missing
    engine::Ref<BreedAnimalSettingsItem> m_Breed;
    engine::Ref<AnimalAIController> aiController;
    DurationTimer scaredTimer, despawnTimer;
    AnimalSaveEntity* saveEntity = nullptr; ///< owned by its field's save entity
    engine::Ref<FarmingAnimalsSpawner> spawner;
};

}
