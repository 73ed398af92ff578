#pragma once
#include "activities/panels/AnimatedPanels.h"
#include "activities/prison/PrisonFightManager.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/gui/BaseController.h"

namespace App {

/// A screen of the prison's fight club: the arena goes on behind it, and of the HUD only the money shows.
template <PanelType Type>
class PrisonFightView : public BaseAnimatedView {
public:
    PanelType GetViewType() const override { return Type; }
    bool IsGameplayView() const override { return true; }
    /// Only the main menu has a selection; elsewhere the confirm action belongs to one button.
    bool IgnoreEventSystem() const override { return Type != PanelType::PrisonFightMainMenu; }
    bool LockingCursor() const override { return false; }
    const engine::Ref<BasePanelManager>& Panels() const { return m_panelManager; }

protected:
    void OnShow(bool resume) override {
        BaseAnimatedView::OnShow(resume);
        shared->scoreSnippet.SetActive(true);
    }
    /// The action presses the button.
    void Map(ButtonAction& action, const engine::Ref<engine::Button>& button) {
        inputs.OnClick(action, [button] { button->Click(); });
    }
};

template <class View>
class PrisonFightController : public BaseAnimatedController<View> {
protected:
    void OnInitialize() override { fightManager = ServiceLocator::Get<PrisonFightManager>(); }
    void Open(PanelType type) { this->view->Panels()->OpenPanel(type, true); }
    /// Gives up the fight that is set up.
    void BackToMenu() {
        Open(PanelType::PrisonFightMainMenu);
        ServiceLocator::SendMessage(MessageID::PrisonFightClub::BackToMenu, this);
    }

    engine::Ref<PrisonFightManager> fightManager;
};

}
