/*
 * Answers questions about a character from its runtime class, settings and attribute managers, and
 * passes ragdoll commands to the components that carry them out. Nothing is stored here: each call
 * looks up what it needs on the agent, and a missing part counts as false or zero. Prices build on
 * the percentual attribute, which for the hero also takes in his boosters.
 */
#include "world/characters/AgentExtensions.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/util/time/MathHelper.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/player/progression/BoosterAttributesManager.h"

namespace App {

using engine::Ref;

bool AgentExtensions::IsPlayer(const Ref<Agent>& agent) { return agent.Is<PlayerAgent>(); }
bool AgentExtensions::IsHuman(const Ref<Agent>& agent) { return agent.Is<HumanAgent>(); }
bool AgentExtensions::IsEnemy(const Ref<Agent>& agent) { return agent.Is<EnemyAgent>(); }
bool AgentExtensions::IsAnimal(const Ref<Agent>& agent) { return agent.Is<Animal>(); }

bool AgentExtensions::IsEnemyType(const Ref<Agent>& agent, EnemyType type) {
    // Settings are read only once the agent is known to be an enemy, so null is not dereferenced;
    // settings of another class give false.
    const auto settings = IsEnemy(agent) ? agent->Settings().As<EnemySettingsItem>() : nullptr;
    return settings && settings->type == type;
}

// The order of the tests decides. Animals are friends with everyone, on either side. Quest guard
// and gangster are then singled out, because both are enemy agents and the last test would make
// them friends, as it does an ordinary cop and a gangster.
bool AgentExtensions::IsFriend(const Ref<Agent>& agent, const Ref<IAttackableObject>& attacker) {
    if (!agent) return false;
    if (agent.Is<Animal>() || attacker.Is<Animal>()) return true;
    if (agent.Is<CopQuestGuardAgent>() && attacker.Is<GangsterEnemyAgent>()) return false;
    if (agent.Is<GangsterEnemyAgent>() && attacker.Is<CopQuestGuardAgent>()) return false;
    return (agent.Is<EnemyAgent>() && attacker.Is<EnemyAgent>()) ||
           (agent.Is<PlayerAgent>() && attacker.Is<PlayerAgent>());
}

float AgentExtensions::GetAttributeValue(const Ref<Agent>& agent, AttributeType type) {
    const auto attributes = agent ? agent->Attributes() : nullptr;
    return attributes ? attributes->GetValue(type, false) : 0;
}

float AgentExtensions::GetAttributeValuePercentual(const Ref<Agent>& agent, AttributeType type) {
    const auto player = agent.As<PlayerAgent>();
    return agent
               ? GetAttributeValuePercentual(agent->Attributes(), player ? player->BoosterAttributes() : nullptr, type)
               : 0;
}

float AgentExtensions::GetAttributeValuePercentual(const Ref<AttributesManager>& attributes,
                                                   const Ref<BoosterAttributesManager>& boosters, AttributeType type) {
    // The fractions are added, not multiplied: 0.1 from attributes and 0.05 from boosters give
    // 0.15.
    return (attributes ? attributes->GetValue(type, true) : 0) + (boosters ? boosters->GetValue(type, true) : 0);
}

void AgentExtensions::GetAttributeValues(const Ref<Agent>& agent, AttributeType type, float& value, float& percentual) {
    // Cleared first, so `None`, a null agent or one without attributes yields zeros. Boosters are
    // not counted here.
    value = percentual = 0;
    const auto attributes = agent && type != AttributeType::None ? agent->Attributes() : nullptr;
    if (attributes) attributes->GetValues(type, value, percentual);
}

int AgentExtensions::PriceFor(const Ref<Agent>& agent, int price, AttributeType type) {
    if (type == AttributeType::None) return price;
    // The change is cut towards zero before it is added: at -0.15 a price of 99 changes by -14.85,
    // cut to -14, and becomes 85.
    return MathHelper::Truncate(price + std::trunc(double(GetAttributeValuePercentual(agent, type) * float(price))));
}

bool AgentExtensions::IsRagdolled(const Ref<Agent>& agent) {
    // A human hands over his helper directly; other agents are searched for one.
    const auto* const human = dynamic_cast<const HumanAgent*>(&*agent);
    const auto ragdoll = human ? human->RagdollHelper() : agent->GetAgentComponent<RagdollHelper>();
    return ragdoll && ragdoll->Ragdolled();
}

bool AgentExtensions::SetRagdollState(const Ref<Agent>& agent, bool isRagdolled) {
    const auto ragdoll = agent ? agent->GetAgentComponent<RagdollHelper>() : nullptr;
    if (ragdoll) ragdoll->SetRagdolled(isRagdolled);
    return bool(ragdoll);
}

bool AgentExtensions::SetRecoverFromRagdoll(const Ref<Agent>& agent, bool recover) {
    const auto interactor = agent ? agent->GetAgentComponent<RagdollInteractor>() : nullptr;
    // The component keeps the opposite sense, hence the negation.
    if (interactor) interactor->standUpBlocked = !recover;
    return bool(interactor);
}

bool AgentExtensions::SetRagdollStandUpTimer(const Ref<Agent>& agent, float seconds) {
    const auto interactor = agent ? agent->GetAgentComponent<RagdollInteractor>() : nullptr;
    if (interactor) interactor->SetStandUpTimer(seconds);
    return bool(interactor);
}

}
