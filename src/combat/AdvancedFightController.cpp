/*
 * Describes the fight controller to the engine and holds its method bodies. OnStrike is also
 * registered as an operation, so the engine knows it by that string, and renaming the method alone
 * leaves the old name in use.
 */
#include "combat/AdvancedFightController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AdvancedFightController) { type.Operation("OnStrike", &AdvancedFightController::OnStrike); }

namespace App {

bool AdvancedFightController::RunningCustomMovement() const { return engine::NotBuiltYet(); }
void AdvancedFightController::OnStrike(int) { engine::NotBuiltYet(); }
void AdvancedFightController::Run() { engine::NotBuiltYet(); }
void AdvancedFightController::Stop() { engine::NotBuiltYet(); }
void AdvancedFightController::Control(bool, bool, bool) { engine::NotBuiltYet(); }
bool AdvancedFightController::NeedStrafeWalk() const { return engine::NotBuiltYet(); }
void AdvancedFightController::UpdateStrafe(engine::Vector3, float, float) { engine::NotBuiltYet(); }

}
