/*
 * Defines a shop item that gives an amount of health, armor or experience, and the asset that
 * lists such items. One record serves several users through its interfaces: the type for
 * collecting, the blueprint and sprite for loading, and the preview settings for display.
 */
#pragma once
#include "foundation/save/wallet/CollectableItems.h"
#include "foundation/settings/catalogues/ShopSettingsItem.h"

namespace App {

class ConsumableSettingsItem final : public ShopSettingsItemBase,
                                     public ICollectableConsumableItem,
                                     public IKeyloadSettingsItem,
                                     public IPreviewSettings {
    ENGINE_TYPE(ConsumableSettingsItem)
public:
    // The type is written with App:: because inside this class the plain name is the method below.
    App::ConsumableItemType m_ConsumableItemType = App::ConsumableItemType::Health;
    APP_SETTING(int, m_Amount, Amount, 1) ///< health, armor or experience
    APP_SETTING(App::TransformSetting, m_TransformSetting, TransformSetting)
    engine::AssetLink<engine::Blueprint> m_BlueprintRef;
    engine::AssetLink<engine::Sprite> m_AssetReferenceSprite;
    App::PreviewSettings m_PreviewSettings;

    App::ConsumableItemType ConsumableItemType() const override { return m_ConsumableItemType; }
    const engine::AssetLink<engine::Blueprint>& BlueprintReference() const override { return m_BlueprintRef; }
    const engine::AssetLink<engine::Sprite>& SpriteReference() const override { return m_AssetReferenceSprite; }
    const App::PreviewSettings& PreviewSettings() const override { return m_PreviewSettings; }
};
class ConsumableSettings final : public VendorProductsAsset<ConsumableSettingsItem> {
    ENGINE_TYPE(ConsumableSettings)
};

}
