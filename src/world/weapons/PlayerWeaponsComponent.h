#pragma once
#include "world/weapons/WeaponsComponent.h"

namespace App {

/// The hero's weapons: those he has bought, with the ammunition stored in his saves.
class PlayerWeaponsComponent final : public WeaponsComponent {
    ENGINE_TYPE(PlayerWeaponsComponent)
private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void GetAvailableWeapons(SettingsList& into) override;
    void OnWeaponEquipped(const engine::Ref<WeaponBase>& weapon) override;
    void OnWeaponUnequipping(const engine::Ref<WeaponBase>& weapon) override;
    void OnWeaponShot() override;

    engine::Ref<PlayerAgent> m_PlayerOwner;
};

}
