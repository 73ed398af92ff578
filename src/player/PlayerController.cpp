/*
 * Describes PlayerController to the engine with no fields listed, and defines out of line its
 * aiming and shooting methods together with the velocity query of DynamicPlayerStats, which the
 * controller holds as a member.
 */
#include "player/PlayerController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::PlayerController) {}

namespace App {

bool PlayerController::IsAimingShooting() const { return engine::NotBuiltYet(); }
void PlayerController::TryActivateAimingShooting(bool) { engine::NotBuiltYet(); }
void PlayerController::TryDeactivateAimingShooting() { engine::NotBuiltYet(); }
void PlayerController::DeactiveAimingShooting() { engine::NotBuiltYet(); }
bool PlayerController::CanActivateAimingShooting() const { return engine::NotBuiltYet(); }
engine::Vector3 DynamicPlayerStats::PlayerVelocity() const { return engine::NotBuiltYet(); }

}
