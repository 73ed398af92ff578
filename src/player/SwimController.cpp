/*
 * Describes SwimController to the engine with no fields listed, so its oxygen values and running
 * flag are not part of the description, and defines the swimming methods out of line.
 */
#include "player/SwimController.h"
#include "agents/Water.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::SwimController) {}

namespace App {

void SwimController::Run() { engine::NotBuiltYet(); }
void SwimController::Stop() { engine::NotBuiltYet(); }
void SwimController::Control(bool, bool, bool, float, float) { engine::NotBuiltYet(); }
bool SwimController::Runnable() { return engine::NotBuiltYet(); }
bool SwimController::IsUnderwater() const { return engine::NotBuiltYet(); }
bool SwimController::WalkingInWater() const { return engine::NotBuiltYet(); }

}
