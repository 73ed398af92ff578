#pragma once
#include "foundation/settings/catalogues/LootSettings.h"
#include "world/interaction/CollectableItem.h"

namespace App {

class LootItemSupport;
class LootSpawnPosition;

/// Something that was won, as it stands on its support.
class CollectableLootItem : public CollectableItem {
    ENGINE_TYPE(CollectableLootItem)
public:
    engine::Vector3 lootScale{1, 1, 1};

    virtual LootCategory Category() const { return LootCategory::Undefined; }
    engine::Ref<LootItemSettingsItem> LootItem() const { return m_LootItem.get(); }
    /// Keeps a copy, into which the amount is rolled.
    void SetLootSettings(const engine::Ref<LootItemSettingsItem>& lootItem) {
        m_LootItem = lootItem->Clone();
        SetLootSettings_Internal();
    }
    void SetLootSupport(const engine::Ref<LootItemSupport>& support) { m_Support = support; }
    void SetSpawnPosition(const engine::Ref<LootSpawnPosition>& position);
    /// One trigger of a metre in place of all its colliders, so that the hero can pick it up.
    void SetCollider();
    void ActivateLoot() { ActivateLoot_Internal(); }
    void DestroyItem() { Sceneling()->Destroy(); }
    /// After a pickup in the world.
    void Despawn() override;
    void OnPickedUp() override { Despawn(); }

protected:
    virtual void SetLootSettings_Internal();
    virtual void ActivateLoot_Internal();

    std::shared_ptr<LootItemSettingsItem> m_LootItem;

private:
    engine::Ref<LootItemSupport> m_Support;
    engine::Ref<LootSpawnPosition> m_OccupySpawnPoint;
};

}
