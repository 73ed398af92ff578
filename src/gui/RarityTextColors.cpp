/*
 * Maps a rarity to its text colour by searching a described list of pairs.
 */
#include "gui/RarityTextColors.h"
#include "engine/core/Describe.h"
#include "settings/catalogues/LootSettings.h"

ENGINE_DESCRIBE(App::RarityColor) {
    type.Field("rarity", &RarityColor::rarity);
    type.Field("color", &RarityColor::color);
}
ENGINE_DESCRIBE(App::RarityTextColors) {
    type.Field("rarityColors", &RarityTextColors::rarityColors);
    type.Field("defaultColor", &RarityTextColors::defaultColor);
}

namespace App {

// The first entry that matches wins, so a later duplicate is ignored; a rarity without an entry
// gets `defaultColor`.
engine::Color RarityTextColors::GetRarityColor(RarityType rarity) const {
    const RarityColor* found = rarityColors.Find([&](const RarityColor& item) { return item.rarity == rarity; });
    return found ? found->color : defaultColor;
}

}
