#pragma once
#include "engine/core/Event.h"
#include "foundation/settings/catalogues/FastFoodDeliverySettings.h"

namespace App {

struct OrderEntry {
    std::string Name; ///< localized
    int Price = 0;
};

struct Order {
    int Price() const;
    /// "2x Cola, Hot dog"
    std::string GetShortDescription() const;

    engine::List<OrderEntry> Entries;
};

/// One of the player's food businesses: its level, its count of deliveries, and the orders that it gets.
class FastFoodDeliveryService final : public engine::Object {
public:
    /// `data` needs at least one level.
    FastFoodDeliveryService(ServiceData data, int level, int deliveredOrdersCount);

    FastFoodDeliveryType DeliveryType() const { return _data.Type; }
    int NameLocID() const { return _data.NameLocID; }
    int Level() const { return m_Level; } ///< from 0
    int DeliveredOrdersCount() const { return m_DeliveredOrdersCount; }
    const engine::List<ServiceLevelData>& UpgradesData() const { return _data.Levels; }

    bool UpgradeIsAvailable() const { return m_Level + 1 < _data.Levels.Count(); }
    int UpgradePrice() const { return UpgradeIsAvailable() ? _data.Levels[m_Level + 1].UpgradePrice : 0; }
    bool CanUpgrade() const { return UpgradeIsAvailable() && NextLevelProgress() >= 1; }
    /// Not clamped; 1 at the last level.
    float NextLevelProgress() const;
    /// Neither checks `CanUpgrade` nor takes money.
    void LevelUp();

    /// A random one, never dearer than the level's `MaxOrderPrice`.
    Order GetOrder() const;
    int GetProductPrice(const FoodData& food) const { return food.Price * _data.ProductPriceMultiplier; }
    void DeliverOrder(const Order&) { OnDeliveredOrdersCountChanged.Raise(++m_DeliveredOrdersCount); }

    engine::Event<int> OnLevelChanged, OnDeliveredOrdersCountChanged;

private:
    OrderEntry DrawEntry(const Order& order) const;

    ServiceData _data;
    int m_Level, m_DeliveredOrdersCount;
};

}
