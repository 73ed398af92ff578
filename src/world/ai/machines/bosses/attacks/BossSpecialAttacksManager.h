#pragma once
#include "world/ai/machines/bosses/attacks/AttackConditions.h"

namespace App {

class BossAIController;
class BossBlackboard;
class BossTailsManager;

/// Chooses the boss's special attacks: at random when the controller asks, and by priority when one is forced.
class BossSpecialAttacksManager {
public:
    static constexpr float forcedActivationFrequencyCheck = 0.25f; ///< seconds

    /// `tailsManager` may be empty.
    BossSpecialAttacksManager(const engine::Ref<Boss>& boss, BossTargetManager& targetManager,
                              BossBlackboard& blackboard, BossAIController& aiController,
                              const engine::Ref<BossTailsManager>& tailsManager);

    /// Starts every cooldown.
    void InitializeSpecialAttacks();
    void DeinitializeSpecialAttacks();
    void RefreshSharedConditions();

    /// Five draws; the first whose conditions hold is set.
    void RandomPickSpecialAttack();
    /// The forced pick, at most four times a second.
    void Update();
    void ForceUpdate();
    void SetSpecialAttack(ISpecialAttackType* attack);
    bool ValidateConditions(ISpecialAttackType* attack);
    bool ValidateForcedSpecialAttack(ISpecialAttackType* attack);
    /// Against the current target; initialises the condition first if need be.
    bool Validate(AttackConditionBase& condition, ISpecialAttackType* attack);
    void DebugShared() const {}

    // The costly tests, made once for each pick against the current target
    bool SHARED_RaycastCondition = false;
    float SHARED_Distance = 0; ///< metres
    bool SHARED_NavmeshableCondition = false;
    float SHARED_NavmeshDistance = 0; ///< metres; 0 without a path
    bool SHARED_OnlyPlayerCondition = false;
    bool SHARED_PlayerClimbingCondition = false;
    bool SHARED_TargetInMilitaryVehicleCondition = false;
    bool SHARED_BossLowHealthCondition = false;
    bool SHARED_TailsSpecialAttackCondition = false;

    ISpecialAttackType* debugSpecialAttack = nullptr; ///< the only one that is picked while it is set

private:
    void InitializeSharedConditions();
    void DeinitializeSharedConditions();
    std::array<AttackConditionBase*, 9> SharedConditions();
    bool PickForced(const engine::List<ISpecialAttackType*>& group);

    engine::Ref<Boss> boss;
    BossTargetManager& targetManager;
    BossBlackboard& blackboard;
    BossAIController& aiController;
    engine::Ref<BossTailsManager> tailsManager;
    double forceActivationTimer = 0; ///< game time of the next forced pick
    DurationTimer m_SharedAge;       ///< runs while the shared results are fresh
    engine::Ref<engine::Sceneling> m_SharedTarget;

    RaycastCondition raycastCondition;
    DistanceCondition distanceCondition;
    NavmeshableCondition navmeshableCondition;
    NavmeshDistanceCondition navmeshDistanceCondition;
    OnlyPlayerCondition onlyPlayerCondition;
    PlayerClimbingCondition playerClimbingCondition;
    TargetInMilitaryVehicleCondition targetMilitaryVehicleCondition;
    BossLowHealthCondition bossLowHealthCondition;
    TailsSpecialAttackCondition tailsSpecialAttackCondition;
};

}
