/*
 * Describes GlideController to the engine with no fields listed, and defines out of line the
 * gliding methods that the header only declares.
 */
#include "player/GlideController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::GlideController) {}

namespace App {

bool GlideController::Running() const { return engine::NotBuiltYet(); }
bool GlideController::Runnable() const { return engine::NotBuiltYet(); }
void GlideController::Run() { engine::NotBuiltYet(); }
void GlideController::Stop() { engine::NotBuiltYet(); }
void GlideController::Control(engine::Vector3&) { engine::NotBuiltYet(); }

}
