/*
 * Registers both the projectile manager and the projectile, without fields, and defines the
 * methods of the two classes together. The manager works from blueprint links, while a projectile
 * gets its flight, owner and weapon through Spawn. The bodies call engine::NotBuiltYet().
 */
#include "projectiles/ProjectileManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "projectiles/Projectile.h"
#include "settings/catalogues/WeaponSettings.h"

ENGINE_DESCRIBE(App::ProjectileManager) {}
ENGINE_DESCRIBE(App::Projectile) {}

namespace App {

void ProjectileManager::Register(const engine::AssetLink<engine::Blueprint>&, int) { engine::NotBuiltYet(); }
engine::Ref<Projectile> ProjectileManager::GetProjectile(const engine::AssetLink<engine::Blueprint>&) {
    return engine::NotBuiltYet();
}
void Projectile::Spawn(engine::Vector3, engine::Vector3, float, const engine::Ref<engine::Sceneling>&, bool,
                       const engine::Ref<WeaponSettingsItem>&, engine::LayerMask) {
    engine::NotBuiltYet();
}

}
