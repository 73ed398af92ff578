/*
 * Describes the aerial minigame catalogue, whose one field lists the minigame types.
 */
#include "settings/catalogues/AerialMinigamesSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AerialMinigamesSettings) { type.Field("aerialMinigameTypes", &AerialMinigamesSettings::aerialMinigameTypes); }
