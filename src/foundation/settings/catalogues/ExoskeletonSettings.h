/*
 * Defines a catalogue entry that carries prices, a preview and links to its model and picture,
 * together with the asset that lists such entries. One item answers for several interfaces at
 * once: the overrides hand out its own fields or the key it inherits, so callers can work through
 * one interface without knowing the class.
 */
#pragma once
#include "foundation/save/wallet/CollectableItems.h"
#include "foundation/settings/catalogues/VendorProduct.h"

namespace App {

// The fixed underlying type lets the item store a value of it without seeing the enumerators.
enum class CharacterMode : int32_t;

class ExoskeletonSettingsItem final : public SettingsItem,
                                      public ICollectableExoskeletonID,
                                      public IVendorProduct,
                                      public IKeyloadSettingsItem,
                                      public IPreviewSettings {
    ENGINE_TYPE(ExoskeletonSettingsItem)
public:
    APP_SETTING(App::TransformSetting, m_TransformSetting, TransformSetting)
    ShopPrices m_Prices;
    // `App::` is needed because this class has a method of the same name, which hides the type.
    App::PreviewSettings m_PreviewSetting;
    engine::AssetLink<engine::Blueprint> m_BlueprintRef;
    engine::AssetLink<engine::Sprite> m_AssetReferenceSprite;
    int m_NameID = 0; ///< text
    APP_SETTING(engine::Held<engine::Sprite>, m_Icon, SelectorIcon)
    CharacterMode m_RestrictedRunningModes{};

    const std::string& Name() const;
    const std::string& ExoskeletonID() const override { return SettingsItem::ID(); }
    // The qualified call matters: a bare ID() would call this override again without end.
    const std::string& ID() const override { return SettingsItem::ID(); }
    int TitleID() const override { return m_NameID; }
    // There is no description field, so this is 0 for all items.
    int DescriptionID() const override { return 0; }
    const engine::Held<engine::Sprite>& Image() const override { return m_Icon; }
    const ShopPrices& Prices() const override { return m_Prices; }
    const engine::AssetLink<engine::Blueprint>& BlueprintReference() const override { return m_BlueprintRef; }
    const engine::AssetLink<engine::Sprite>& SpriteReference() const override { return m_AssetReferenceSprite; }
    const App::PreviewSettings& PreviewSettings() const override { return m_PreviewSetting; }
};

class ExoskeletonSettings final : public VendorProductsAsset<ExoskeletonSettingsItem> {
    ENGINE_TYPE(ExoskeletonSettings)
public:
    engine::Ref<ExoskeletonSettingsItem> FindSettingsItem(std::string_view id) { return Find(id); }
};

}
