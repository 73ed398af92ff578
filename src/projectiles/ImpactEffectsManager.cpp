/*
 * Registers ImpactEffectsManager without fields and defines Spawn, which calls
 * engine::NotBuiltYet() and uses none of its arguments.
 */
#include "projectiles/ImpactEffectsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::ImpactEffectsManager) {}

namespace App {

void ImpactEffectsManager::Spawn(const engine::Ref<HitZone>&, engine::Vector3, engine::Vector3,
                                 const engine::AssetLink<engine::Blueprint>&, bool) {
    engine::NotBuiltYet();
}

}
