/*
 * Describes the hero settings to the engine, from the list down to the single model with its sex
 * and blueprint path, and looks up the entry for a hero type.
 */
#include "player/heroes/HeroSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

// The values start at 1, so 0 has no name here.
ENGINE_DESCRIBE_ENUM(App::Heroes::SexType) { type.values = {{"Man", 1}, {"Woman", 2}}; }
ENGINE_DESCRIBE(App::Heroes::HeroModelItem) {
    type.Field("sexType", &HeroModelItem::sexType);
    type.Field("heroBlueprintPath", &HeroModelItem::heroBlueprintPath);
}
ENGINE_DESCRIBE(App::Heroes::HeroSettingItem) {
    type.Field("heroType", &HeroSettingItem::heroType);
    type.Field("heroModelItems", &HeroSettingItem::heroModelItems);
}
ENGINE_DESCRIBE(App::Heroes::HeroSettings) { type.Field("heroSettings", &HeroSettings::heroSettings); }

namespace App::Heroes {

const HeroSettingItem* HeroSettings::GetHeroSetting(GameTitle heroType) const {
    const HeroSettingItem* found = heroSettings.Find([&](const HeroSettingItem& item) { return item.heroType == heroType; });
    // A missing type is logged and still returned as null, so callers must check the result.
    if (!found) engine::Log::Error("HeroSettings not found.");
    return found;
}

}
