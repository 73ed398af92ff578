#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Goes back and forth between two looks of an element until it is told to stop.
class UIEffectBase : public engine::Component {
    ENGINE_TYPE(UIEffectBase)
public:
    /// After so many seconds of real time; a count above 0 replaces the authored one.
    void Activate(float activeDelay, bool isActiveCountRepeat, int countRepeat);
    void Deactivate();
};

/// Makes a button glow.
class UISelectableColorMultiplierEffect final : public UIEffectBase {
    ENGINE_TYPE(UISelectableColorMultiplierEffect)
};

}
