/*
 * Describes the asset's single list of minigame types to the engine.
 */
#include "foundation/settings/catalogues/AerialMinigamesSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AerialMinigamesSettings) { ENGINE_FIELD(aerialMinigameTypes); }
