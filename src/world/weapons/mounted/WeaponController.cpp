/*
 * Collects the weapons below its object, gives them an owner and settings, and passes the calls to
 * fire or switch on to the one at CurrentWeapon. Launchers are also kept in a second list, because
 * they alone take target tags, the crosshair flag and the OnActive mark. Initialisation has to
 * come before Spawn, which activates weapon objects only once isInitialized is set.
 */
#include "world/weapons/mounted/WeaponController.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/mounted/WeaponLauncher.h"

ENGINE_DESCRIBE(App::WeaponController) {
    ENGINE_FIELD(TargetTag);
    ENGINE_FIELD(CurrentWeapon);
    ENGINE_FIELD(ShowCrosshair);
    ENGINE_FIELD(HandleWeaponActivation);
}

namespace App {

using engine::Ref;

void WeaponController::Initialize(const Ref<VehicleComponents>& vehicle) {
    InitializeWeapons(vehicle->GameplayDirector(), vehicle->Sceneling());
}

void WeaponController::Initialize(const Ref<GameplayDirector>& director) {
    const auto health = FindInParents<Health>(true);
    // With no Health above it, the controller's own object becomes the owner.
    InitializeWeapons(director, health ? health->Sceneling() : Sceneling());
}

void WeaponController::InitializeWeapons(const Ref<GameplayDirector>& director, const Ref<engine::Sceneling>& owner) {
    WeaponLists.Clear();
    launchers.Clear();
    // By their own flags: a pooled vehicle may be initialised while it is inactive itself.
    Sceneling()->FindAllInChildren(WeaponLists, true);
    WeaponLists.RemoveAll([](const Ref<IWeapon>& weapon) { return !weapon->GetSceneling()->IsActiveSelf(); });
    for (const auto& weapon : WeaponLists) {
        weapon->SetOwner(owner);
        weapon->Initialize(weapon->Settings(), director, {});
        if (const auto launcher = weapon.As<WeaponLauncher>()) launchers.Add(launcher)->TargetTag = TargetTag;
    }
    ArmCurrentWeapon(true);
    isInitialized = true;
}

void WeaponController::Spawn() {
    for (const auto& launcher : launchers) {
        launcher->TargetTag = TargetTag;
        launcher->ShowCrosshair = ShowCrosshair;
    }
    ActivateCurrentWeapon();
}

void WeaponController::ActivateCurrentWeapon() {
    if (!HandleWeaponActivation || !isInitialized) return;
    // If CurrentWeapon lies outside the list, this switches every weapon object off.
    for (int i = 0; i < WeaponLists.Count(); ++i) WeaponLists[i]->GetSceneling()->SetActive(i == CurrentWeapon);
}

void WeaponController::UpdateController(float) {
    // While the controller is disabled, current is empty and no launcher is marked active, which
    // stops their lock-on and reloading.
    const Ref<IWeapon> current = IsEnabled() ? GetCurrentWeapon() : nullptr;
    for (const auto& launcher : launchers) launcher->OnActive = launcher == current;
}

Ref<IWeapon> WeaponController::GetCurrentWeapon() const {
    return CurrentWeapon >= 0 && CurrentWeapon < WeaponLists.Count() ? WeaponLists[CurrentWeapon] : nullptr;
}

void WeaponController::LaunchWeapon() {
    if (const auto weapon = GetCurrentWeapon()) weapon->Shoot();
}

void WeaponController::LaunchWeapon(int index) {
    // An index outside the list is stored as it is; GetCurrentWeapon then returns empty and
    // nothing fires.
    CurrentWeapon = index;
    LaunchWeapon();
}

void WeaponController::SwitchBy(int step) {
    if (WeaponLists.IsEmpty()) return;
    // Disarming goes by CurrentWeapon, so it has to happen before the index moves.
    ArmCurrentWeapon(false);
    CurrentWeapon += step;
    // Wraps at both ends: with three weapons, a step forward from 2 gives 3 and then 0, and a step
    // back from 0 gives -1 and then 2.
    if (CurrentWeapon >= WeaponLists.Count()) CurrentWeapon = 0;
    if (CurrentWeapon < 0) CurrentWeapon = WeaponLists.Count() - 1;
    ActivateCurrentWeapon();
    ArmCurrentWeapon(true);
}

void WeaponController::ArmCurrentWeapon(bool isArmed) const {
    // Weapons that do not derive from WeaponBase are left as they are.
    if (const auto weapon = GetCurrentWeapon().As<WeaponBase>()) isArmed ? weapon->Arm() : weapon->Disarm();
}

}
