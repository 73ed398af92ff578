/*
 * Builds the sorted list of clothes that the wardrobe steps through. Entries are gathered first,
 * without repeating an id, and then sorted by order or price as the game config chooses, with the
 * other value settling ties. Only a player gets entries from the clothing settings; for other
 * agents that source stays empty.
 */
#include "world/gameplay/ClothesOrderingProvider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "world/characters/PlayerAgent.h"

namespace App {
namespace {

template <class T, class Key>
int CompareBy(const T* a, const T* b, Key key) {
    // A null counts as larger: null against an item gives 1, an item against null gives -1, and
    // two nulls give 0.
    if (!a || !b) return int(!a) - int(!b);
    // Compares instead of subtracting, so extreme values can't overflow: 50 against 80 gives -1,
    // 80 against 50 gives 1, equal keys give 0.
    return key(*a) < key(*b) ? -1 : key(*a) > key(*b);
}

}

int OrderedItemComparerByOrder::Compare(const ClothesOrderedItem* a, const ClothesOrderedItem* b) {
    return CompareBy(a, b, [](const auto& item) { return item.Order(); });
}
int OrderedItemComparerByPrice::Compare(const ClothesOrderedItem* a, const ClothesOrderedItem* b) {
    return CompareBy(a, b, [](const auto& item) { return item.Price(); });
}
int CharacterSettingsComparerByOrder::Compare(const CharacterClothingItemSettingsItem* a,
                                              const CharacterClothingItemSettingsItem* b) {
    return CompareBy(a, b, [](const auto& item) { return item.order; });
}
int CharacterSettingsComparerByPrice::Compare(const CharacterClothingItemSettingsItem* a,
                                              const CharacterClothingItemSettingsItem* b) {
    return CompareBy(a, b, [](const auto& item) { return item.price; });
}

// With `Order`, two items of order 3 priced 50 and 80 are decided by price, and the cheaper comes
// first. An unlisted order type makes all items equal, and the stable sort then leaves them as
// they were added.
int OrderdItemCompositeComparer::Compare(const ClothesOrderedItem* a, const ClothesOrderedItem* b) const {
    const int byOrder = OrderedItemComparerByOrder::Compare(a, b), byPrice = OrderedItemComparerByPrice::Compare(a, b);
    switch (m_ClothesOrderType) {
    case ClothesOrderType::Order: return byOrder ? byOrder : byPrice;
    case ClothesOrderType::Price: return byPrice ? byPrice : byOrder;
    }
    return 0;
}

ClothesOrderingProvider::ClothesOrderingProvider(const engine::Ref<GameplayDirector>& gameplayDirector,
                                                 const engine::Ref<Agent>& owner)
    : m_PlayerAgent(owner.As<PlayerAgent>()) {
    // `m_Settings` stays empty when the owner isn't a player or there is no provider, and
    // `AddFromSettings` then adds nothing.
    const auto* provider = SettingsManager::CharacterClothingSettingsProvider();
    if (m_PlayerAgent && provider) m_Settings = provider->CharacterClothingSettings();
    m_OrderdItemCompositeComparer.Initialize(
        gameplayDirector->GameConfig()->ClothesConfigSettings().m_ClothesOrderType);
}

const std::string& ClothesOrderingProvider::HeroID() const {
    // Static, because the method returns a reference that must outlive the call.
    static const std::string none;
    return m_PlayerAgent ? m_PlayerAgent->Settings()->ID() : none;
}

// The first entry with an id wins. `Initialize` adds owned clothes before those from the settings,
// so an owned item is not replaced by its offer.
void ClothesOrderingProvider::Add(ClothesOrderedItem item) {
    if (!m_Items.Find([&](const ClothesOrderedItem& known) { return known.ID() == item.ID(); }))
        m_Items.Add(std::move(item));
}

void ClothesOrderingProvider::AddFromSettings(ClothesKind clothesKind) {
    if (!m_Settings) return;
    if (const auto items = m_Settings->GetCategoryItems(HeroID(), clothesKind))
        for (const auto& item : *items) Add({item->ID(), item->order, item->price, true});
}

void ClothesOrderingProvider::Sort() {
    // Stable, so items equal in both order and price keep the sequence in which they were added,
    // owned ones first.
    std::ranges::stable_sort(m_Items.Span(), [&](const auto& a, const auto& b) {
        return m_OrderdItemCompositeComparer.Compare(&a, &b) < 0;
    });
}

}
