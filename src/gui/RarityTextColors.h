#pragma once
#include "engine/assets/Asset.h"

namespace App {

/// How notices write each rarity.
class RarityTextColors final : public engine::Asset { ENGINE_TYPE(RarityTextColors) };

}
