#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace App {

/// Colours the background of a button while it is selected.
class ButtonSelectionBackgroundChange final : public engine::Component,
                                              public engine::ISelect,
                                              public engine::IDeselect {
    ENGINE_TYPE(ButtonSelectionBackgroundChange)
public:
    void Refresh();
    void OnSelect(const engine::SelectionEvent&) override { Refresh(); }
    void OnDeselect(const engine::SelectionEvent&) override { Show(false); }

private:
    void Show(bool isSelected);

    std::optional<engine::Color> m_def_color; ///< taken at the first change
};

}
