/*
 * Shows, frame by frame, why the boss does or does not choose a special attack. `Init` ties the
 * overlay to the current boss and its managers, and each later action goes through
 * `InspectedAttack`, which returns null once that boss is no longer the manager's. The index
 * chosen by stepping selects the attack whose two condition trees are validated and printed, and
 * the same attack can be forced on the special attacks manager.
 */
#include "world/ai/machines/bosses/BossDebug.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/BossManager.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/ai/machines/bosses/BossBlackboard.h"
#include "world/ai/machines/bosses/BossTargetManager.h"
#include "world/ai/machines/bosses/attacks/BossSpecialAttacksManager.h"

ENGINE_DESCRIBE(App::BossDebug) {
    ENGINE_FIELD(TargetText);
    ENGINE_FIELD(SpecialAttackText);
    ENGINE_FIELD(sharedHeaders);
    ENGINE_FIELD(sharedValues);
    ENGINE_FIELD(DebugedSpecialAttackText);
    ENGINE_FIELD(DebugedSpecialAttack_ForcedCond);
    ENGINE_FIELD(DebugedSpecialAttack_AttackCond);
    ENGINE_FIELD(ConsoleForceCond_tostr);
    ENGINE_FIELD(ConsoleAttackCond_tostr);
    type.Operation("NextSpecAttack", &App::BossDebug::NextSpecAttack);
    type.Operation("PreviousSpecAttack", &App::BossDebug::PreviousSpecAttack);
    type.Operation("SetDebugAttack", &App::BossDebug::SetDebugAttack);
    type.Operation("ResetDebugAttack", &App::BossDebug::ResetDebugAttack);
    type.Operation("SlowDownTime", &App::BossDebug::SlowDownTime);
}

namespace App {

static std::string DebugValue(bool value) { return value ? "True" : "False"; }
static std::string DebugValue(float value) { return engine::FormatFixed("{0}", value); }

static std::string ConditionsName(const ISpecialAttackType* attack) {
    // An attack is shown under the name of its condition tree; without a tree it reads "none",
    // just like no attack at all.
    return attack && attack->attackConditions ? attack->attackConditions->name : "none";
}

void BossDebug::Init(BossTargetManager* targetManager, BossSpecialAttacksManager* specialAttacksManager,
                     BossBlackboard* blackboard) {
    m_Boss = ServiceLocator::Get<BossManager>()->Boss();
    m_Targets = targetManager;
    m_Specials = specialAttacksManager;
    m_Blackboard = blackboard;
    // The new boss may have fewer attacks, so an old index could lie past the end of its list.
    debugedSpecAttack = 0;
}

ISpecialAttackType* BossDebug::InspectedAttack() const {
    // The comparison comes before the managers are used: they are plain pointers tied to the
    // remembered boss, and a null test alone would not show that its fight is over.
    const bool isCurrent = m_Boss && m_Boss == ServiceLocator::Get<BossManager>()->Boss();
    if (!isCurrent || !m_Targets || !m_Specials || !m_Blackboard || m_Boss->SpecialAttacks.IsEmpty()) return nullptr;
    return m_Boss->SpecialAttacks[debugedSpecAttack];
}

void BossDebug::StepAttack(int step) {
    if (!InspectedAttack()) return;
    const int count = m_Boss->SpecialAttacks.Count();
    // Adding the count keeps the left side from going negative when stepping back: from 0 of 5
    // attacks, (0 + 5 - 1) % 5 = 4. Stepping on from 4 gives 10 % 5 = 0.
    debugedSpecAttack = (debugedSpecAttack + count + step) % count;
}

void BossDebug::SetDebugAttack() {
    if (const auto attack = InspectedAttack()) m_Specials->debugSpecialAttack = attack;
}

void BossDebug::ResetDebugAttack() {
    // The attack itself is not needed here; the test makes sure that `m_Specials` still belongs to
    // the running fight.
    if (InspectedAttack()) m_Specials->debugSpecialAttack = nullptr;
}

// The amount is a factor of normal speed: 0.5 runs the game at half speed and 1 restores it.
void BossDebug::SlowDownTime(float amount) { engine::Time::SetScale(amount); }

void BossDebug::OnFrame(float) {
    if (engine::Input::WentDown(engine::KeyCode::C)) visible = !visible;
    // Hidden means moved far aside, not switched off, so this method keeps running and can see the
    // key that brings the overlay back.
    Sceneling()->SetPosition({visible ? 0.0f : -5000.0f, 0, 0});
    const auto attack = InspectedAttack();
    // Without an attack to inspect, the texts keep what they last showed.
    if (!attack) return;
    TargetText->SetText(m_Targets->Target() ? std::string(m_Targets->Target()->Name()) : "none");
    SpecialAttackText->SetText(ConditionsName(m_Blackboard->ActiveSpecialAttack()));
    DebugedSpecialAttackText->SetText(ConditionsName(attack));
    ShowSharedConditions();
    ShowTree(attack->forceCheckWhen.Get(), *DebugedSpecialAttack_ForcedCond, *ConsoleForceCond_tostr);
    ShowTree(attack->attackConditions.Get(), *DebugedSpecialAttack_AttackCond, *ConsoleAttackCond_tostr);
}

void BossDebug::ShowSharedConditions() {
    std::string headers, values;
    // Adds one line to each column, so that a header and its value stay level. The type of the
    // value picks the `DebugValue` overload.
    const auto add = [&](const std::string& header, auto value) {
        headers += header + ":\n";
        values += DebugValue(value) + "\n";
    };
    add("Raycast", m_Specials->SHARED_RaycastCondition);
    add("Distance", m_Specials->SHARED_Distance);
    add("Navmeshable", m_Specials->SHARED_NavmeshableCondition);
    add("NavmeshDistance", m_Specials->SHARED_NavmeshDistance);
    add("OnlyPlayer", m_Specials->SHARED_OnlyPlayerCondition);
    add("PlayerClimbing", m_Specials->SHARED_PlayerClimbingCondition);
    add("TargetInMilitaryVehicle", m_Specials->SHARED_TargetInMilitaryVehicleCondition);
    add("BossLowHealth", m_Specials->SHARED_BossLowHealthCondition);
    add("TailsSpecialAttack", m_Specials->SHARED_TailsSpecialAttackCondition);
    sharedHeaders->SetText(headers);
    sharedValues->SetText(values);
}

void BossDebug::ShowTree(AttackConditionBase* root, engine::Text& result, engine::Text& tree) {
    std::string text;
    if (root) Print(*root, -1, text);
    tree.SetText(text);
    // `result` gets the verdict of the whole tree, while `tree` gets a line for each condition in
    // it.
    result.SetText(root ? DebugValue(m_Specials->Validate(*root, InspectedAttack())) : "none");
}

void BossDebug::Print(AttackConditionBase& condition, int level, std::string& text) {
    text += text.empty() ? "  " : "\n";
    // The root arrives with level -1, so it and its direct children get no level indent; their
    // children get 2 spaces, the next level 4.
    text.append(size_t(std::max(level, 0)) * 2, ' ');
    // Each condition is validated by itself, so the output shows which child decides its parent's
    // result.
    text += "[" + condition.TypeName() + "] : " + DebugValue(m_Specials->Validate(condition, InspectedAttack()));
    if (const auto cooldown = dynamic_cast<const CooldownCondition*>(&condition))
        text += " " + DebugValue(cooldown->GetRemainingTime()) + "s";
    // Goes depth first, so a condition's children follow directly below it.
    if (const auto logic = dynamic_cast<const ILogicOperator*>(&condition))
        for (const auto& child : logic->GetConditions()) Print(*child, level + 1, text);
}

}
