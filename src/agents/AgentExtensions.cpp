/*
 * Answers questions about an agent through its runtime type and its attributes. Plain values come
 * from the attributes alone, while the percentual ones also add the boosters of a player. A
 * missing agent or missing attributes count as 0, so callers of the value methods need no check of
 * their own.
 */
#include "agents/AgentExtensions.h"
#include "agents/EnemyAgent.h"
#include "agents/PlayerAgent.h"
#include "engine/core/NotBuiltYet.h"
#include "player/progression/Boosters.h"

namespace App {

using engine::Ref;

bool AgentExtensions::IsPlayer(const Ref<Agent>& agent) { return agent.Is<PlayerAgent>(); }
bool AgentExtensions::IsHuman(const Ref<Agent>& agent) { return agent.Is<HumanAgent>(); }
bool AgentExtensions::IsEnemy(const Ref<Agent>& agent) { return agent.Is<EnemyAgent>(); }
bool AgentExtensions::IsAnimal(const Ref<Agent>&) { return engine::NotBuiltYet(); }
bool AgentExtensions::IsEnemyType(const Ref<Agent>&, EnemyType) { return engine::NotBuiltYet(); }
bool AgentExtensions::IsFriend(const Ref<Agent>&, const Ref<IAttackableObject>&) { return engine::NotBuiltYet(); }

float AgentExtensions::GetAttributeValue(const Ref<Agent>& agent, AttributeType type) {
    const auto attributes = agent ? agent->Attributes() : nullptr;
    return attributes ? attributes->GetValue(type, false) : 0;
}

// Only a PlayerAgent brings boosters; for other agents the attributes alone count.
float AgentExtensions::GetAttributeValuePercentual(const Ref<Agent>& agent, AttributeType type) {
    const auto player = agent.As<PlayerAgent>();
    return agent ? GetAttributeValuePercentual(agent->Attributes(), player ? player->BoosterAttributes() : nullptr, type) : 0;
}

// The parts are added, not multiplied: 0.1 from attributes and 0.25 from boosters give 0.35.
// Either may be null and then adds 0.
float AgentExtensions::GetAttributeValuePercentual(const Ref<AttributesManager>& attributes, const Ref<BoosterAttributesManager>& boosters, AttributeType type) {
    return (attributes ? attributes->GetValue(type, true) : 0) + (boosters ? boosters->GetValue(type, true) : 0);
}

// Both results are cleared first, so they are 0 without an agent, without attributes, or for
// AttributeType::None. Boosters are not included here.
void AgentExtensions::GetAttributeValues(const Ref<Agent>& agent, AttributeType type, float& value, float& percentual) {
    value = percentual = 0;
    const auto attributes = agent && type != AttributeType::None ? agent->Attributes() : nullptr;
    if (attributes) attributes->GetValues(type, value, percentual);
}

bool AgentExtensions::IsRagdolled(const Ref<Agent>&) { return engine::NotBuiltYet(); }
bool AgentExtensions::SetRagdollState(const Ref<Agent>&, bool) { return engine::NotBuiltYet(); }
bool AgentExtensions::SetRecoverFromRagdoll(const Ref<Agent>&, bool) { return engine::NotBuiltYet(); }
bool AgentExtensions::SetRagdollStandUpTimer(const Ref<Agent>&, float) { return engine::NotBuiltYet(); }

}
