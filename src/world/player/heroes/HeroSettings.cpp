/*
 * Looks up the hero models of a title in a list that is authored as an asset.
 */
#include "world/player/heroes/HeroSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

ENGINE_DESCRIBE_ENUM(App::Heroes::SexType) { type.values = {{"Man", 1}, {"Woman", 2}}; }
ENGINE_DESCRIBE(App::Heroes::HeroModelItem) {
    ENGINE_FIELD(sexType);
    ENGINE_FIELD(heroBlueprintPath);
}
ENGINE_DESCRIBE(App::Heroes::HeroSettingItem) {
    ENGINE_FIELD(heroType);
    ENGINE_FIELD(heroModelItems);
}
ENGINE_DESCRIBE(App::Heroes::HeroSettings) { ENGINE_FIELD(heroSettings); }

namespace App::Heroes {

// The answer points into heroSettings, so it must not be kept across a change of that list, and
// callers have to check it for null.
const HeroSettingItem* HeroSettings::GetHeroSetting(GameTitle heroType) const {
    const HeroSettingItem* found =
        heroSettings.Find([&](const HeroSettingItem& item) { return item.heroType == heroType; });
    if (!found) engine::Log::Error("HeroSettings not found.");
    return found;
}

}
