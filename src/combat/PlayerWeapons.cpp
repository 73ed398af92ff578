/*
 * Describes the grenade controller to the engine and holds its method bodies. OnThrowGrenade is
 * also registered as an operation, so the engine knows it by that string, and renaming the method
 * alone leaves the old name in use.
 */
#include "combat/PlayerWeapons.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::GrenadeThrowController) {
    type.Operation("OnThrowGrenade", &GrenadeThrowController::OnThrowGrenade);
}

namespace App {

bool GrenadeThrowController::Running() const { return engine::NotBuiltYet(); }
bool GrenadeThrowController::Runnable() const { return engine::NotBuiltYet(); }
void GrenadeThrowController::OnThrowGrenade() { engine::NotBuiltYet(); }
void GrenadeThrowController::Run() { engine::NotBuiltYet(); }
void GrenadeThrowController::Stop() { engine::NotBuiltYet(); }
GunType GrenadeThrowController::SelectedType() const { return engine::NotBuiltYet(); }
int GrenadeThrowController::SelectedAmmo() const { return engine::NotBuiltYet(); }
void GrenadeThrowController::SetGrenadeType(App::GunType) { engine::NotBuiltYet(); }

}
