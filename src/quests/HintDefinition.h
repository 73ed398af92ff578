#pragma once
#include "engine/core/Type.h"

namespace App {

/// A key or button that the hint bars explain.
struct HintDefinition {
    ENGINE_RECORD(HintDefinition)
    std::string CustomText; ///< in place of the action's name
    std::string InputActionName;
    bool UseCustomLocalizationID = false;
    int CustomLocalizationID = 0; ///< text
    bool DontClear = false;       ///< stays when the bar is cleared, unless forced
    bool VisibleWithGamepad = true;
    bool VisibleWithKeyboard = true;
    bool ShowDuringQuests = true;
    int MaxHintCount = 0;       ///< times in one run; 0 for always
    bool InstanceShown = false; ///< run time
    bool IgnoreInstanceShown = false;
    bool DissapearWhenUsed = false;
    float AutoDissapearIn = 0; ///< real seconds; 0 for never
};

}
