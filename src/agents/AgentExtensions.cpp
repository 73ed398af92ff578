#include "agents/AgentExtensions.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

float AgentExtensions::GetAttributeValuePercentual(const engine::Ref<PlayerAgent>&, AttributeType) { return engine::NotBuiltYet(); }

}
