#pragma once
#include "world/weapons/WeaponsComponent.h"

namespace App {

class EnemyAgent;

/// An AI character's weapon: a random one from its settings at every spawn, with an unlimited reserve.
class EnemyWeaponsComponent : public WeaponsComponent {
    ENGINE_TYPE(EnemyWeaponsComponent)
private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnSpawned() override;
    void OnDespawned() override { UnequipWeapon(); }
    void GetAvailableWeapons(SettingsList& into) override;
    void OnWeaponEquipped(const engine::Ref<WeaponBase>& weapon) override;
    void OnWeaponArmed() override;
    void OnWeaponDisarmed() override;
    void SpawnRandomWeapon();

    engine::Ref<EnemyAgent> m_EnemyOwner;
};

}
