/*
 * Registers the stored fields of shop items and consumables, together with the names of the
 * consumable types.
 */
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

// Names and numbers are paired by hand, so a type that is added or renumbered has to be entered
// here as well.
ENGINE_DESCRIBE_ENUM(App::ConsumableItemType) { type.values = {{"Health", 0}, {"Armor", 1}, {"Experience", 2}}; }
ENGINE_DESCRIBE(App::ShopSettingsItemBase) {
    ENGINE_FIELD(m_TitleID);
    ENGINE_FIELD(m_DescriptionID);
    ENGINE_FIELD(m_Image);
    ENGINE_FIELD(m_Prices);
}
ENGINE_DESCRIBE(App::ConsumableSettingsItem) {
    ENGINE_FIELD(m_ConsumableItemType);
    ENGINE_FIELD(m_Amount);
    ENGINE_FIELD(m_TransformSetting);
    ENGINE_FIELD(m_BlueprintRef);
    ENGINE_FIELD(m_AssetReferenceSprite);
    ENGINE_FIELD(m_PreviewSettings);
}
ENGINE_DESCRIBE(App::ConsumableSettings) { DescribeItems(type); }
