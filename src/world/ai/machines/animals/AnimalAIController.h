#pragma once
#include "engine/assets/Assets.h"
#include "world/ai/machines/creatures/CreatureAIController.h"
#include "world/ai/machines/creatures/CreatureTargetManager.h"

namespace App {

class Animal;

class AnimalBlackboard final : public CreatureBlackboard {
public:
    float MinIdleTime = 0, MaxIdleTime = 0, MinBarkTime = 0, MaxBarkTime = 0; ///< seconds
    int IdleAnimationID = 0;
    int MaxIdleAnimationID = 0; ///< how many idle animations the animator has
};

/// Remembers who attacked the animal, if it is of a kind that fights back.
class AnimalTargetManager final : public CreatureTargetManager {
public:
    explicit AnimalTargetManager(const engine::Ref<Animal>& animal);

private:
    engine::Ref<Agent> Master() const override;
    void OnDamaged(float damage, DamageTypes type, const ObjectRef& attacker);

    engine::Ref<Animal> animal;
};

/// An animal wanders, idles, flees or goes to food, and bites attackers if its `AnimalBehaviour` says so.
class AnimalAIController final : public CreatureAIController {
    ENGINE_TYPE(AnimalAIController)
public:
    const engine::Ref<App::Animal>& Animal() const { return m_Animal; }
    /// This animal or one nearby was hurt.
    void OnGetAlerted(const engine::Ref<engine::Sceneling>& attacker);

    AnimalBlackboard* Blackboard() override { return &blackboard; }
    float GetWeaponRange() const override;
    float WalkSpeed() const override;
    float RunSpeed() const override;
    bool IsRagdolled() const override;
    void PlayChaseBark() override;
    void AnnounceDeath() override;

private:
    void OnInitialize() override;
    void OnRespawn() override;
    engine::Ref<CreatureAttackBehaviour> FindAttackBehaviour() const override;
    void PlayAttackCry() override;
    void OnAttackHit() override;
    void UpdateAnimState() override;

    engine::Held<engine::Blueprint> impactEffect; ///< of a bite; may be missing
    engine::Ref<App::Animal> m_Animal;
    AnimalBlackboard blackboard;
    float blendedIdleID = 0;
};

}
