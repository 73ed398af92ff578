/*
 * Registers the dog catalogue's fields and works out breed names, prices and levels. Breed names
 * are cached per dog and depend on the language, so LanguageChanged has to run after a switch.
 * Levels and experience are converted through expTable.
 */
#include "foundation/settings/catalogues/DogSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/settings/IGameConfig.h"

ENGINE_DESCRIBE(App::DogSettingsItem) {
    ENGINE_FIELD(blueprintRef);
    ENGINE_FIELD(breedID);
    ENGINE_FIELD(price);
    ENGINE_FIELD(minHealth);
    ENGINE_FIELD(maxHealth);
    ENGINE_FIELD(walkSpeed);
    ENGINE_FIELD(runSpeed);
    ENGINE_FIELD(minScale);
    ENGINE_FIELD(maxScale);
    ENGINE_FIELD(shopScale);
    ENGINE_FIELD(shopOffset);
    ENGINE_FIELD(attackRange);
    ENGINE_FIELD(minDamage);
    ENGINE_FIELD(maxDamage);
    ENGINE_FIELD(isDog);
}
ENGINE_DESCRIBE(App::DogSettings) {
    DescribeItems(type);
    ENGINE_FIELD(reviveTime);
    ENGINE_FIELD(reviveFee);
    ENGINE_FIELD(expPerKill);
    ENGINE_FIELD(deathPenalty);
    ENGINE_FIELD(expTable);
}

namespace App {

// The text is fetched on the first call and then reused.
const std::string& DogSettingsItem::Breed() const {
    if (breed.empty()) breed = LocalizationManager::GetLocalizedText(breedID);
    return breed;
}

// The director must not be null, as its config supplies the restrictions that may alter the price.
int DogSettingsItem::GetPrice(const engine::Ref<GameplayDirector>& director) const {
    return WithGameMoneyMultiply(director->GameConfig()->PlatformRestrictionSettings(), price);
}

void DogSettingsItem::LanguageChanged() { breed = LocalizationManager::GetLocalizedText(breedID); }

// Searches from the top for the highest level reached, so expTable must ascend. With {0, 100,
// 300}, 150 fails 300 but passes 100 and gives level 2. An empty table gives 1.
int DogSettings::GetLevel(int experience) const {
    for (int level = expTable.Count(); level > 0; --level)
        if (experience >= expTable[size_t(level - 1)]) return level;
    return 1;
}

// With the same table, level 3 needs 300, while levels 0 and 4 are outside it and give 0.
int DogSettings::GetRequiredExp(int level) const {
    return level < 1 || level > expTable.Count() ? 0 : expTable[size_t(level - 1)];
}

void DogSettings::LanguageChanged() {
    for (DogSettingsItem& dog : items) dog.LanguageChanged();
}

}
