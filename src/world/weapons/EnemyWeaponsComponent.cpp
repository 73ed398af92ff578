/*
 * Arms an AI character at each spawn with a random weapon from its settings, preferring one that
 * the weapons manager already has in its cache. Equipping fills the clip and the reserve, while
 * arming and disarming start and stop the owner's shot controller.
 */
#include "world/weapons/EnemyWeaponsComponent.h"
#include "engine/core/Describe.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/combat/guns/ShotController.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsManager.h"

ENGINE_DESCRIBE(App::EnemyWeaponsComponent) {}

namespace App {

using engine::Ref;

void EnemyWeaponsComponent::OnInitialize(const Ref<Agent>& agent) {
    // Set before the base call, since the overrides below dereference the owner and need it from
    // the first time the base calls them.
    m_EnemyOwner = agent.As<EnemyAgent>();
    WeaponsComponent::OnInitialize(agent);
}

void EnemyWeaponsComponent::OnSpawned() {
    if (!m_WeaponsManager) return;
    UnequipWeapon();
    SpawnRandomWeapon();
}

void EnemyWeaponsComponent::SpawnRandomWeapon() {
    // Shuffled so that the search for a cached weapon does not favour whichever stands first in
    // the settings.
    Shuffle(m_AvailableWeapons);
    const auto* cached = m_AvailableWeapons.Find(
        [this](const Ref<WeaponSettingsItem>& settings) { return m_WeaponsManager->IsInCache(settings); });
    EquipWeapon(cached ? *cached : GetRandomElement(m_AvailableWeapons), false);
}

void EnemyWeaponsComponent::GetAvailableWeapons(SettingsList& into) {
    const auto enemySettings = m_EnemyOwner->Settings();
    if (!enemySettings) return;
    for (const std::string& id : enemySettings->weapons)
        if (const auto settings = SettingsManager::WeaponSettings()->Find(id); IsHandWeapon(settings))
            into.Add(settings);
}

void EnemyWeaponsComponent::OnWeaponEquipped(const Ref<WeaponBase>& weapon) {
    const auto gun = weapon.As<IWeapon>();
    if (!gun) return;
    gun->SetAmmo(weapon->Settings()->m_AmmoSettings.m_ClipSize);
    // `FirearmWeapon` still reloads and subtracts from this, but with clips of 30 it lasts for
    // some 71 million reloads.
    gun->SetAmmoReserve(std::numeric_limits<int>::max());
}

void EnemyWeaponsComponent::OnWeaponArmed() {
    if (const auto& controller = m_EnemyOwner->ShotController()) controller->Run();
}

void EnemyWeaponsComponent::OnWeaponDisarmed() {
    if (const auto& controller = m_EnemyOwner->ShotController()) controller->Stop();
}

}
