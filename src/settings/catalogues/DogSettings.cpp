/*
 * Describes the dogs on offer and the rules they share, such as reviving and experience. Breed
 * names are looked up on first use and kept, so LanguageChanged has to run after a language
 * switch. Levels come from expTable, in which entry 0 belongs to level 1.
 */
#include "settings/catalogues/DogSettings.h"
#include "app/localization/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "shop/VendorItem.h"

ENGINE_DESCRIBE(App::DogSettingsItem) {
    type.Field("blueprintRef", &DogSettingsItem::blueprintRef);
    type.Field("breedID", &DogSettingsItem::breedID);
    type.Field("price", &DogSettingsItem::price);
    type.Field("minHealth", &DogSettingsItem::minHealth);
    type.Field("maxHealth", &DogSettingsItem::maxHealth);
    type.Field("walkSpeed", &DogSettingsItem::walkSpeed);
    type.Field("runSpeed", &DogSettingsItem::runSpeed);
    type.Field("minScale", &DogSettingsItem::minScale);
    type.Field("maxScale", &DogSettingsItem::maxScale);
    type.Field("shopScale", &DogSettingsItem::shopScale);
    type.Field("shopOffset", &DogSettingsItem::shopOffset);
    type.Field("attackRange", &DogSettingsItem::attackRange);
    type.Field("minDamage", &DogSettingsItem::minDamage);
    type.Field("maxDamage", &DogSettingsItem::maxDamage);
    type.Field("isDog", &DogSettingsItem::isDog);
}
ENGINE_DESCRIBE(App::DogSettings) {
    DescribeItems(type);
    type.Field("reviveTime", &DogSettings::reviveTime);
    type.Field("reviveFee", &DogSettings::reviveFee);
    type.Field("expPerKill", &DogSettings::expPerKill);
    type.Field("deathPenalty", &DogSettings::deathPenalty);
    type.Field("expTable", &DogSettings::expTable);
}

namespace App {

const std::string& DogSettingsItem::Breed() const {
    if (breed.empty()) breed = LocalizationManager::GetLocalizedText(breedID);
    return breed;
}

int DogSettingsItem::GetPrice(const engine::Ref<GameplayDirector>& director) const { return VendorItem::GetSellPrice(director, price, AttributeType::None); }

// Overwrites the kept text without a test, because Breed() does a look-up only while it is empty.
void DogSettingsItem::LanguageChanged() { breed = LocalizationManager::GetLocalizedText(breedID); }

// Walks down from the top level to the first threshold that is reached, which needs a table in
// ascending order. With {0, 100, 300}, 150 experience fails 300, reaches 100 and gives level 2.
int DogSettings::GetLevel(int experience) const {
    for (int level = expTable.Count(); level > 0; --level)
        if (experience >= expTable[size_t(level - 1)]) return level;
    // An empty table, or experience below the first threshold, still counts as level 1.
    return 1;
}

// The threshold of a level: with {0, 100, 300}, level 2 gives 100. Levels 0 and 4 lie outside the
// table and give 0, which is also what level 1 gives here.
int DogSettings::GetRequiredExp(int level) const { return level < 1 || level > expTable.Count() ? 0 : expTable[size_t(level - 1)]; }

void DogSettings::LanguageChanged() {
    for (DogSettingsItem& dog : items) dog.LanguageChanged();
}

}
