/*
 * Carries the fight code's orders to a computer fighter. The setters write difficulty, readiness,
 * destination and opponent into the blackboards. If the agent has a fight module, OnUpdate also
 * hands it the opponent and switches it on or off each frame, depending on whether the fighter can
 * fight at that moment. Despawning clears the module, and ResetBlackboards brings the orders back
 * to their starting values.
 */
#include "activities/prison/PrisonFighterAgent.h"
#include "activities/prison/FighterFightAIModule.h"
#include "engine/behaviour/BehaviourBlackboard.h"
#include "engine/core/Describe.h"
#include "world/ai/BehaviourTree.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/weapons/EnemyWeaponsComponent.h"

namespace App {

using engine::Payload, engine::Ref;

/// Fists only.
class PrisonFightEnemyWeaponsComponent final : public EnemyWeaponsComponent {
    ENGINE_TYPE(PrisonFightEnemyWeaponsComponent)
    void OnSpawned() override {}
};

void PrisonFighterAgent::OnInitialized() {
    EnemyAgent::OnInitialized();
    m_FightModule = GetAgentComponent<FighterFightAIModule>();
}

void PrisonFighterAgent::SetDifficulty(FightDifficulty difficulty) {
    BTBlackboard()->SetVariableValue("Difficulty", Payload(float(difficulty)));
    if (m_FightModule) m_FightModule->SetTimeDurations(difficulty);
}

// Readiness is kept twice, in the member for OnUpdate and on the blackboard for the tree, so it
// should change only through this method.
void PrisonFighterAgent::SetReady(bool isReady) {
    m_IsReady = isReady;
    BTBlackboard()->SetVariableValue("IsReady", Payload(isReady));
}

void PrisonFighterAgent::SetDestination(engine::Vector3 destination) {
    BTBlackboard()->SetVariableValue(BTBlackboardVariables::Destination, destination);
}

// Stored as an IAttackableObject reference, the same type that Opponent asks for when it reads the
// key.
void PrisonFighterAgent::SetOpponent(const Ref<Agent>& opponent) {
    Blackboard()->SetValue(EnemyBlackboardKey::Target, Ref<IAttackableObject>(opponent));
}

Ref<IAttackableObject> PrisonFighterAgent::Opponent() const {
    return Blackboard()->GetValue<Ref<IAttackableObject>>(EnemyBlackboardKey::Target);
}

void PrisonFighterAgent::OnUpdate(float deltaTime) {
    EnemyAgent::OnUpdate(deltaTime);
    if (!m_FightModule) return;
    const auto opponent = Opponent().As<Agent>();
    // Being knocked into a ragdoll only pauses the module: its target stays, and it is enabled
    // again on the first update after the fighter has recovered.
    const bool isAble = m_IsReady && IsAlive() && !RagdollHelper()->Ragdolled();
    // The target is set only when it changes, not on every frame. A dead opponent is never set as
    // a new target.
    if (isAble && opponent && opponent->IsAlive() && m_FightModule->Target() != opponent->Sceneling())
        m_FightModule->SetTarget(opponent->Sceneling());
    m_FightModule->SetEnabled(isAble);
}

void PrisonFighterAgent::OnDespawn() {
    EnemyAgent::OnDespawn();
    if (!m_FightModule) return;
    m_FightModule->SetTarget({});
    m_FightModule->SetEnabled(false);
}

// The setters run after the reset because destination, readiness and difficulty live on the
// behaviour tree's blackboard, not on the one reset here. SetReady also brings m_IsReady back in
// line.
void PrisonFighterAgent::ResetBlackboards() {
    Blackboard()->ResetToDefault();
    SetDestination({});
    SetReady(false);
    SetDifficulty(FightDifficulty::Easy);
}

}

ENGINE_DESCRIBE(App::PrisonFighterAgent) {}
ENGINE_DESCRIBE(App::PrisonFightEnemyWeaponsComponent) {}
