/*
 * Picks the boss's next special attack and hands it to the blackboard. There are two ways in:
 * random draws on request, and a timed search through the priority groups for an attack whose
 * force conditions hold. Both refresh the SHARED_ results for the current target before they test
 * an attack's condition trees, and both end in SetSpecialAttack. InitializeSpecialAttacks binds
 * the shared conditions and the trees beforehand, and DeinitializeSpecialAttacks undoes that.
 */
#include "world/ai/machines/bosses/attacks/BossSpecialAttacksManager.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/ai/machines/bosses/BossAIController.h"
#include "world/ai/machines/bosses/BossTargetManager.h"
#include "world/ai/machines/bosses/attacks/BossTailsManager.h"

namespace App {

using engine::Ref;

std::string ISpecialAttackType::ToString() const {
    // animationType() is the index, so the names must keep the order of its values.
    static constexpr const char* Kinds[] = {"MagicAttackType", "ChargeAttackType", "TailsAttackType"};
    return attackConditions ? attackConditions->name : Kinds[int(animationType())];
}

BossSpecialAttacksManager::BossSpecialAttacksManager(const Ref<Boss>& boss, BossTargetManager& targetManager,
                                                     BossBlackboard& blackboard, BossAIController& aiController,
                                                     const Ref<BossTailsManager>& tailsManager)
    : boss(boss),
      targetManager(targetManager),
      blackboard(blackboard),
      aiController(aiController),
      tailsManager(tailsManager) {}

// Setup and teardown both walk this list, but RefreshSharedConditions names its conditions one by
// one: a new condition needs a place in both.
std::array<AttackConditionBase*, 9> BossSpecialAttacksManager::SharedConditions() {
    return {&raycastCondition,
            &distanceCondition,
            &navmeshableCondition,
            &navmeshDistanceCondition,
            &onlyPlayerCondition,
            &playerClimbingCondition,
            &targetMilitaryVehicleCondition,
            &bossLowHealthCondition,
            &tailsSpecialAttackCondition};
}

void BossSpecialAttacksManager::InitializeSharedConditions() {
    for (AttackConditionBase* condition : SharedConditions())
        condition->Initialize(boss, nullptr, &targetManager, nullptr);
}

void BossSpecialAttacksManager::DeinitializeSharedConditions() {
    for (AttackConditionBase* condition : SharedConditions()) condition->Deinitialize();
}

void BossSpecialAttacksManager::InitializeSpecialAttacks() {
    InitializeSharedConditions();
    for (ISpecialAttackType* attack : boss->SpecialAttacks)
        for (const auto& tree : {attack->attackConditions, attack->forceCheckWhen}) {
            if (!tree) continue;
            tree->Initialize(boss, attack, &targetManager, this);
            tree->ResetCooldowns(attack);
        }
}

void BossSpecialAttacksManager::DeinitializeSpecialAttacks() {
    DeinitializeSharedConditions();
    for (ISpecialAttackType* attack : boss->SpecialAttacks)
        for (const auto& tree : {attack->attackConditions, attack->forceCheckWhen}) {
            if (!tree) continue;
            tree->Deinitialize();
            tree->ResetCooldowns(attack);
        }
}

void BossSpecialAttacksManager::RefreshSharedConditions() {
    // Target and age are noted together: RandomPickSpecialAttack reuses the results for up to 0.25
    // s while the target stays the same, whereas Update refreshes them at each check.
    const auto target = m_SharedTarget = targetManager.Target();
    m_SharedAge.Run(forcedActivationFrequencyCheck);
    SHARED_RaycastCondition = raycastCondition.Validate(target);
    SHARED_NavmeshableCondition = navmeshableCondition.Validate(target);
    SHARED_OnlyPlayerCondition = onlyPlayerCondition.Validate(target);
    SHARED_PlayerClimbingCondition = playerClimbingCondition.Validate(target);
    SHARED_TargetInMilitaryVehicleCondition = targetMilitaryVehicleCondition.Validate(target);
    SHARED_BossLowHealthCondition = bossLowHealthCondition.Validate(target);
    SHARED_TailsSpecialAttackCondition = tailsSpecialAttackCondition.Validate(target);
    SHARED_Distance = target ? Distance(target->Position(), boss->Position()) : 0;
    // Called for the path it measures. The verdict is dropped, and the length is read just below.
    navmeshDistanceCondition.Validate(target);
    SHARED_NavmeshDistance = SHARED_NavmeshableCondition ? navmeshDistanceCondition.GetPathLength() : 0;
}

void BossSpecialAttacksManager::RandomPickSpecialAttack() {
    constexpr int Draws = 5;
    // Asked in every frame until an attack is set: a long sweep and two path searches each time would be too much.
    if (!m_SharedAge.InProgress() || m_SharedTarget != targetManager.Target()) RefreshSharedConditions();
    if (boss->SpecialAttacks.IsEmpty()) return;
    // Set without a look at its conditions, unlike in Update.
    if (debugSpecialAttack) return SetSpecialAttack(debugSpecialAttack);
    // Draws may repeat, so a valid attack can be missed. With one valid attack among ten equally
    // likely ones, five draws find it with a chance of 1 - 0.9^5, about 41%. If none is found,
    // nothing is set.
    for (int draw = 0; draw < Draws; ++draw) {
        ISpecialAttackType* attack = CollectionExtensions::GetRandomElement(boss->SpecialAttacks);
        if (ValidateConditions(attack)) return SetSpecialAttack(attack);
    }
}

void BossSpecialAttacksManager::Update() {
    // A check held back by an animation doesn't move the timer, so it is made in the first frame
    // that allows it.
    if (engine::Time::Now() <= forceActivationTimer || blackboard.CannotInterruptAnimation() ||
        aiController.IsPlayingSpecialAnimation() || boss->SpecialAttacks.IsEmpty())
        return;
    RefreshSharedConditions();
    if (debugSpecialAttack) {
        if (ValidateConditions(debugSpecialAttack)) SetSpecialAttack(debugSpecialAttack);
        return;
    }
    // Lower numbers go first, and numbers without a group are passed over. One success ends the
    // search.
    for (int priority = 0; priority <= boss->MaxOrderPriorityNumber; ++priority)
        if (const auto* group = boss->OrderedSpecialAttacks.Find(priority); group && PickForced(*group)) break;
    forceActivationTimer = engine::Time::Now() + forcedActivationFrequencyCheck;
}

bool BossSpecialAttacksManager::PickForced(const engine::List<ISpecialAttackType*>& group) {
    // One toss sets the direction for the whole group. Three attacks are tried as 0, 1, 2 or as 2,
    // 1, 0, so the middle one gets its turn when the end tried first fails.
    const bool isForward = engine::Random::Value() > 0.5f;
    for (size_t i = 0; i < group.size(); ++i) {
        ISpecialAttackType* attack = group[isForward ? i : group.size() - 1 - i];
        if (!ValidateForcedSpecialAttack(attack)) continue;
        SetSpecialAttack(attack);
        return true;
    }
    return false;
}

void BossSpecialAttacksManager::ForceUpdate() {
    // Lifts only the wait between checks; the other conditions at the top of Update still apply.
    forceActivationTimer = 0;
    Update();
}

void BossSpecialAttacksManager::SetSpecialAttack(ISpecialAttackType* attack) {
    // HasTarget comes first so that an empty target can't match an empty player.
    blackboard.WaitAfterDelayEnabled = targetManager.HasTarget() && targetManager.Target() == boss->PlayerObject();
    blackboard.SetActiveSpecialAttack(attack); // which restarts its cooldowns
    // Asked once the blackboard has the new attack, since the answer depends on it.
    if (tailsManager && blackboard.IsTailAttack()) tailsManager->Use();
}

bool BossSpecialAttacksManager::Validate(AttackConditionBase& condition, ISpecialAttackType* attack) {
    if (!condition.Initialized) condition.Initialize(boss, attack, &targetManager, this);
    return condition.Validate(targetManager.Target());
}

bool BossSpecialAttacksManager::ValidateConditions(ISpecialAttackType* attack) {
    return !attack->attackConditions || Validate(*attack->attackConditions, attack);
}

bool BossSpecialAttacksManager::ValidateForcedSpecialAttack(ISpecialAttackType* attack) {
    // The reverse of ValidateConditions, where a missing tree means yes: without forceCheckWhen an
    // attack is not forced. Its ordinary conditions must hold as well.
    return attack->forceCheckWhen && Validate(*attack->forceCheckWhen, attack) && ValidateConditions(attack);
}

}
