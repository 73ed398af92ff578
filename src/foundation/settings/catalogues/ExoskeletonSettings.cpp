/*
 * Registers the fields of a catalogue entry and its list with the engine's description system, and
 * fetches the entry's display name from the localization manager.
 */
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/records/CharacterMode.h"

ENGINE_DESCRIBE(App::ExoskeletonSettingsItem) {
    ENGINE_FIELD(m_TransformSetting);
    ENGINE_FIELD(m_Prices);
    ENGINE_FIELD(m_PreviewSetting);
    ENGINE_FIELD(m_BlueprintRef);
    ENGINE_FIELD(m_AssetReferenceSprite);
    ENGINE_FIELD(m_NameID);
    ENGINE_FIELD(m_Icon);
    ENGINE_FIELD(m_RestrictedRunningModes);
}
ENGINE_DESCRIBE(App::ExoskeletonSettings) { DescribeItems(type); }

namespace App {

// Looked up by `m_NameID` on each call, so the item keeps no copy of the text.
const std::string& ExoskeletonSettingsItem::Name() const { return LocalizationManager::GetLocalizedText(m_NameID); }

}
