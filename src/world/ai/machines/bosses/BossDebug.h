#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace App {

class AttackConditionBase;
class Boss;
class BossBlackboard;
class BossManager;
class BossSpecialAttacksManager;
class BossTargetManager;
class ISpecialAttackType;

/// Developer overlay: the boss's target and the conditions of its special attacks. C shows and hides it.
class BossDebug final : public engine::Component {
    ENGINE_TYPE(BossDebug)
public:
    /// They belong to the boss of the running fight; the overlay rests once that boss is gone.
    void Init(BossTargetManager* targetManager, BossSpecialAttacksManager* specialAttacksManager,
              BossBlackboard* blackboard);

    void NextSpecAttack() { StepAttack(1); }
    void PreviousSpecAttack() { StepAttack(-1); }
    /// The boss picks only the inspected attack from now on.
    void SetDebugAttack();
    void ResetDebugAttack();
    void SlowDownTime(float amount);

    engine::Ref<engine::Text> TargetText, SpecialAttackText, sharedHeaders, sharedValues, DebugedSpecialAttackText,
        DebugedSpecialAttack_ForcedCond, DebugedSpecialAttack_AttackCond, ConsoleForceCond_tostr,
        ConsoleAttackCond_tostr;
    int debugedSpecAttack = 0; ///< index of the inspected attack
    bool visible = true;

private:
    void OnFrame(float) override;
    /// Null without a boss that has special attacks.
    ISpecialAttackType* InspectedAttack() const;
    void StepAttack(int step);
    void ShowSharedConditions();
    void ShowTree(AttackConditionBase* root, engine::Text& result, engine::Text& tree);
    void Print(AttackConditionBase& condition, int level, std::string& text);

    engine::Ref<Boss> m_Boss;
    BossTargetManager* m_Targets = nullptr;
    BossSpecialAttacksManager* m_Specials = nullptr;
    BossBlackboard* m_Blackboard = nullptr;
};

}
