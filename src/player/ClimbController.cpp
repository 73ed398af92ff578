/*
 * Describes ClimbController to the engine with one field, bodyCenter, and defines out of line the
 * methods that the header only declares.
 */
#include "player/ClimbController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

// The quoted name is separate from the member, so renaming one does not carry over to the other.
ENGINE_DESCRIBE(App::ClimbController) { type.Field("bodyCenter", &ClimbController::bodyCenter); }

namespace App {

bool ClimbController::Running() const { return engine::NotBuiltYet(); }
bool ClimbController::Runnable() const { return engine::NotBuiltYet(); }
void ClimbController::Run() { engine::NotBuiltYet(); }
void ClimbController::RunForced(const engine::RayHit&) { engine::NotBuiltYet(); }
void ClimbController::Stop() { engine::NotBuiltYet(); }
void ClimbController::FastStop() { engine::NotBuiltYet(); }
void ClimbController::Control(float, float) { engine::NotBuiltYet(); }
bool ClimbController::HittingWall() const { return engine::NotBuiltYet(); }

}
