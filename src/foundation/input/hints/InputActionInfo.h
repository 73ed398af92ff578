#pragma once
#include "engine/core/List.h"
#include "engine/core/Map.h"
#include "engine/input/KeyCode.h"
#include "engine/ui/Sprite.h"

namespace App {

/// One way to trigger an action.
struct InputItemInfo {
    engine::Held<engine::Sprite> icon, iconInvert; ///< of each direction; without icons the key's name is shown
    engine::KeyCode key = engine::KeyCode::None;
    std::string axis;
    bool isInverted = false;
    engine::List<InputItemInfo> combinationItems; ///< what is held together with it
};
using InputCombinationInfo = InputItemInfo;

/// What hints and the list of keys tell about an action.
struct InputActionInfo {
    int localizedNameID = 0, localizedDescriptionID = 0; ///< texts
    bool doublePressInfo = false;
    engine::List<InputItemInfo> keyboardMapping;
    engine::Map<std::string, engine::List<InputItemInfo>> gamepadMappings; ///< by name of the gamepad
};

}
