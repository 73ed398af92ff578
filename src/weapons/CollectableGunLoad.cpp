#include "weapons/CollectableGunLoad.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "weapons/WeaponInfo.h"

ENGINE_DESCRIBE(App::CollectableGunLoad) {}
ENGINE_DESCRIBE(App::WeaponInfo) {
    type.Field("gunType", &WeaponInfo::gunType);
    type.Field("icon", &WeaponInfo::icon);
}

namespace App {

GunType CollectableGunLoad::GunType() const { return engine::NotBuiltYet(); }

}
