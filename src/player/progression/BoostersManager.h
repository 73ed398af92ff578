/*
 * Declares a player component that is tied to one save entity and asks for very low priority when
 * the agent's components are initialised.
 */
#pragma once
#include "agents/AgentComponent.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

class PlayerSaveEntity;

/// Runs the boosters that the hero takes.
class BoostersManager final : public SimpleAgentComponent<PlayerAgent> {
public:
    // The save is held by reference, so it must outlive this component.
    explicit BoostersManager(PlayerSaveEntity& save) : m_Save(save) {}
    AgentComponentInitOrder OnGetInitOrder() const override { return AgentComponentInitOrder::VeryLowPriority; }
    void UnsubscribeMessages() { engine::NotBuiltYet(); }

private:
    [[maybe_unused]] PlayerSaveEntity& m_Save;
};

}
