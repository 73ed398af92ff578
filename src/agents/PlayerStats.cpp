/*
 * Describes the hero's Armor and EnergyScript components to the engine, both with no fields.
 */
#include "agents/PlayerStats.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::Armor) {}
ENGINE_DESCRIBE(App::EnergyScript) {}

namespace App {

float Armor::CurrentArmor() const { return engine::NotBuiltYet(); }
float EnergyScript::GetCurrentEnergy() const { return engine::NotBuiltYet(); }

}
