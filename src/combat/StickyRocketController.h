/*
 * Declares a player component with separate checks for sticking a rocket and launching it.
 */
#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Plants and launches sticky rockets.
class StickyRocketController final : public UpdatablePlayerAgentComponent {
    ENGINE_TYPE(StickyRocketController)
public:
    bool CanStick() const;
    bool CanLaunch() const;
};

}
