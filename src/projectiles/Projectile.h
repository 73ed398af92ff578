#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace App {

class WeaponSettingsItem;

class Projectile final : public engine::Component {
    ENGINE_TYPE(Projectile)
public:
    /// Flies off from there; a range of -1 has no end.
    void Spawn(engine::Vector3 position, engine::Vector3 forward, float range,
               const engine::Ref<engine::Sceneling>& owner, bool isPlayer,
               const engine::Ref<WeaponSettingsItem>& weaponSettings, engine::LayerMask layerMask);
};

}
