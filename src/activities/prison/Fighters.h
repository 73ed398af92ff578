#pragma once
#include "activities/prison/FighterStats.h"
#include "engine/core/Event.h"
#include "foundation/app/BaseBehaviour.h"

namespace engine {
class NavAgent;
}

namespace App {

enum class DamageTypes : int32_t;
class AdvancedFightController;
class Agent;
class EnterRingAnimationController;
class EntranceTargetPoint;
class FighterParticles;
class Health;
class PlayerAnimatorHandler;
class PlayerController;
class RagdollHelper;

/// A participant of prison fights, beside its agent. It is added once and prepared again for every fight.
class BaseFighter : public BaseBehaviour {
    ENGINE_TYPE(BaseFighter)
public:
    using Point = engine::Ref<engine::Sceneling>;
    using StandPoint = engine::Ref<EntranceTargetPoint>;

    virtual void Initialize();
    void Prepare(FightDifficulty fighterDifficulty);
    void Prepare(bool leftSide, const Point& initPosition, const StandPoint& targetPosition,
                 FightDifficulty fighterDifficulty);
    void Prepare(const Point& initPosition, const StandPoint& targetPosition, const FighterStats& stats);
    virtual void SetAggression(const engine::Ref<BaseFighter>&) {}
    virtual void ResetAggression() {}
    virtual void MoveToRing(bool instant);
    virtual void ResetFighter();
    virtual void SetUpTags() {}

    engine::Event<engine::Ref<BaseFighter>, engine::Ref<engine::Sceneling>>
        OnDie; ///< with the killer; first death only
    engine::Ref<App::Agent> Agent;
    FighterStats Stats;
    engine::Ref<EnterRingAnimationController> EnterRingController; ///< the menu fighters have none
    engine::Ref<engine::NavAgent> NavmeshAgent;
    engine::Ref<App::Health> Health;
    Point InitSpawnPoint;
    StandPoint TargetStandPosition;
    engine::Ref<FighterParticles> Particles; ///< of computer fighters
    engine::Ref<App::RagdollHelper> RagdollHelper;
    Point Hips;
    bool SecondaryFighter = false; ///< not the last of its side

protected:
    void OnObjectCreated() override;
    /// Ends every `Prepare`; `keepsStats` when the caller has supplied them.
    virtual void OnPrepared(bool /*keepsStats*/) {}

    engine::Ref<AdvancedFightController> advancedFightController;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    bool initialized = false;

private:
    void FinishPreparing(bool keepsStats);
    void OnHealthDied(const engine::Ref<App::Health>&, const Point& killer, DamageTypes);
};

class NPCFighter final : public BaseFighter {
    ENGINE_TYPE(NPCFighter)
public:
    static constexpr float BaseHealth = 150; ///< hit points before the health level's bonus

    void Initialize() override;
    void SetAggression(const engine::Ref<BaseFighter>& target) override;
    void SetUpTags() override;

private:
    void OnPrepared(bool keepsStats) override;
    void ApplyStats();

    engine::Ref<AdvancedFightController> fightController;
};

class PlayerFighter final : public BaseFighter {
    ENGINE_TYPE(PlayerFighter)
public:
    static constexpr int NameTextID = 23106;

    void Initialize() override;
    void SetControllable(bool isControllable);

private:
    void OnPrepared(bool) override;

    engine::Ref<PlayerController> playerController;
};

}
