#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "foundation/settings/Setting.h"

namespace App {

struct WeaponPresetData {
    ENGINE_RECORD(WeaponPresetData)
    APP_SETTING(std::string, weaponID, WeaponID)
};

/// The weapons that everybody has in a title.
struct WeaponsPreset {
    ENGINE_RECORD(WeaponsPreset)
    APP_SETTING(engine::List<WeaponPresetData>, weapons, Weapons)
};

}
