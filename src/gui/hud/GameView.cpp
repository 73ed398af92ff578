/*
 * Describes the view component to the engine, with no authored fields.
 */
#include "gui/hud/GameView.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::GameView) {}

bool App::GameView::VehicleAvailable() const { return engine::NotBuiltYet(); }
