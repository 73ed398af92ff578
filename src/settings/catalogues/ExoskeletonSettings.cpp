/*
 * Describes the exoskeletons, with their prices, preview, blueprint and the running modes that
 * restrict them, and looks up their names.
 */
#include "settings/catalogues/ExoskeletonSettings.h"
#include "app/localization/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "player/CharacterMode.h"

ENGINE_DESCRIBE(App::ExoskeletonSettingsItem) {
    type.Field("m_TransformSetting", &ExoskeletonSettingsItem::m_TransformSetting);
    type.Field("m_Prices", &ExoskeletonSettingsItem::m_Prices);
    type.Field("m_PreviewSetting", &ExoskeletonSettingsItem::m_PreviewSetting);
    type.Field("m_BlueprintRef", &ExoskeletonSettingsItem::m_BlueprintRef);
    type.Field("m_AssetReferenceSprite", &ExoskeletonSettingsItem::m_AssetReferenceSprite);
    type.Field("m_NameID", &ExoskeletonSettingsItem::m_NameID);
    type.Field("m_Icon", &ExoskeletonSettingsItem::m_Icon);
    type.Field("m_RestrictedRunningModes", &ExoskeletonSettingsItem::m_RestrictedRunningModes);
}
ENGINE_DESCRIBE(App::ExoskeletonSettings) { DescribeItems(type); }

namespace App {

// Looks the text up on each call and keeps no copy, so there is nothing to refresh after a
// language switch. It returns a reference to text the localization manager hands out, so copy it
// if it has to last.
const std::string& ExoskeletonSettingsItem::Name() const { return LocalizationManager::GetLocalizedText(m_NameID); }

}
