/*
 * Gives the engine's type description the holders' ids and hand flag.
 */
#include "world/abilities/AbilityHolder.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AbilityHolder) { ENGINE_FIELD(abilities); }
ENGINE_DESCRIBE(App::BeamAbilityHolder) { ENGINE_FIELD(isHand); }
