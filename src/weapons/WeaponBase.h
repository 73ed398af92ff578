#pragma once
#include "app/GunType.h"
#include "engine/scene/Component.h"

namespace App {

class WeaponSettingsItem;

/// The base of every weapon, in a hand or on a vehicle.
class WeaponBase : public engine::Component {
    ENGINE_TYPE(WeaponBase)
public:
    App::GunType GunType() const;
    engine::Ref<WeaponSettingsItem> Settings() const;
};

}
