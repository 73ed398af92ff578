/*
 * Holds the parts of settings access that need the complete catalogue classes, which the header
 * only forward-declares. Catalogues are reached through their accessors, so a walk over the shops
 * or a change of language can be what first loads one.
 */
#include "foundation/settings/SettingsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/services/achievements/AchievementSettings.h"
#include "foundation/settings/CharacterClothingSettingsProvider.h"
#include "foundation/settings/SettingsContainer.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "foundation/settings/catalogues/DogSettings.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/settings/catalogues/LootSettings.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"

ENGINE_DESCRIBE(App::SettingsItem) {
    ENGINE_FIELD(id);
    ENGINE_FIELD(isDisabled);
}
ENGINE_DESCRIBE(App::SettingsContainer) { ENGINE_FIELD(settings); }

namespace App {

// The object is not deleted once made, so a pointer handed out after Initialize stays valid.
const CharacterClothingSettingsProvider* SettingsManager::s_ClothingProvider = nullptr;

// The test and the assignment take no lock, so first calls must not overlap on several threads.
void SettingsManager::Initialize(GameTitle title) {
    if (!s_ClothingProvider)
        s_ClothingProvider = new App::CharacterClothingSettingsProvider(title); // for the rest of the run
}

// Turning a catalogue into its provider interface needs the full class, so each catalogue named
// here must have its header included above.
engine::Ref<IVendorProductItemsProvider> VendorProductProviders::Walker::operator*() const {
    switch (index) {
    case 0: return SettingsManager::VehicleSettings();
    case 1: return SettingsManager::WeaponSettings();
    case 2: return SettingsManager::BoosterSettings();
    case 3: return SettingsManager::ConsumableSettings();
    case 4: return SettingsManager::FarmingAnimalsSettings();
    case 5: return SettingsManager::FarmingPlantsSettings();
    case 6: return SettingsManager::LootBoxSettings();
    case 7: return SettingsManager::PremiumShopItemSettings();
    case 8: return SettingsManager::ExoskeletonSettings();
    // Stands for index 9, the last before end(). A catalogue added to the walk needs its own case
    // here and a higher end().
    default: return SettingsManager::AchievementSettings();
    }
}

void SettingsManager::RiseOnLanguageChanged() {
    // Loads the catalogue if nobody has asked for it yet; the test covers a failed load.
    if (const auto dogs = DogSettings()) dogs->LanguageChanged();
}

void SettingsManager::LogInvalid(const std::string& type, std::string_view path) {
    engine::Log::Error("Settings [{0}] Path [{1}] Is invalid", type, path);
}

}
