#pragma once
#include "agents/AgentComponent.h"
#include "player/AttributeData.h"

namespace App {

/// What an agent's attributes add up to.
class AttributesManager final : public SimpleAgentComponent<Agent> {
public:
    AgentComponentInitOrder OnGetInitOrder() const override { return AgentComponentInitOrder::CriticalPriority; }
    float GetAttributeValue(AttributeType type) const;             ///< absolute
    float GetAttributeValuePercentual(AttributeType type) const;   ///< as a fraction
};

}
