/*
 * Keeps the progress of one food business and makes up its random orders. An order grows entry by
 * entry towards a random target price, with foods drawn from the current level and the one below.
 * Progress changes only through level-ups and deliveries, which raise events that others can
 * listen to.
 */
#include "world/jobs/fastfood/FastFoodDeliveryService.h"
#include "engine/math/Random.h"
#include "foundation/app/localization/LocalizationManager.h"

namespace App {

using engine::Random;

int Order::Price() const {
    int sum = 0;
    for (const OrderEntry& entry : Entries) sum += entry.Price;
    return sum;
}

std::string Order::GetShortDescription() const {
    std::string text;
    for (auto entry = Entries.begin(); entry != Entries.end(); ++entry) {
        // Only the first entry of a name is written, with the count of all; later ones find an
        // earlier match and are skipped.
        if (std::ranges::find(Entries, entry->Name, &OrderEntry::Name) != entry) continue;
        const auto count = std::ranges::count(Entries, entry->Name, &OrderEntry::Name);
        text += (text.empty() ? "" : ", ") + (count > 1 ? std::to_string(count) + "x " : "") + entry->Name;
    }
    return text;
}

// A saved level beyond the settings falls back to the last one: 5 with three levels becomes 2.
// `_data` must stay declared before `m_Level`, which reads it here.
FastFoodDeliveryService::FastFoodDeliveryService(ServiceData data, int level, int deliveredOrdersCount)
    : _data(std::move(data)),
      m_Level(std::clamp(level, 0, _data.Levels.Count() - 1)),
      m_DeliveredOrdersCount(deliveredOrdersCount) {}

float FastFoodDeliveryService::NextLevelProgress() const {
    const int required = UpgradeIsAvailable() ? _data.Levels[m_Level + 1].RequiredOrders : 0;
    return required > 0 ? float(m_DeliveredOrdersCount - _data.Levels[m_Level].RequiredOrders) / float(required) : 1;
}

void FastFoodDeliveryService::LevelUp() {
    if (UpgradeIsAvailable()) OnLevelChanged.Raise(++m_Level);
}

/// Four foods of the current level, four of the one below, and from then on repeats.
OrderEntry FastFoodDeliveryService::DrawEntry(const Order& order) const {
    const int count = order.Entries.Count();
    if (count >= 8) return order.Entries[Random::Range(0, count)];
    // Integer division picks the level: entries 0 to 3 give 0, entries 4 to 7 give 1. At level 2
    // the sixth entry has 5 before it, so it comes from level 1. Level 0 has none below and is
    // used again.
    const auto& foods = _data.Levels[std::max(0, m_Level - count / 4)].Foods;
    if (foods.IsEmpty()) return {};
    const FoodData& food = foods[Random::Range(0, foods.Count())];
    return {LocalizationManager::GetLocalizedText(food.NameLocID), GetProductPrice(food)};
}

Order FastFoodDeliveryService::GetOrder() const {
    const ServiceLevelData& level = _data.Levels[m_Level];
    const int target = level.MinOrderPrice < level.MaxOrderPrice
                           ? Random::Range(level.MinOrderPrice, level.MaxOrderPrice)
                           : level.MinOrderPrice;
    Order order;
    while (order.Price() < target) {
        OrderEntry entry = DrawEntry(order);
        // A free or empty entry would never bring the price nearer the target, so it ends the
        // loop. So does one that is too dear: with a target of 25 and a maximum of 30, an order at
        // 20 that draws a 12 stays at 20. The target is thus not guaranteed.
        if (entry.Price <= 0 || order.Price() + entry.Price > level.MaxOrderPrice) break;
        order.Entries.Add(std::move(entry));
    }
    return order;
}

}
