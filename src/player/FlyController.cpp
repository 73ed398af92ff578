/*
 * Describes FlyController to the engine with no fields listed, and defines out of line the flying
 * methods that the header only declares.
 */
#include "player/FlyController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::FlyController) {}

namespace App {

bool FlyController::Running() const { return engine::NotBuiltYet(); }
bool FlyController::Runnable() const { return engine::NotBuiltYet(); }
void FlyController::Run() { engine::NotBuiltYet(); }
void FlyController::Stop() { engine::NotBuiltYet(); }
void FlyController::Control(bool, bool, bool, float, float) { engine::NotBuiltYet(); }

}
