#pragma once
#include "foundation/settings/CharacterClothingSettingsProvider.h"
#include "foundation/settings/IGameConfig.h"

namespace App {

class GameplayDirector;
class Agent;
class PlayerAgent;

/// One place in the wardrobe's list.
class ClothesOrderedItem {
public:
    ClothesOrderedItem(std::string id, int order, int price, bool isFromResource)
        : m_ID(std::move(id)), m_Order(order), m_Price(price), m_IsFromResource(isFromResource) {}
    const std::string& ID() const { return m_ID; }
    bool IsFromResource() const { return m_IsFromResource; } ///< from the clothing settings: not owned yet
    int Order() const { return m_Order; }
    int Price() const { return m_Price; }

private:
    std::string m_ID;
    int m_Order, m_Price;
    bool m_IsFromResource;
};

// Below 0 when `a` comes first, 0 when they are equal. Null comes last.
struct OrderedItemComparerByOrder {
    static int Compare(const ClothesOrderedItem* a, const ClothesOrderedItem* b);
};
struct OrderedItemComparerByPrice {
    static int Compare(const ClothesOrderedItem* a, const ClothesOrderedItem* b);
};
struct CharacterSettingsComparerByOrder {
    static int Compare(const CharacterClothingItemSettingsItem* a, const CharacterClothingItemSettingsItem* b);
};
struct CharacterSettingsComparerByPrice {
    static int Compare(const CharacterClothingItemSettingsItem* a, const CharacterClothingItemSettingsItem* b);
};

/// Compares by one of the two, then by the other.
class OrderdItemCompositeComparer {
public:
    void Initialize(ClothesOrderType clothesOrderType) { m_ClothesOrderType = clothesOrderType; }
    int Compare(const ClothesOrderedItem* a, const ClothesOrderedItem* b) const;

private:
    ClothesOrderType m_ClothesOrderType = ClothesOrderType::Order;
};

/// The clothes of one kind in the order in which the wardrobe steps through them.
class ClothesOrderingProvider final {
public:
    ClothesOrderingProvider(const engine::Ref<GameplayDirector>& gameplayDirector, const engine::Ref<Agent>& owner);

    /// The owned clothes, and those that the settings offer besides. The list is cached until another kind is asked
    /// for.
    template <class T>
    void Initialize(ClothesKind selectedClothesKind, const engine::List<engine::Ref<T>>& clothesItems) {
        if (m_IsInitialized && m_SelectedClothesKind == selectedClothesKind) return;
        m_Items.Clear();
        for (const engine::Ref<T>& item : clothesItems)
            if (!item->IsFromResources() && item->ClothesKind() == selectedClothesKind)
                Add({item->Id(), item->Order(), item->Price(), false});
        AddFromSettings(selectedClothesKind);
        Sort();
        m_SelectedClothesKind = selectedClothesKind;
        m_IsInitialized = true;
    }

    engine::List<ClothesOrderedItem>& GetOrderedItems() { return m_Items; }
    template <class T>
    static const ClothesOrderedItem*
    FindClothesOrderedItemByClothesItem(const engine::Ref<T>& item, const engine::List<ClothesOrderedItem>& items) {
        return item ? items.Find([&](const ClothesOrderedItem& one) { return one.ID() == item->Id(); }) : nullptr;
    }
    /// By identity, not by value.
    static bool IsFirstOrderedItem(const engine::List<ClothesOrderedItem>& items, const ClothesOrderedItem* item) {
        return item && !items.IsEmpty() && item == &items.First();
    }
    static bool IsLastOrderedItem(const engine::List<ClothesOrderedItem>& items, const ClothesOrderedItem* item) {
        return item && !items.IsEmpty() && item == &items.Last();
    }

    /// Empty for everybody but the player.
    const std::string& HeroID() const;

private:
    void Add(ClothesOrderedItem item);
    void AddFromSettings(ClothesKind clothesKind);
    void Sort();

    engine::List<ClothesOrderedItem> m_Items;
    engine::Held<CharacterClothingSettings> m_Settings;
    OrderdItemCompositeComparer m_OrderdItemCompositeComparer;
    bool m_IsInitialized = false;
    ClothesKind m_SelectedClothesKind = ClothesKind::Unsorted;
    engine::Ref<PlayerAgent> m_PlayerAgent;
};

}
