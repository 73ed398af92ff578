#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "foundation/settings/Setting.h"

namespace App {

enum class HairLengthType : int32_t { Short = 0, Medium = 1, Long = 2 };
enum class HairType : int32_t { Curly = 0, Straight = 1 };
enum class HairCutPriceType : int32_t { Cheap = 0, MediumExpensive = 1, Expensive = 2, VeryExpensive = 3 };
enum class HairCutLookType : int32_t { Nice = 0, Marvelous = 1 };

/// A haircut as customers ask for it.
struct HairDefinition {
    ENGINE_RECORD(HairDefinition)
    APP_SETTING(App::HairLengthType, hairLengthType, HairLengthType)
    APP_SETTING(App::HairType, hairType, HairType)
    APP_SETTING(App::HairCutPriceType, hairCutPriceType, HairCutPriceType)
    APP_SETTING(App::HairCutLookType, hairCutLookType, HairCutLookType)

    friend bool operator==(const HairDefinition&, const HairDefinition&) = default;
};

/// How many haircuts of one rating a customer's list holds.
struct RequirementByStar {
    ENGINE_RECORD(RequirementByStar)
    APP_SETTING(int, star, Star) ///< 1..5
    APP_SETTING(int, count, Count)
    APP_SETTING(bool, isAdd, IsAdd) ///< more of them may fill the list up
};

struct CustomerRequirementSettings {
    ENGINE_RECORD(CustomerRequirementSettings)
    APP_SETTING(int, activatedItemsCount, ActivatedItemsCount, 15) ///< a customer with fewer haircuts offers them all
    APP_SETTING(engine::List<RequirementByStar>, requirementPerStars, RequirementPerStars)
};

}
