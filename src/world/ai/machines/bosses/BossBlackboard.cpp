/*
 * Tracks which special attack is active and the pause that may follow it, which together hold back
 * new actions.
 */
#include "world/ai/machines/bosses/BossBlackboard.h"
#include "world/ai/machines/bosses/attacks/AttackConditions.h"

namespace App {

void BossBlackboard::SetActiveSpecialAttack(ISpecialAttackType* attack) {
    // Reads the outgoing attack's delay, so it must run before `activeSpecialAttack` is
    // overwritten.
    if (!attack && activeSpecialAttack && activeSpecialAttack->WaitAfterDelay != 0 && WaitAfterDelayEnabled)
        waitAfterSpecialAttackTimer.Run(activeSpecialAttack->WaitAfterDelay);
    activeSpecialAttack = attack;
    AnimationID = attack ? attack->GetAnimationID() : 0;
    if (!attack) return;
    for (const auto& tree : {attack->forceCheckWhen, attack->attackConditions})
        if (tree) tree->OnConditionAccepted();
}

void BossBlackboard::ResetToDefault() {
    IsAttacking = IsRoaring = false;
    SetActiveSpecialAttack(nullptr);
    // Clearing the attack above may have started this timer.
    waitAfterSpecialAttackTimer.Stop();
}

}
