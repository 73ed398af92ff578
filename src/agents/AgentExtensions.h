#pragma once
#include "engine/core/Ref.h"

namespace App {

enum class AttributeType : int32_t;
class PlayerAgent;

struct AgentExtensions {
    /// How much skills and boosters add, as a fraction; 0 without an agent.
    static float GetAttributeValuePercentual(const engine::Ref<PlayerAgent>& agent, AttributeType type);
};

}
