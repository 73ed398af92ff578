/*
 * Gives a button's target graphic the button's selected colour while its object is the event
 * system's selection, and otherwise the colour the graphic had at the first change.
 */
#include "foundation/gui/controls/ButtonSelectionBackgroundChange.h"
#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"

ENGINE_DESCRIBE(App::ButtonSelectionBackgroundChange) {}

namespace App {

void ButtonSelectionBackgroundChange::Refresh() { Show(engine::EventSystem::Selected() == Sceneling()); }

void ButtonSelectionBackgroundChange::Show(bool isSelected) {
    const auto button = FindComponent<engine::Button>();
    // Stored before the first tint, so the selected colour is not mistaken for the normal one.
    if (!m_def_color) m_def_color = button->Target()->GetColor();
    button->Target()->SetColor(isSelected ? button->Colors().selected : *m_def_color);
}

}
