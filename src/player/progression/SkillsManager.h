#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// The skills that the hero has learned.
class SkillsManager final : public SimpleAgentComponent<PlayerAgent> {};

}
