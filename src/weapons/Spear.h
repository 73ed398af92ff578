#pragma once
#include "weapons/WeaponBase.h"

namespace App {

class Spear final : public WeaponBase {
    ENGINE_TYPE(Spear)
public:
    /// Somebody hangs on it.
    bool IsStingedEnemy() const;
};

}
