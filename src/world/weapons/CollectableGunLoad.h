#pragma once
#include "foundation/save/wallet/CollectableItems.h"
#include "world/interaction/CollectableItem.h"

namespace App {

enum class GunType : int32_t;

/// A pickup that gives a weapon, or ammunition for it.
class CollectableGunLoad final : public CollectableItem, public ICollectableWeapon {
    ENGINE_TYPE(CollectableGunLoad)
public:
    /// Nothing when no weapon of its type is for sale.
    engine::Ref<WeaponSettingsItem> Settings() const override;
    void SetSettings(const engine::Ref<WeaponSettingsItem>& settings) { m_Settings = settings; }
    /// Of its settings.
    App::GunType GunType() const;

private:
    App::GunType m_GunType{}; ///< of one that content places
    engine::Ref<WeaponSettingsItem> m_Settings;
};

}
