/*
 * Registers the quest mark manager with the engine, without authored fields.
 */
#include "gui/hud/QuestMarkManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::QuestMarkManager) {}
