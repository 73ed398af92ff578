/*
 * Describes consumables and the base part of a shop item, which holds title, description, image
 * and prices. The consumable adds what it gives, how much of it, and how it is shown.
 */
#include "settings/catalogues/ConsumableSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

// Picks what m_Amount is an amount of: health, armor or experience.
ENGINE_DESCRIBE_ENUM(App::ConsumableItemType) { type.values = {{"Health", 0}, {"Armor", 1}, {"Experience", 2}}; }
ENGINE_DESCRIBE(App::ShopSettingsItemBase) {
    // Title and description are ids, not texts.
    type.Field("m_TitleID", &ShopSettingsItemBase::m_TitleID);
    type.Field("m_DescriptionID", &ShopSettingsItemBase::m_DescriptionID);
    type.Field("m_Image", &ShopSettingsItemBase::m_Image);
    type.Field("m_Prices", &ShopSettingsItemBase::m_Prices);
}
ENGINE_DESCRIBE(App::ConsumableSettingsItem) {
    type.Field("m_ConsumableItemType", &ConsumableSettingsItem::m_ConsumableItemType);
    type.Field("m_Amount", &ConsumableSettingsItem::m_Amount);
    type.Field("m_TransformSetting", &ConsumableSettingsItem::m_TransformSetting);
    type.Field("m_BlueprintRef", &ConsumableSettingsItem::m_BlueprintRef);
    type.Field("m_AssetReferenceSprite", &ConsumableSettingsItem::m_AssetReferenceSprite);
    type.Field("m_PreviewSettings", &ConsumableSettingsItem::m_PreviewSettings);
}
ENGINE_DESCRIBE(App::ConsumableSettings) { DescribeItems(type); }
