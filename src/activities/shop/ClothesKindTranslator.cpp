/*
 * Maps a clothes kind to the number of its localized text through a fixed table, and falls back to
 * the enumerator's name where the table has no entry.
 */
#include "activities/shop/ClothesKindTranslator.h"

#include "engine/core/Describe.h"
#include "foundation/app/localization/LocalizationManager.h"

namespace App {

int ClothesKindTranslator::GetTextID(ClothesKind kind) {
    using enum ClothesKind;
    // The order of the pairs is free, since the search compares the keys one by one. If a kind
    // stood here twice, the first pair would win.
    static constexpr std::pair<ClothesKind, int> texts[] = {
        {Shirt, 109},     {Pants, 103},       {Hat, 108},        {Glasses, 104},  {Mask, 114},    {Face, 115},
        {Skin, 107},      {Outfit, 149},      {Scarf, 160},      {Bag, 150},      {Holster, 151}, {Pocket, 161},
        {Hair, 142},      {Wrist, 139},       {Elbow, 140},      {Shorts, 147},   {Beard, 141},   {TattooFace, 146},
        {TattooArm, 143}, {TattooChest, 145}, {TattooBack, 144}, {Backpack, 152}, {Armor, 164},   {Character, 3}};
    for (const auto& [named, textID] : texts)
        if (named == kind) return textID;
    return 0;
}

std::string ClothesKindTranslator::Translate(ClothesKind kind) {
    const int textID = GetTextID(kind);
    // Zero stands for no text, so the numbers in the table must stay above it: Hat gives 108 and
    // is localized, while a kind outside the table gives 0 and goes to EnumText.
    return textID > 0 ? LocalizationManager::GetLocalizedText(textID) : engine::EnumText(kind);
}

}
