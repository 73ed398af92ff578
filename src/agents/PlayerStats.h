/*
 * Two agent components that each give one reading, on different scales, so the two cannot be
 * compared directly.
 */
#pragma once
#include "agents/AgentComponent.h"

namespace App {

class Armor final : public AgentComponent {
    ENGINE_TYPE(Armor)
public:
    float CurrentArmor() const;            ///< points
};

class EnergyScript final : public UpdatableAgentComponent {
    ENGINE_TYPE(EnergyScript)
public:
    float GetCurrentEnergy() const;        ///< 0..1
};

}
