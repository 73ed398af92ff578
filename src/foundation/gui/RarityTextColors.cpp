/*
 * Describes the colour table and looks colours up in it by rarity.
 */
#include "foundation/gui/RarityTextColors.h"
#include "engine/core/Describe.h"
#include "foundation/settings/catalogues/LootSettings.h"

ENGINE_DESCRIBE(App::RarityColor) {
    ENGINE_FIELD(rarity);
    ENGINE_FIELD(color);
}
ENGINE_DESCRIBE(App::RarityTextColors) {
    ENGINE_FIELD(rarityColors);
    ENGINE_FIELD(defaultColor);
}

namespace App {

// A linear search; a rarity missing from the list, or an empty list, gives `defaultColor`.
engine::Color RarityTextColors::GetRarityColor(RarityType rarity) const {
    const RarityColor* found = rarityColors.Find([&](const RarityColor& item) { return item.rarity == rarity; });
    return found ? found->color : defaultColor;
}

}
