#pragma once
#include "engine/scene/Component.h"
#include "foundation/input/InputItems.h"

namespace App {

/// When sticks and combinations count as pressed.
class InputActionHelper final : public engine::Component {
    ENGINE_TYPE(InputActionHelper)
public:
    static bool AxisPressed(float value, const AxisModulation& modulation);
    /// All of them are held; true without any.
    static bool CombinationsPressed(const engine::List<CombinationItem>& combinations,
                                    const engine::List<bool>& buttons, const engine::List<float>& axes);
};

}
