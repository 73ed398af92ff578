/*
 * An agent component that asks for the LowPriority place in the order of initialization.
 */
#pragma once
#include "agents/Agent.h"

namespace App {

/// Hears noises for somebody's mind.
class EarsSensor final : public SimpleAgentComponent<Agent> {
    AgentComponentInitOrder OnGetInitOrder() const override { return AgentComponentInitOrder::LowPriority; }
    void OnInitialize() override;
};

}
