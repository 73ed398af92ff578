/*
 * Keeps the selected button of a scrolling list in view for players who navigate by gamepad or
 * keys. The list gives each navigable button below it a helper component; when that helper is
 * selected, it reports its rectangle to the list, which moves the content, and may then press the
 * button. A separate small component resets a scrollbar when its panel is enabled.
 */
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/ScrollView.h"
#include "foundation/input/hints/InputHelperManager.h"

namespace App {

/// Brings the scrollbar beside it back to the top whenever the panel opens.
class AutomaticScrollToTop final : public engine::Component {
    ENGINE_TYPE(AutomaticScrollToTop)
private:
    void OnObjectEnabled() override {
        const auto bar = FindComponent<engine::Scrollbar>();
        // A bar that runs from bottom to top has its upper end at 1; one that runs from top to
        // bottom has it at 0.
        bar->SetValue(bar->Direction() == engine::SlideDirection::BottomToTop ? 1 : 0);
    }
};

}

ENGINE_DESCRIBE(App::AutomaticScrollToTop) {}
ENGINE_DESCRIBE(App::SelectableButton) { ENGINE_FIELD(ClickButtonOnSelect); }
ENGINE_DESCRIBE(App::AutoScrollToSelectedButton) {
    ENGINE_FIELD(X_offset);
    ENGINE_FIELD(Y_offset);
    ENGINE_FIELD(ClickButtonOnSelect);
}

namespace App {

using engine::Ref;

void SelectableButton::Initialize(bool autoClick) {
    if (m_initialized) return;
    m_initialized = true;
    m_controller = FindInParents<AutoScrollToSelectedButton>(true);
    m_button = FindComponent<engine::ISubmit>();
    // Replaces whatever value the field held before, so the list's own setting wins for the
    // buttons it collects.
    ClickButtonOnSelect = autoClick;
}

Ref<engine::RectTransform> SelectableButton::RectFrame() const { return FindComponent<engine::RectTransform>(); }

void SelectableButton::OnSelect(const engine::SelectionEvent& event) {
    if (!m_controller) {
        // A button that no list has collected sets itself up here and will press on selection. If
        // it was set up earlier, the call returns at once, hence the second search for a list
        // above it.
        Initialize(true);
        m_controller = FindInParents<AutoScrollToSelectedButton>(true);
    }
    // Scrolling would pull a button from under the pointer that is pressing it.
    if (!engine::Input::WentDown(engine::KeyCode::MouseLeft) && engine::Input::Touches().IsEmpty())
        m_controller->ButtonSelected(RectFrame());
    if (!ClickButtonOnSelect || !m_button) return;
    engine::EventSystem::SetFirstSelected(Sceneling()); // a lost focus must not choose another one when it comes back
    m_button->OnSubmit(event);
}

void AutoScrollToSelectedButton::OnObjectCreated() {
    m_scrollRect = FindComponent<engine::ScrollView>();
    RefreshSelectableButtons(true);
}

void AutoScrollToSelectedButton::RefreshSelectableButtons(bool includeInactive) {
    m_selectables.Clear();
    Sceneling()->FindAllInChildren(m_selectables, includeInactive);
    engine::List<Ref<engine::Button>> buttons;
    Sceneling()->FindAllInChildren(buttons);
    for (const Ref<engine::Button>& button : buttons)
        if (button->NavigationMode() != engine::Selectable::Navigation::None)
            m_selectables.AddUnique(button->Sceneling()->FindOrAdd<SelectableButton>());
    for (const Ref<SelectableButton>& selectable : m_selectables) selectable->Initialize(ClickButtonOnSelect);
}

void AutoScrollToSelectedButton::ButtonSelected(const Ref<engine::RectTransform>& buttonTransform, bool) {
    if (!InputHelperManager::IsGamepad() && !(InputHelperManager::IsKeyboard() && !InputHelperManager::WasMouseClick()))
        return;
    ScrollTo(buttonTransform);
}

void AutoScrollToSelectedButton::ScrollTo(const Ref<engine::RectTransform>& buttonTransform) {
    if (!buttonTransform || !m_scrollRect || !m_scrollRect->Content()) return;
    const Ref<engine::RectTransform>& content = m_scrollRect->Content();
    content->ForceLayout(); // the list may have just changed
    // Both positions move together with the content, so the difference does not depend on the
    // current scroll. With the content's pivot at y 0, the button at -500 and an offset of -300,
    // the difference is 500 and the content is placed at 200.
    const engine::Vector3 way = Sceneling()->PointToLocal(content->Sceneling()->Position()) -
                                Sceneling()->PointToLocal(buttonTransform->Sceneling()->Position());
    engine::Vector2 place = content->AnchoredPosition();
    if (X_offset != 0) place.x = X_offset + way.x;
    if (Y_offset != 0) place.y = way.y + Y_offset;
    // Leftover scrolling speed would otherwise carry the content away from the new place.
    m_scrollRect->StopMovement();
    content->SetAnchoredPosition(place);
    m_scrollRect->KeepInside();
}

void AutoScrollToSelectedButton::SelectFirstButton() {
    // Inactive helpers are left out of this search, because the first entry found receives the
    // focus.
    RefreshSelectableButtons(false);
    if (m_selectables.IsEmpty()) return;
    const Ref<engine::Sceneling> first = m_selectables[0]->Sceneling();
    engine::EventSystem::SetFirstSelected(first);
    engine::EventSystem::Select(first);
    engine::EventSystem::SetSendsNavigation(true);
    if (m_scrollRect) m_scrollRect->ReturnToStart();
}

}
