/*
 * Describes the fields of the preset to the engine and fills its list from the booster catalogue.
 */
#include "foundation/records/BoostersPreset.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/BoosterSettings.h"

ENGINE_DESCRIBE(App::BoostersPresetData) { ENGINE_FIELD(boosterID); }
ENGINE_DESCRIBE(App::BoostersPreset) {
    ENGINE_FIELD(m_IsAvailable);
    ENGINE_FIELD(boosters);
}

namespace App {

// The search runs over the growing list, so an id that the catalogue holds twice is added once.
// Entries already listed stay, even if the catalogue has disabled them.
void BoostersPreset::ImportAllBoosters() {
    for (const BoosterSettingItem& item : SettingsManager::BoosterSettings()->Items())
        if (!item.BoosterID().empty() && !item.IsDisabled() &&
            !boosters.Find([&](const auto& known) { return known.boosterID == item.BoosterID(); }))
            boosters.Add({item.BoosterID()});
}

}
