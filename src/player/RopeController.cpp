/*
 * Describes RopeController to the engine with no fields listed, and defines out of line the rope
 * methods that the header only declares.
 */
#include "player/RopeController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::RopeController) {}

namespace App {

bool RopeController::Running() const { return engine::NotBuiltYet(); }
bool RopeController::TryFindTargetPosition(engine::RayHit&) const { return engine::NotBuiltYet(); }
void RopeController::Run(const engine::RayHit&) { engine::NotBuiltYet(); }
void RopeController::Stop() { engine::NotBuiltYet(); }
RopeResult RopeController::Control(bool, bool) { return engine::NotBuiltYet(); }

}
