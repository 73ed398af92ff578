#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Blueprint.h"
#include "foundation/settings/GameTitle.h"

namespace App::Heroes {

enum class SexType : int32_t { Man = 1, Woman = 2 };

struct HeroModelItem {
    ENGINE_RECORD(HeroModelItem)
    SexType sexType = SexType::Man;
    engine::AssetLink<engine::Blueprint> heroBlueprintPath;
};

struct HeroSettingItem {
    ENGINE_RECORD(HeroSettingItem)
    GameTitle heroType{};
    engine::List<HeroModelItem> heroModelItems;
};

/// The models of each title's hero.
class HeroSettings final : public engine::Asset {
    ENGINE_TYPE(HeroSettings)
public:
    engine::List<HeroSettingItem> heroSettings{HeroSettingItem()};

    /// Nothing, and an error in the log, for a title without one.
    const HeroSettingItem* GetHeroSetting(GameTitle heroType) const;
};

}
