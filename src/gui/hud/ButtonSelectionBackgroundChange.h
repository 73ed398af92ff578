#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Colours the background of a button while it is selected.
class ButtonSelectionBackgroundChange final : public engine::Component {
    ENGINE_TYPE(ButtonSelectionBackgroundChange)
public:
    void Refresh();
};

}
