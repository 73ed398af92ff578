/*
 * Declares an asset that holds a bare list of minigame types, without SettingsItem records around
 * them.
 */
#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "foundation/records/AerialMinigameType.h"

namespace App {

class AerialMinigamesSettings final : public engine::Asset {
    ENGINE_TYPE(AerialMinigamesSettings)
public:
    engine::List<AerialMinigameType> aerialMinigameTypes; ///< in the order offered
};

}
