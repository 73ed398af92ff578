#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/machines/bosses/attacks/SpecialAttackTypes.h"

namespace App {

class BossBlackboard final : public IBlackboard {
public:
    ISpecialAttackType* ActiveSpecialAttack() const { return activeSpecialAttack; }
    /// Setting one restarts its cooldowns; clearing it may start the wait after it.
    void SetActiveSpecialAttack(ISpecialAttackType* attack);
    bool IsSpecialAttack() const { return activeSpecialAttack; }
    bool IsMagic() const { return Is(SpecialAttackAnimationType::Magic); }
    bool IsCharging() const { return Is(SpecialAttackAnimationType::Charge); }
    bool IsTailAttack() const { return Is(SpecialAttackAnimationType::TailAttack); }
    /// Asked before the boss starts anything new.
    bool CannotInterruptAnimation() const {
        return IsAttacking || IsRoaring || activeSpecialAttack || waitAfterSpecialAttackTimer.InProgress();
    }
    void ResetToDefault() override;

    bool IsAttacking = false; ///< a melee animation plays
    bool IsRoaring = false;
    bool WaitAfterDelayEnabled = true;
    int AnimationID = 0; ///< of the active special attack

private:
    bool Is(SpecialAttackAnimationType type) const {
        return activeSpecialAttack && activeSpecialAttack->animationType() == type;
    }

    ISpecialAttackType* activeSpecialAttack = nullptr; ///< owned by the boss
    DurationTimer waitAfterSpecialAttackTimer;
};

}
