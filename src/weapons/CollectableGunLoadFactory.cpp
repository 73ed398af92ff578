#include "weapons/CollectableGunLoadFactory.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "weapons/WeaponBase.h"

ENGINE_DESCRIBE(App::CollectableGunLoadFactory) {}

namespace App {

void CollectableGunLoadFactory::CreateAsync(const engine::Ref<WeaponBase>&, engine::Vector3, float) { engine::NotBuiltYet(); }

}
