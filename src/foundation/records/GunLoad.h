#pragma once
#include "engine/core/Type.h"
#include "foundation/records/GunType.h"

namespace App {

/// Ammunition for one kind of gun.
struct GunLoad {
    ENGINE_RECORD(GunLoad)
    GunType gunType{};
    int ammo = 0;
    int reserveAmmo = 0;
    bool isFromGameEvent = false;

    int GetTotalAmmo() const { return ammo + reserveAmmo; }
};

}
