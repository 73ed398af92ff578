/*
 * Hands out pickups from pools, one for each template. A request goes through `Take`, which reuses
 * a returned item or instantiates a new one, and `Place` then spawns it at its position. When the
 * item's time is over or it is used up, its callback leads to `ReturnToCache`, which moves it from
 * `Used` to `Cache`.
 */
#include "world/interaction/CollectableItemsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/Blueprint.h"
#include "world/interaction/CollectableItems.h"

ENGINE_DESCRIBE(App::CollectableItemsManager) {
    ENGINE_FIELD(m_HealBox);
    ENGINE_FIELD(m_Money);
    ENGINE_FIELD(m_Armor);
    ENGINE_FIELD(m_CreditCard);
}
ENGINE_DESCRIBE(App::CollectableMoney) { ENGINE_FIELD(m_RewardBaseData); }
ENGINE_DESCRIBE(App::CollectableHealBoxItem) {}
ENGINE_DESCRIBE(App::CollectableArmorItem) {}
ENGINE_DESCRIBE(App::CollectableCreditCard) {}

namespace App {

using engine::Ref;

constexpr float LiesFor = 180; ///< seconds

template <class T>
Ref<T> CollectableItemsManager::Place(const AssetReference& assetReference, engine::Vector3 position) {
    const auto item = Get<T>(assetReference);
    if (item) item->Spawn(position, LiesFor);
    return item;
}

Ref<CollectableMoney> CollectableItemsManager::GetMoney(int value, engine::Vector3 position) {
    const auto money = Place<CollectableMoney>(m_Money, position);
    if (money) money->Initialize(value, CurrencyType::GameMoney);
    return money;
}
Ref<CollectableCreditCard> CollectableItemsManager::GetCreditCard(engine::Vector3 position) {
    return Place<CollectableCreditCard>(m_CreditCard, position);
}
Ref<CollectableHealBoxItem> CollectableItemsManager::GetHealBox(engine::Vector3 position) {
    return Place<CollectableHealBoxItem>(m_HealBox, position);
}
Ref<CollectableArmorItem> CollectableItemsManager::GetArmor(engine::Vector3 position) {
    return Place<CollectableArmorItem>(m_Armor, position);
}
Ref<CollectableItem> CollectableItemsManager::GetCollectableItem(const AssetReference& assetReference,
                                                                 engine::Vector3 position) {
    return Place<CollectableItem>(assetReference, position);
}

Ref<CollectableItem> CollectableItemsManager::Take(const AssetReference& assetReference) {
    const engine::Held<engine::Blueprint> blueprint = assetReference.Load();
    if (!blueprint) return {};
    // Pools are told apart by the loaded blueprint, so links that load the same one share a pool.
    auto* cache = caches.Find([&](const CollectableItemCache& known) { return known.BlueprintHandle == blueprint; });
    if (!cache) cache = &caches.Add({blueprint});
    // The item returned last is taken first: if A and then B came back, B goes out next. A new one
    // is made only when no living item is left.
    Ref<CollectableItem> item;
    while (!item && !cache->Cache.IsEmpty()) item = cache->Cache.TakeLast(); // skip destroyed ones
    if (!item) {
        const auto object = blueprint->Instantiate(Sceneling()->Parent());
        // It stays inactive until `Spawn` has set its position and timer.
        object->SetActive(false);
        item = object->FindComponent<CollectableItem>();
        if (!item) {
            engine::Log::Error(assetReference.address + " is no collectable item");
            object->Destroy();
            return {};
        }
        // Set once, when the item is made, since it stays with the same pool for life. This
        // callback is what makes `DestroySelf` return the item instead of destroying it.
        item->InitializeCache({this, &CollectableItemsManager::ReturnToCache});
    }
    return cache->Used.Add(item);
}

// The item does not know its template, so every pool is asked. Only an item found in `Used` is
// added to `Cache`; returning it twice therefore cannot enter it twice, and two requests cannot
// get the same one.
void CollectableItemsManager::ReturnToCache(const Ref<CollectableItem>& item) {
    for (auto& cache : caches)
        if (cache.Used.Remove(item)) cache.Cache.Add(item);
}

// Items are instantiated under the manager's parent, not under the manager, so they are destroyed
// here one by one, whether in use or waiting. References to items that are already gone test false
// and are skipped.
void CollectableItemsManager::OnDeinitialize() {
    for (const auto& cache : caches)
        for (const auto* items : {&cache.Used, &cache.Cache})
            for (const auto& item : *items)
                if (item) item->Sceneling()->Destroy();
    caches.Clear();
}

}
