#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace engine {
class RectTransform;
class ScrollView;
}

namespace App {

class AutoScrollToSelectedButton;

/// Tells the list around it that the button beside it was selected.
class SelectableButton : public engine::Component, public engine::ISelect {
    ENGINE_TYPE(SelectableButton)
public:
    /// Only the first call counts.
    void Initialize(bool autoClick);
    void OnSelect(const engine::SelectionEvent& event) override;

    engine::Ref<engine::RectTransform> RectFrame() const;
    bool ClickButtonOnSelect = false; ///< selecting it is pressing it

private:
    engine::Ref<AutoScrollToSelectedButton> m_controller; ///< the nearest one above
    engine::Ref<engine::ISubmit> m_button;                ///< may be missing
    bool m_initialized = false;
};

/// Keeps the button that keys or a gamepad select in sight. It stands on the scroll view.
class AutoScrollToSelectedButton final : public engine::Component {
    ENGINE_TYPE(AutoScrollToSelectedButton)
public:
    /// After buttons came or went.
    void RefreshSelectableButtons(bool includeInactive);
    /// Leaves the list to a pointer or finger that is using it.
    void ButtonSelected(const engine::Ref<engine::RectTransform>& buttonTransform, bool forceScroll = false);
    void ScrollTo(const engine::Ref<engine::RectTransform>& buttonTransform);
    void SelectFirstButton();

private:
    void OnObjectCreated() override;

    float X_offset = 0,
          Y_offset =
              -300; ///< where the button comes to lie from the content's pivot, canvas units; 0 leaves that axis alone
    bool ClickButtonOnSelect = false;
    engine::Ref<engine::ScrollView> m_scrollRect;
    engine::List<engine::Ref<SelectableButton>> m_selectables;
};

}
