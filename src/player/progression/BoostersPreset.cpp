/*
 * Registers the fields of booster presets under text names and fills a preset from the booster
 * catalogue.
 */
#include "player/progression/BoostersPreset.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/BoosterSettings.h"

ENGINE_DESCRIBE(App::BoostersPresetData) { type.Field("boosterID", &BoostersPresetData::boosterID); }
ENGINE_DESCRIBE(App::BoostersPreset) {
    type.Field("m_IsAvailable", &BoostersPreset::m_IsAvailable);
    type.Field("boosters", &BoostersPreset::boosters);
}

namespace App {

// Entries already in the list stay. An item is added only when it has an id, is not disabled and
// is not listed yet, so a second import adds no duplicates.
void BoostersPreset::ImportAllBoosters() {
    for (const BoosterSettingItem& item : SettingsManager::BoosterSettings()->Items())
        if (!item.BoosterID().empty() && !item.IsDisabled() && !boosters.Find([&](const auto& known) { return known.boosterID == item.BoosterID(); }))
            boosters.Add({item.BoosterID()});
}

}
