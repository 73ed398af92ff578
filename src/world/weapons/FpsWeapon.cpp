/*
 * Collects the first-person models below this object when it is created, hides them and files them
 * by gun type, so that `FindWeapon` needs no search.
 */
#include "world/weapons/FpsWeapon.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::FpsWeapon) {
    type.Field("type", &FpsWeapon::type);
    ENGINE_FIELD(fieldOfView);
}
ENGINE_DESCRIBE(App::FpsWeaponManager) {}

namespace App {

void FpsWeaponManager::OnObjectCreated() {
    Sceneling()->FindAllInChildren(weapons, true);
    HideWeapons();
    for (const auto& weapon : weapons) weaponsByType.Set(weapon->type, weapon);
}

void FpsWeaponManager::HideWeapons() {
    for (const auto& weapon : weapons)
        if (weapon) weapon->Sceneling()->SetActive(false);
}

}
