/*
 * An asset that pairs rarities with text colours and answers for unlisted ones with a default.
 */
#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "engine/math/Vector.h"

namespace App {

enum class RarityType : uint8_t;

struct RarityColor {
    ENGINE_RECORD(RarityColor)
    RarityType rarity{};
    engine::Color color = engine::Color::White;
};

/// How notices write each rarity.
class RarityTextColors final : public engine::Asset {
    ENGINE_TYPE(RarityTextColors)
public:
    engine::Color GetRarityColor(RarityType rarity) const;

private:
    // Filled from the asset's data; each rarity should appear once, as a lookup yields a single
    // entry.
    engine::List<RarityColor> rarityColors;
    engine::Color defaultColor = engine::Color::White; ///< for those without one
};

}
