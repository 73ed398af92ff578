#pragma once
#include "engine/core/Map.h"
#include "engine/scene/Blueprint.h"
#include "foundation/settings/catalogues/VendorProduct.h"

namespace App {

enum class PanelType : int32_t;
class VendorItem;
class VendorItemCreatorProvider;

/// Names the creator that finds items where none are listed.
struct CreatorSettings {
    ENGINE_RECORD(CreatorSettings)
    APP_SETTING(bool, m_IsActiveCreator, IsActiveCreator)
    APP_SETTING(std::string, m_CreatorID, CreatorID)
    APP_SETTING(bool, m_IsAlwaysVisible, IsAlwaysVisible)                ///< also with nothing to offer
    std::string m_BlueprintPath;                                         ///< a note for authors
    APP_SETTING(engine::Held<engine::Blueprint>, m_Blueprint, Blueprint) ///< a row
};

/// Something that a shop lists: names the product, which stands in a catalogue.
class VendorSettingsItem final : public SettingsItem {
    ENGINE_TYPE(VendorSettingsItem)
public:
    APP_SETTING(std::string, m_ItemID, ItemID)
    std::string m_BlueprintPath; ///< a note for authors
    APP_SETTING(engine::Held<engine::Blueprint>, m_Blueprint, Blueprint)
    APP_SETTING(engine::Held<engine::Sprite>, m_FrameSprite, FrameSprite)
    APP_SETTING(engine::AssetLink<engine::Blueprint>, m_BlueprintReference, BlueprintReference)

    // For those that are made while the game runs.
    void Initialize(std::string itemID) { m_ItemID = std::move(itemID); }
    void Initialize(std::string itemID, const engine::Held<engine::Blueprint>& blueprint,
                    const engine::Held<engine::Sprite>& frameSprite) {
        Initialize(std::move(itemID));
        m_Blueprint = blueprint, m_FrameSprite = frameSprite;
    }
    void Initialize(std::string itemID, engine::AssetLink<engine::Blueprint> blueprintReference,
                    const engine::Held<engine::Sprite>& frameSprite) {
        Initialize(std::move(itemID));
        m_BlueprintReference = std::move(blueprintReference), m_FrameSprite = frameSprite;
    }
};

class VendorSettings final : public engine::Asset {
    ENGINE_TYPE(VendorSettings)
public:
    engine::List<VendorSettingsItem> m_Items;
};

class ShopSubCategorySettingsItem final : public SettingsItem {
    ENGINE_TYPE(ShopSubCategorySettingsItem)
public:
    APP_SETTING(engine::List<std::string>, m_DisableOnPlatforms, DisableOnPlatforms) ///< "Mobile", "PC", "Switch"
    APP_SETTING(int, m_NameID, NameID)                                               ///< text
    APP_SETTING(engine::Held<engine::Sprite>, m_Image, Image)
    APP_SETTING(bool, m_IsVerticalScrollbar, IsVerticalScrollbar)
    APP_SETTING(App::CreatorSettings, m_CreatorSettings, CreatorSettings)
    engine::List<VendorSettingsItem> m_Items;       ///< without an active creator
    APP_SETTING(bool, m_IsFavourites, IsFavourites) ///< shows the player's own choice
    APP_SETTING(bool, m_EnablePaging, EnablePaging)

    engine::List<VendorSettingsItem>& Items() { return m_Items; }
};

class ShopCategorySettingsItem final : public SettingsItem {
    ENGINE_TYPE(ShopCategorySettingsItem)
public:
    APP_SETTING(int, m_NameID, NameID) ///< text
    engine::List<ShopSubCategorySettingsItem> m_SubCategorySettingsItems;
    APP_SETTING(bool, m_IsShowNestedView, IsShowNestedView)
    APP_SETTING(App::PanelType, m_PanelType, PanelType) ///< shows the category

    engine::List<ShopSubCategorySettingsItem>& SubCategorySettingsItems() { return m_SubCategorySettingsItems; }
};

/// A shop: its categories in order.
class ShopItemsSettings final : public SettingsAsset<ShopCategorySettingsItem> {
    ENGINE_TYPE(ShopItemsSettings)
public:
    using VendorItems = engine::List<std::shared_ptr<VendorItem>>;
    using SubCategories = engine::Map<std::string, VendorItems>;

    /// Category, then sub-category, both by ID. Favourites that a creator finds are not in it.
    const engine::Map<std::string, SubCategories>& VendorItemsDictionary() const { return m_VendorItemsDictionary; }
    /// Fills the dictionary; only the first call counts.
    void InitializeDictionary(VendorItemCreatorProvider& creators);

private:
    engine::Map<std::string, SubCategories> m_VendorItemsDictionary;
    bool m_HasDictionary = false;
};

}
