#pragma once
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/BaseView.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "world/gui/BaseController.h"

namespace App {

/// The base of the activities' menus: the world stands still, and a button and the back key close them.
template <PanelType Type>
class ActivityView : public BaseView {
public:
    using Action = std::function<void()>;
    using Button = engine::Ref<engine::Button>;
    using Label = engine::Ref<engine::Text>;

    PanelType GetViewType() const override { return Type; }
    bool IsGameplayView() const override { return false; }

    Action Close;

protected:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        Bind(buttonClose, Close, &InputActions::No);
    }
    /// Runs whatever `action` is at that moment, from a button and, if one is named, an input action. That presses the
    /// button, if there is one.
    void Bind(const Button& button, const Action& action, ButtonAction InputActions::* input = nullptr) {
        const auto run = [&action] { Action{action}(); };
        inputs.OnClick(button, run);
        if (!input || !m_input) return;
        if (button)
            inputs.OnClick((*m_input).*input, button);
        else
            inputs.OnClick((*m_input).*input, run);
    }
    void Draw(const Label& label, const StringVar& var) const {
        if (VarIsDirty(var)) label->SetText(var.Value());
    }

    Button buttonClose;
};

/// Shows `count` rows below `parent`, reusing those in `rows`, and lets `fill(row, index)` fill each.
template <class Row, class Fill>
void FillRows(engine::List<engine::Ref<Row>>& rows, int count, const engine::Held<engine::Blueprint>& blueprint,
              const engine::Ref<engine::Sceneling>& parent, Fill fill) {
    while (rows.Count() < count) rows.Add(blueprint->Instantiate(parent)->template FindComponent<Row>());
    for (int i = 0; i < rows.Count(); ++i) {
        rows[size_t(i)]->Sceneling()->SetActive(i < count);
        if (i < count) fill(*rows[size_t(i)], i);
    }
}

}
