/*
 * Ties an object in the world to the settings of the loot it stands for. The public calls are
 * fixed, and derived classes change the behaviour by overriding the protected hooks behind them.
 */
#pragma once
#include "agents/world/CollectableItem.h"
#include "settings/catalogues/LootSettings.h"

namespace App {

/// Something that was won, as it lies in the world.
class CollectableLootItem : public CollectableItem {
    ENGINE_TYPE(CollectableLootItem)
public:
    engine::Vector3 lootScale{1, 1, 1};

    virtual LootCategory Category() const { return LootCategory::Undefined; }
    engine::Ref<LootItemSettingsItem> LootItem() const { return m_LootItem; }
    void SetLootSettings(const engine::Ref<LootItemSettingsItem>& lootItem) {
        m_LootItem = lootItem;
        // Called after the settings are stored, so an override can already read them from
        // m_LootItem.
        SetLootSettings_Internal();
    }
    void ActivateLoot() { ActivateLoot_Internal(); }

protected:
    virtual void SetLootSettings_Internal();
    virtual void ActivateLoot_Internal();

    engine::Ref<LootItemSettingsItem> m_LootItem;
};

}
