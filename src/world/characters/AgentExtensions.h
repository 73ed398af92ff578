#pragma once
#include "engine/core/Ref.h"

namespace App {

enum class AttributeType : int32_t;
enum class EnemyType : int32_t;
class Agent;
class AttributesManager;
class BoosterAttributesManager;
class IAttackableObject;

/// Queries about characters. All but the state of a ragdoll accept null.
struct AgentExtensions {
    static bool IsPlayer(const engine::Ref<Agent>& agent);
    static bool IsEnemy(const engine::Ref<Agent>& agent);
    static bool IsHuman(const engine::Ref<Agent>& agent);
    static bool IsAnimal(const engine::Ref<Agent>& agent);
    static bool IsEnemyType(const engine::Ref<Agent>& agent, EnemyType type);
    static bool IsFriend(const engine::Ref<Agent>& agent, const engine::Ref<IAttackableObject>& attacker);

    static float GetAttributeValue(const engine::Ref<Agent>& agent, AttributeType type);
    /// As a fraction; boosters count for the hero.
    static float GetAttributeValuePercentual(const engine::Ref<Agent>& agent, AttributeType type);
    static float GetAttributeValuePercentual(const engine::Ref<AttributesManager>& attributes,
                                             const engine::Ref<BoosterAttributesManager>& boosters, AttributeType type);
    static void GetAttributeValues(const engine::Ref<Agent>& agent, AttributeType type, float& value,
                                   float& percentual);

    /// The price with that attribute applied; unchanged for `None`.
    static int PriceFor(const engine::Ref<Agent>& agent, int price, AttributeType type);

    static bool IsRagdolled(const engine::Ref<Agent>& agent);
    // False where the agent has no such part.
    static bool SetRagdollState(const engine::Ref<Agent>& agent, bool isRagdolled);
    static bool SetRecoverFromRagdoll(const engine::Ref<Agent>& agent, bool recover);
    static bool SetRagdollStandUpTimer(const engine::Ref<Agent>& agent, float seconds);
};

}
