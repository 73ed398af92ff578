#pragma once
#include "world/ai/machines/AIStateMachine.h"

namespace App {

/// The states of AI tanks and mechs: idle, go to weapon range, attack and dead. An airborne mech deploys first.
class ArmyAIStateMachine final : public AIStateMachine {
public:
    ArmyAIStateMachine(IAIEntity& entity, bool isAirborne) : AIStateMachine(entity), isAirborne(isAirborne) {}

private:
    AIState* DefaultState() const override { return defaultState; }
    void GenerateStates(StateList& states) override;

    bool isAirborne;
    AIState* defaultState = nullptr;
};

}
