/*
 * Describes AbilityEffect to the engine with an empty field list, so it names no fields.
 */
#include "abilities/AbilityEffect.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AbilityEffect) {}

void App::AbilityEffect::Activate(const engine::Ref<engine::Sceneling>&, const engine::Ref<engine::Sceneling>&, const Deactivated&) { engine::NotBuiltYet(); }
