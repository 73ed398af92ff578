#include "agents/AgentExtensions.h"
#include "agents/EnemyAgent.h"
#include "agents/PlayerAgent.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

using engine::Ref;

bool AgentExtensions::IsPlayer(const Ref<Agent>& agent) { return agent.Is<PlayerAgent>(); }
bool AgentExtensions::IsHuman(const Ref<Agent>& agent) { return agent.Is<HumanAgent>(); }
bool AgentExtensions::IsEnemy(const Ref<Agent>& agent) { return agent.Is<EnemyAgent>(); }
bool AgentExtensions::IsAnimal(const Ref<Agent>&) { return engine::NotBuiltYet(); }
bool AgentExtensions::IsEnemyType(const Ref<Agent>&, EnemyType) { return engine::NotBuiltYet(); }
bool AgentExtensions::IsFriend(const Ref<Agent>&, const Ref<IAttackableObject>&) { return engine::NotBuiltYet(); }
float AgentExtensions::GetAttributeValue(const Ref<Agent>&, AttributeType) { return engine::NotBuiltYet(); }
float AgentExtensions::GetAttributeValuePercentual(const Ref<Agent>&, AttributeType) { return engine::NotBuiltYet(); }
float AgentExtensions::GetAttributeValuePercentual(const Ref<AttributesManager>&, const Ref<BoosterAttributesManager>&, AttributeType) { return engine::NotBuiltYet(); }
void AgentExtensions::GetAttributeValues(const Ref<Agent>&, AttributeType, float&, float&) { engine::NotBuiltYet(); }
bool AgentExtensions::IsRagdolled(const Ref<Agent>&) { return engine::NotBuiltYet(); }
bool AgentExtensions::SetRagdollState(const Ref<Agent>&, bool) { return engine::NotBuiltYet(); }
bool AgentExtensions::SetRecoverFromRagdoll(const Ref<Agent>&, bool) { return engine::NotBuiltYet(); }
bool AgentExtensions::SetRagdollStandUpTimer(const Ref<Agent>&, float) { return engine::NotBuiltYet(); }

}
