#pragma once
#include "foundation/records/ClothesKind.h"
#include "foundation/settings/GameTitle.h"
#include "foundation/settings/catalogues/VendorProduct.h"

namespace App {

/// What a piece of clothing is in every list.
class ClothingsSettingItemBase : public SettingsItem, public IKeyloadSettingsItem, public IPreviewSettings {
    ENGINE_TYPE(ClothingsSettingItemBase)
public:
    APP_SETTING(ClothesKind, category, Category)
    APP_SETTING(int, order, Order) ///< in shops
    APP_SETTING(int, price, Price)
    engine::AssetLink<engine::Blueprint> blueprintRef;
    engine::AssetLink<engine::Sprite> spriteReferece;
    TransformSetting previewTransformSettings; ///< in the shop's preview
    App::PreviewSettings previewSettings;

    const engine::AssetLink<engine::Blueprint>& BlueprintReference() const override { return blueprintRef; }
    const engine::AssetLink<engine::Sprite>& SpriteReference() const override { return spriteReferece; }
    const App::PreviewSettings& PreviewSettings() const override { return previewSettings; }
    virtual const TransformSetting& PreviewTransformSettings() const { return previewTransformSettings; }
    /// By order: below 0 when this one comes first. Nothing comes before everything.
    int CompareTo(const ClothingsSettingItemBase* other) const {
        return !other || order > other->order ? 1 : order < other->order ? -1 : 0;
    }
};

/// Clothes that all heroes of all titles may share.
class ClothingItemSettingsItem final : public ClothingsSettingItemBase {
    ENGINE_TYPE(ClothingItemSettingsItem)
public:
    APP_SETTING(int, nameID, NameID) ///< text
};

/// What one hero can wear: described here, or a shared item that is only named.
class CharacterClothingItemSettingsItem final : public ClothingsSettingItemBase {
    ENGINE_TYPE(CharacterClothingItemSettingsItem)
public:
    APP_SETTING(std::string, clothingItemSettingsItemID,
                ClothingItemSettingsItemID) ///< of the shared item; empty when it stands alone
    APP_SETTING(TransformSetting, transformSetting, CharacterTransformSetting) ///< on the hero
    APP_SETTING(bool, isOptional, IsOptional)
    APP_SETTING(bool, isOnPlayer, IsOnPlayer)

    /// Nothing when it stands alone or names none.
    engine::Ref<App::ClothingItemSettingsItem> ClothingItemSettingsItem() const;
    // These are the shared item's own, or empty when it names one that is missing.
    const engine::AssetLink<engine::Blueprint>& BlueprintReference() const override;
    const engine::AssetLink<engine::Sprite>& SpriteReference() const override;
    const App::PreviewSettings& PreviewSettings() const override;
    const TransformSetting& PreviewTransformSettings() const override;

private:
    mutable engine::Ref<App::ClothingItemSettingsItem> clothingItemSettingsItem;
    mutable bool isInitialize = false; ///< looked for it once
};

/// The clothes of one kind.
template <class T>
struct CategoryClothesDataItem {
    ENGINE_RECORD(CategoryClothesDataItem)
    APP_SETTING(App::ClothesKind, m_ClothesKind, ClothesKind)
    APP_SETTING(std::string, m_DefaultItemID, DefaultItemID) ///< owned from the start
    APP_SETTING(engine::List<T>, m_Items, Items)
};

template <class T>
struct CharacterDataItem {
    ENGINE_RECORD(CharacterDataItem)
    APP_SETTING(std::string, m_HeroID, HeroID)
    APP_SETTING(engine::List<CategoryClothesDataItem<T>>, m_Items, Items)
};

struct SharedDataItem {
    ENGINE_RECORD(SharedDataItem)
    APP_SETTING(engine::List<CategoryClothesDataItem<ClothingItemSettingsItem>>, m_Items, Items)
};

template <class T>
class ClothingSettingsBase : public engine::Asset {};

class ClothingSettings final : public ClothingSettingsBase<ClothingItemSettingsItem> {
    ENGINE_TYPE(ClothingSettings)
public:
    using Items = engine::List<engine::Ref<ClothingItemSettingsItem>>;
    APP_SETTING(SharedDataItem, m_SharedCategoryItems, SharedCategoryItems)

    /// What is enabled of the first list of that kind; nothing without such a list.
    std::optional<Items> GetCategoryItems(ClothesKind clothesKind, bool isLogError = false);
    engine::Ref<ClothingItemSettingsItem> FindSettingsItem(ClothesKind clothesKind, std::string_view itemID,
                                                           bool isLogError = false);
    engine::Ref<ClothingItemSettingsItem> FindSettingsItem(std::string_view itemID);
};

/// The clothes of a title's heroes.
class CharacterClothingSettings final : public ClothingSettingsBase<CharacterClothingItemSettingsItem> {
    ENGINE_TYPE(CharacterClothingSettings)
public:
    using Item = engine::Ref<CharacterClothingItemSettingsItem>;
    using Category = CategoryClothesDataItem<CharacterClothingItemSettingsItem>;
    using Character = CharacterDataItem<CharacterClothingItemSettingsItem>;
    APP_SETTING(App::GameTitle, gameTitle, GameTitle)
    APP_SETTING(engine::List<Character>, m_CategoryItems, CategoryItems)

    Character* GetCharacterData(std::string_view heroID);
    /// Only what is enabled; nothing when the hero has no list of that kind.
    std::optional<engine::List<Item>> GetCategoryItems(std::string_view heroID, ClothesKind clothesKind);
    Item FindSettingsItem(std::string_view heroID, ClothesKind clothesKind, std::string_view itemID);
    /// Disabled ones too, like all that follow.
    Item FindSettingsItem(std::string_view heroID, std::string_view itemID);
    Item FindSettingsItemBySharedID(std::string_view heroID, std::string_view sharedID);
    Category* FindCategoryClothesDataItem(std::string_view heroID, ClothesKind clothesKind);
    /// What the hero owns from the start.
    Item GetDefaultBuyed(ClothesKind clothesKind, std::string_view heroID);
};

class ClothingItemsSettingsAsset final : public SettingsAsset<ClothingItemSettingsItem> {
    ENGINE_TYPE(ClothingItemsSettingsAsset)
};

}
