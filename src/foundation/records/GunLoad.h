#pragma once
#include "engine/core/Type.h"

namespace App {

enum class GunType : int32_t;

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
