/*
 * Registers the fields of the clothing records and answers lookups in two catalogues: one of items
 * shared between heroes, and one of what each hero can wear. Both are nested lists, searched from
 * hero (where there is one) to kind of clothes to item, and a level that is not found ends the
 * search with an empty result. A hero's item may only name a shared one; it then fetches that item
 * through SettingsManager on first use, remembers it and answers with its blueprint, sprite and
 * preview data. Lookups that go through GetCategoryItems see enabled items only, while the others
 * read the lists directly.
 */
#include "foundation/settings/catalogues/ClothingSettings.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/EnumExt.h"
#include "foundation/settings/CharacterClothingSettingsProvider.h"
#include "foundation/settings/SettingsManager.h"

ENGINE_DESCRIBE(App::ClothingsSettingItemBase) {
    ENGINE_FIELD(category);
    ENGINE_FIELD(order);
    ENGINE_FIELD(price);
    ENGINE_FIELD(blueprintRef);
    ENGINE_FIELD(spriteReferece);
    ENGINE_FIELD(previewTransformSettings);
    ENGINE_FIELD(previewSettings);
}
ENGINE_DESCRIBE(App::ClothingItemSettingsItem) { ENGINE_FIELD(nameID); }
// The remembered shared item and its isInitialize flag are not listed, since they are run-time
// state that the first lookup fills in.
ENGINE_DESCRIBE(App::CharacterClothingItemSettingsItem) {
    ENGINE_FIELD(clothingItemSettingsItemID);
    ENGINE_FIELD(transformSetting);
    ENGINE_FIELD(isOptional);
    ENGINE_FIELD(isOnPlayer);
}

namespace App {

template <class T>
const engine::Type& CategoryClothesDataItem<T>::StaticType() {
    // A local static is set up on the first call and only once, and each T has its own, so
    // repeated calls return the same type object.
    static const engine::Type& type = engine::TypeAccess::Make<CategoryClothesDataItem>("App::CategoryClothesDataItem");
    return type;
}
template <class T>
void CategoryClothesDataItem<T>::EngineDescribe(engine::TypeBuilder<CategoryClothesDataItem>& type) {
    ENGINE_FIELD(m_ClothesKind);
    ENGINE_FIELD(m_DefaultItemID);
    ENGINE_FIELD(m_Items);
}
template <class T>
const engine::Type& CharacterDataItem<T>::StaticType() {
    static const engine::Type& type = engine::TypeAccess::Make<CharacterDataItem>("App::CharacterDataItem");
    return type;
}
template <class T>
void CharacterDataItem<T>::EngineDescribe(engine::TypeBuilder<CharacterDataItem>& type) {
    ENGINE_FIELD(m_HeroID);
    ENGINE_FIELD(m_Items);
}

}

ENGINE_DESCRIBE(App::SharedDataItem) { ENGINE_FIELD(m_Items); }
ENGINE_DESCRIBE(App::ClothingSettings) { ENGINE_FIELD(m_SharedCategoryItems); }
ENGINE_DESCRIBE(App::CharacterClothingSettings) {
    ENGINE_FIELD(gameTitle);
    ENGINE_FIELD(m_CategoryItems);
}
ENGINE_DESCRIBE(App::ClothingItemsSettingsAsset) { DescribeItems(type); }

namespace App {

using engine::Ref;

namespace {

// Collects references to the list's own records, in their order and without copying them. Of three
// items with the second disabled, the result refers to the first and the third.
template <class T>
engine::List<Ref<T>> Enabled(engine::List<T>& items) {
    engine::List<Ref<T>> enabled;
    for (T& item : items)
        if (!item.IsDisabled()) enabled.Add(&item);
    return enabled;
}

/// In any of the hero's lists.
template <class Test>
Ref<CharacterClothingItemSettingsItem> FindAnywhere(CharacterClothingSettings::Character* hero, Test test) {
    // A null hero is accepted, so callers can pass on the result of GetCharacterData unchecked.
    // The categories are searched in list order and the first match wins.
    if (hero)
        for (auto& category : hero->m_Items)
            if (auto* found = category.m_Items.Find(test)) return found;
    return {};
}

}

// Looks the shared item up once and then answers from the member. Changing the ID or the category
// after that does not start a new search.
Ref<ClothingItemSettingsItem> CharacterClothingItemSettingsItem::ClothingItemSettingsItem() const {
    const auto* provider = SettingsManager::CharacterClothingSettingsProvider();
    // Without a provider the flag stays unset, so a call made too early is tried again later. Once
    // there is a provider, even an empty result is kept.
    if (isInitialize || !provider) return clothingItemSettingsItem;
    // This record's own category chooses the shared list to search. That search skips disabled
    // items, so a disabled shared item, or one filed under another kind, counts as missing.
    if (const auto& shared = provider->ClothingSettings())
        clothingItemSettingsItem = shared->FindSettingsItem(category, clothingItemSettingsItemID);
    isInitialize = true;
    return clothingItemSettingsItem;
}

// The ID decides alone: once it is set, this record's own blueprintRef is ignored, even if the
// shared item is not found.
const engine::AssetLink<engine::Blueprint>& CharacterClothingItemSettingsItem::BlueprintReference() const {
    // Static because the method returns a reference, which has to stay valid after the call.
    static const engine::AssetLink<engine::Blueprint> none;
    if (clothingItemSettingsItemID.empty()) return blueprintRef;
    const auto shared = ClothingItemSettingsItem();
    return shared ? shared->BlueprintReference() : none;
}

const engine::AssetLink<engine::Sprite>& CharacterClothingItemSettingsItem::SpriteReference() const {
    static const engine::AssetLink<engine::Sprite> none;
    if (clothingItemSettingsItemID.empty()) return spriteReferece;
    const auto shared = ClothingItemSettingsItem();
    return shared ? shared->SpriteReference() : none;
}

const PreviewSettings& CharacterClothingItemSettingsItem::PreviewSettings() const {
    // The type needs its App:: here, because inside the class the plain name means the method.
    static const App::PreviewSettings none;
    if (clothingItemSettingsItemID.empty()) return previewSettings;
    const auto shared = ClothingItemSettingsItem();
    return shared ? shared->PreviewSettings() : none;
}

// The last of the four getters that switch to the shared item. Order and price are not among them
// and stay this record's own.
const TransformSetting& CharacterClothingItemSettingsItem::PreviewTransformSettings() const {
    static const TransformSetting none;
    if (clothingItemSettingsItemID.empty()) return previewTransformSettings;
    const auto shared = ClothingItemSettingsItem();
    return shared ? shared->PreviewTransformSettings() : none;
}

// An empty list and no list are different answers: a kind whose items are all disabled gives an
// empty list, and a kind without an entry gives nullopt.
std::optional<ClothingSettings::Items> ClothingSettings::GetCategoryItems(ClothesKind clothesKind, bool) {
    auto* category =
        m_SharedCategoryItems.m_Items.Find([&](const auto& one) { return one.m_ClothesKind == clothesKind; });
    return category ? std::optional(Enabled(category->m_Items)) : std::nullopt;
}

Ref<ClothingItemSettingsItem> ClothingSettings::FindSettingsItem(ClothesKind clothesKind, std::string_view itemID,
                                                                 bool) {
    auto items = GetCategoryItems(clothesKind);
    const auto* found = items ? items->Find([&](const auto& item) { return item->ID() == itemID; }) : nullptr;
    // The pointer leads into the local list, which ends with this call, so the reference it points
    // to is copied out.
    return found ? *found : nullptr;
}

// Tries the kinds in the order GetEnums gives them, so an ID used under two kinds yields the item
// of the earlier one. Each step builds a filtered list, which makes this slower than a search with
// a known kind.
Ref<ClothingItemSettingsItem> ClothingSettings::FindSettingsItem(std::string_view itemID) {
    for (const ClothesKind clothesKind : EnumExt::GetEnums<ClothesKind>())
        if (const auto found = FindSettingsItem(clothesKind, itemID)) return found;
    return {};
}

CharacterClothingSettings::Character* CharacterClothingSettings::GetCharacterData(std::string_view heroID) {
    return m_CategoryItems.Find([&](const Character& hero) { return hero.m_HeroID == heroID; });
}

// Returns the catalogue's own entry, disabled items included, or null if either the hero or the
// kind is missing.
CharacterClothingSettings::Category* CharacterClothingSettings::FindCategoryClothesDataItem(std::string_view heroID,
                                                                                            ClothesKind clothesKind) {
    Character* hero = GetCharacterData(heroID);
    return hero ? hero->m_Items.Find([&](const Category& category) { return category.m_ClothesKind == clothesKind; })
                : nullptr;
}

std::optional<engine::List<CharacterClothingSettings::Item>>
CharacterClothingSettings::GetCategoryItems(std::string_view heroID, ClothesKind clothesKind) {
    Category* category = FindCategoryClothesDataItem(heroID, clothesKind);
    return category ? std::optional(Enabled(category->m_Items)) : std::nullopt;
}

// Searches the filtered list, so a disabled item is not found here although the overload without a
// kind does find it.
CharacterClothingSettings::Item
CharacterClothingSettings::FindSettingsItem(std::string_view heroID, ClothesKind clothesKind, std::string_view itemID) {
    auto items = GetCategoryItems(heroID, clothesKind);
    const auto* found = items ? items->Find([&](const Item& item) { return item->ID() == itemID; }) : nullptr;
    return found ? *found : nullptr;
}

CharacterClothingSettings::Item CharacterClothingSettings::FindSettingsItem(std::string_view heroID,
                                                                            std::string_view itemID) {
    return FindAnywhere(GetCharacterData(heroID), [&](const auto& item) { return item.ID() == itemID; });
}

// Expects a real ID: items that stand alone hold an empty one, so an empty sharedID would match
// the first of those.
CharacterClothingSettings::Item CharacterClothingSettings::FindSettingsItemBySharedID(std::string_view heroID,
                                                                                      std::string_view sharedID) {
    return FindAnywhere(GetCharacterData(heroID),
                        [&](const auto& item) { return item.clothingItemSettingsItemID == sharedID; });
}

// Reads the category's full list, so the default item is found even when it is disabled. The
// result is empty if no item has the default ID. The kind comes before the hero here, the other
// way round from the other lookups.
CharacterClothingSettings::Item CharacterClothingSettings::GetDefaultBuyed(ClothesKind clothesKind,
                                                                           std::string_view heroID) {
    Category* category = FindCategoryClothesDataItem(heroID, clothesKind);
    return category ? category->m_Items.Find([&](const auto& item) { return item.ID() == category->m_DefaultItemID; })
                    : nullptr;
}

}
