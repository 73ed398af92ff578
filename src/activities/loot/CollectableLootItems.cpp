/*
 * Adds what single kinds of loot need on top of the common item: the pose of a weapon, the sum of
 * a currency and the name of a booster. The overrides call the base version first and then work
 * with what it has left behind.
 */
#include "activities/loot/CollectableLootItems.h"
#include "engine/core/Describe.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"

ENGINE_DESCRIBE(App::CollectableLootItemWeapon) { ENGINE_FIELD(gunLoad); }
ENGINE_DESCRIBE(App::CollectableLootItemCurrencyBase) { ENGINE_FIELD(rewardBaseData); }
ENGINE_DESCRIBE(App::CollectableLootItemVehicleIDBase) { ENGINE_FIELD(vehicleID); }
ENGINE_DESCRIBE(App::CollectableLootItemArmor) {}
ENGINE_DESCRIBE(App::CollectableLootItemBooster) { ENGINE_FIELD(boosterID); }
ENGINE_DESCRIBE(App::CollectableLootItemEmpty) {}
// Runs over the same lists that declare the classes, so a kind added to a list gets its
// description too.
#define APP_DESCRIBED(Kind) \
    ENGINE_DESCRIBE(App::CollectableLootItem##Kind) {}
APP_CURRENCY_LOOT(APP_DESCRIBED)
APP_VEHICLE_LOOT(APP_DESCRIBED)
#undef APP_DESCRIBED

namespace App {

void CollectableLootItemWeapon::Initialize(const engine::Ref<WeaponSettingsItem>& settings) {
    m_Settings = settings;
    // Set ahead of ActivateLoot and SetCollider, which both read lootScale.
    lootScale = settings->m_LootItemTransformSetting.scale;
}

void CollectableLootItemWeapon::ActivateLoot_Internal() {
    CollectableLootItem::ActivateLoot_Internal();
    // Needs the settings from Initialize, so that has to be called before the weapon is shown.
    Sceneling()->SetEulerAngles(m_Settings->m_LootItemTransformSetting.rotation);
}

void CollectableLootItemCurrencyBase::SetLootSettings_Internal() {
    CollectableLootItem::SetLootSettings_Internal();
    // The base has already rolled a range into the amount, so this copies the final number.
    rewardBaseData.money = m_LootItem->amount;
}

void CollectableLootItemBooster::SetLootSettings_Internal() {
    CollectableLootItem::SetLootSettings_Internal();
    // The name comes from the catalogue, so boosterID must name a booster that is listed there.
    nameID = SettingsManager::BoosterSettings()->Find(boosterID)->nameID;
}

}
