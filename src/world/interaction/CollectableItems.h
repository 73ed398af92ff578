/*
 * Defines the kinds of pickup, each a `CollectableItem` joined with the interface that tells a
 * collector what he gets. Money carries its own amount and currency, health and armour answer with
 * a fixed kind, and the credit card holds no data.
 */
#pragma once
#include "foundation/records/RewardBaseData.h"
#include "foundation/save/wallet/CollectableItems.h"
#include "world/interaction/CollectableItem.h"

namespace App {

class CollectableMoney final : public CollectableItem, public ICollectableCurrency {
    ENGINE_TYPE(CollectableMoney)
public:
    /* Call it again whenever a pooled item is reused: `SetDefault` does not touch the reward, so
       the former amount would remain. */
    void Initialize(int value, CurrencyType currencyType) { m_RewardBaseData.Initialize(value, currencyType); }
    const App::RewardBaseData& RewardBaseData() const override { return m_RewardBaseData; }

private:
    App::RewardBaseData m_RewardBaseData;
};

class CollectableHealBoxItem final : public CollectableItem, public ICollectableConsumableItem {
    ENGINE_TYPE(CollectableHealBoxItem)
public:
    App::ConsumableItemType ConsumableItemType() const override { return App::ConsumableItemType::Health; }
};

class CollectableArmorItem final : public CollectableItem, public ICollectableArmor {
    ENGINE_TYPE(CollectableArmorItem)
public:
    App::ConsumableItemType ConsumableItemType() const override { return App::ConsumableItemType::Armor; }
};

class CollectableCreditCard final : public CollectableItem, public ICollectableCreditCard {
    ENGINE_TYPE(CollectableCreditCard)
};

}
