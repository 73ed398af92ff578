/*
 * Describes the prison fight components to the engine, without fields.
 */
#include "activities/side/prison/PrisonFightManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::BaseFighter) {}
ENGINE_DESCRIBE(App::PlayerFighter) {}
ENGINE_DESCRIBE(App::PrisonFightManager) {}
