#pragma once
#include "engine/assets/Assets.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace engine {
class Blueprint;
}

namespace App {

class CollectableArmorItem;
class CollectableCreditCard;
class CollectableHealBoxItem;
class CollectableItem;
class CollectableMoney;

/// Places pickups, which stay for three minutes, and reuses those that are gone. All return null when there is
/// no such template.
class CollectableItemsManager final : public GameplayManager {
    ENGINE_TYPE(CollectableItemsManager)
public:
    using AssetReference = engine::AssetLink<engine::Blueprint>;

    engine::Ref<CollectableMoney> GetMoney(int value, engine::Vector3 position);
    engine::Ref<CollectableCreditCard> GetCreditCard(engine::Vector3 position);
    engine::Ref<CollectableHealBoxItem> GetHealBox(engine::Vector3 position);
    engine::Ref<CollectableArmorItem> GetArmor(engine::Vector3 position);
    engine::Ref<CollectableItem> GetCollectableItem(const AssetReference& assetReference, engine::Vector3 position);
    /// Not spawned yet: call `Spawn`. Null when the template is of another kind.
    template <class T>
    engine::Ref<T> Get(const AssetReference& assetReference) {
        return Take(assetReference).template As<T>();
    }

private:
    /// Of one template.
    struct CollectableItemCache {
        engine::Held<engine::Blueprint> BlueprintHandle;
        engine::List<engine::Ref<CollectableItem>> Used, Cache;
    };

    void OnDeinitialize() override;
    engine::Ref<CollectableItem> Take(const AssetReference& assetReference);
    void ReturnToCache(const engine::Ref<CollectableItem>& item);
    template <class T>
    engine::Ref<T> Place(const AssetReference& assetReference, engine::Vector3 position);

    AssetReference m_HealBox, m_Money, m_Armor, m_CreditCard;
    engine::List<CollectableItemCache> caches;
};

}
