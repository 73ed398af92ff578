#pragma once
#include "engine/assets/Asset.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/machines/AIStateMachine.h"
#include "world/ai/machines/VehicleAI.h"
#include "world/characters/damage/IParalyzable.h"

namespace engine {
class Animator;
class Blueprint;
}

namespace App {

class CreatureAIStateMachine;
class CreatureAttackBehaviour;
class CreatureTargetManager;
class Health;
class SmartPooler;

class CreatureBlackboard : public IBlackboard {
public:
    void ResetToDefault() override { IsAttacking = false; }

    bool IsAttacking = false; ///< the attack animation plays
};

/// What the AI of animals and dogs shares: the machine, the animator's parameters and the bite's timing.
class CreatureAIController : public AIController, public IAIEntity, public IParalyzable {
    ENGINE_TYPE(CreatureAIController)
public:
    CreatureAIController();
    ~CreatureAIController() override;

    engine::Ref<engine::Sceneling> Owner() const override { return Sceneling(); }
    ITargetManager* TargetManager() override;
    engine::Ref<engine::NavAgent> NavMeshAgent() const override { return navMeshAgent; }
    float Health() const override;
    CreatureBlackboard* Blackboard() override = 0;
    void Move(engine::Vector3) override {}
    void RotateTo(engine::Vector3 position) override;
    /// Starts the attack animation; the bite comes from there.
    void Attack(const engine::Ref<engine::Sceneling>& target) override;
    /// Until it dies, despawns or spawns again.
    void Paralyze(float seconds) override;

    AIState* CurrentState() const;

    // What the shared states ask. Speeds are metres per second.
    virtual float WalkSpeed() const = 0;
    virtual float RunSpeed() const = 0;
    virtual bool IsRagdolled() const { return false; }
    virtual void PlayChaseBark() = 0;
    virtual void AnnounceDeath() = 0;

protected:
    /// Overriders create `targetManager` and `stateMachine` before they call this.
    void OnInitialize() override;
    void OnSpawn(engine::Vector3 position) override { Spawn_Internal(position); }
    void OnDespawn() override;
    void OnUpdate() override;

    virtual engine::Ref<CreatureAttackBehaviour> FindAttackBehaviour() const = 0;
    virtual void PlayAttackCry() = 0;
    virtual void OnAttackHit() = 0;
    virtual void UpdateAnimState();
    void Spawn_Internal(engine::Vector3 position);
    void ShowImpact(const engine::Held<engine::Blueprint>& effect, engine::Vector3 targetPosition) const;

    engine::Ref<engine::NavAgent> navMeshAgent;
    engine::Ref<engine::Animator> animator;
    std::unique_ptr<CreatureAIStateMachine> stateMachine;
    std::unique_ptr<CreatureTargetManager> targetManager;

private:
    void SetAnimationCallbacks();
    void OnAttackEnter() { Blackboard()->IsAttacking = true; }
    void OnAttackExit() { Blackboard()->IsAttacking = false; }
    void OnAttackMoment() {
        if (!paralyzeTimer.Running()) OnAttackHit();
    }
    void EndParalysis();

    engine::Ref<App::Health> m_Health;
    engine::Ref<SmartPooler> smartPooler;
    bool isAttack = false; ///< an attack was ordered in this frame
    DurationTimer paralyzeTimer;
    bool m_WasStopped = false; ///< its navigation agent, before it was paralysed
};

}
