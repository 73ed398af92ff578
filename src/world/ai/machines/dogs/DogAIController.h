#pragma once
#include "engine/assets/Assets.h"
#include "world/ai/machines/creatures/CreatureAIController.h"
#include "world/ai/machines/creatures/CreatureTargetManager.h"

namespace engine {
class Payload;
}

namespace App {

class Dog;

using DogBlackboard = CreatureBlackboard;

/// A dog attacks whom the player points out, whom he hits in melee, and enemies who hurt him.
class DogTargetManager final : public CreatureTargetManager {
public:
    explicit DogTargetManager(const engine::Ref<Dog>& dog);

    /// Between the dog's spawn and despawn.
    void Subscribe();
    void Unsubscribe();
    /// The attack command: of what lies along the camera's view, the nearest to the player.
    void SetTargetInDirection();
    /// After its first target it joins the player's fist fights no more until it spawns again.
    void RemoveTarget() override;
    /// Not the player, dogs or the dead; of vehicles only others' whose rider can be pulled off.
    bool CanAttack(const ObjectRef& object) const;

private:
    engine::Ref<Agent> Master() const override;
    void OnBittenTargetDied() override;
    void OnPlayerDamaged(float damage, DamageTypes type, const ObjectRef& aggressor);
    void OnPlayerMeeleAttackDone(const engine::Payload& sender, const engine::Payload& health);

    engine::Ref<Dog> dog;
    engine::Ref<Health> playerHealth;
};

/// A dog follows its spot beside the hero, and chases and bites its targets.
class DogAIController final : public CreatureAIController {
    ENGINE_TYPE(DogAIController)
public:
    const engine::Ref<App::Dog>& Dog() const { return m_Dog; }
    void AttackTargetsInDirection();
    void TeleportTo(engine::Vector3 position);
    void OnDogDied();

    DogBlackboard* Blackboard() override { return &blackboard; }
    float GetWeaponRange() const override;
    float WalkSpeed() const override;
    float RunSpeed() const override;
    void PlayChaseBark() override;
    void AnnounceDeath() override;

private:
    DogTargetManager& Targets() const { return static_cast<DogTargetManager&>(*targetManager); }
    void OnInitialize() override;
    void OnSpawn(engine::Vector3 position) override;
    void OnDespawn() override;
    void OnRespawn() override;
    engine::Ref<CreatureAttackBehaviour> FindAttackBehaviour() const override;
    void PlayAttackCry() override;
    void OnAttackHit() override;

    engine::AssetLink<engine::Blueprint> impactEffectRef; ///< of a bite
    engine::Ref<App::Dog> m_Dog;
    DogBlackboard blackboard;
};

}
