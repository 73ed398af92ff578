#pragma once
#include "app/GunType.h"
#include "engine/scene/Component.h"

namespace App {

class Health;
class WeaponSettingsItem;
enum class DamageTypes : int32_t;

/// The base of every weapon, in a hand or on a vehicle.
class WeaponBase : public engine::Component {
    ENGINE_TYPE(WeaponBase)
public:
    App::GunType GunType() const;
    engine::Ref<WeaponSettingsItem> Settings() const;
    /// What it does to this target.
    DamageTypes GetDamageType(const engine::Ref<Health>& health) const;
    /// Whose hand or vehicle it is in.
    engine::Ref<engine::Sceneling> Owner() const;
    float CrimeMultiplier() const;
};

}
