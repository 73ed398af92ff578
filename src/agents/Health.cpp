/*
 * Describes Health to the engine with no fields, so neither a health value nor the listeners are
 * part of the description; those who want to hear of damage or death subscribe through OnDamage()
 * and OnDie().
 */
#include "agents/Health.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::Health) {}

namespace App {

void Health::ResetHealth(float) { engine::NotBuiltYet(); }
void Health::Deinitialize() { engine::NotBuiltYet(); }
float Health::GetCurrentHealth() const { return engine::NotBuiltYet(); }
bool Health::Dead() const { return engine::NotBuiltYet(); }
void Health::Heal(float) { engine::NotBuiltYet(); }
void Health::HealToMaximum() { engine::NotBuiltYet(); }
void Health::Kill(const engine::Ref<engine::Sceneling>&, DamageTypes, float) { engine::NotBuiltYet(); }

}
