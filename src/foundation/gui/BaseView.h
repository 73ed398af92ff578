#pragma once
#include "engine/core/List.h"
#include "foundation/gui/AbstractView.h"
#include "foundation/gui/GlobalVars.h"
#include "foundation/gui/ListenerScope.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/hints/HintDefinition.h"
#include "foundation/gui/hints/HintsBarManager.h"

namespace App {

class InputHelperManager;

/// The base of the game's screens: with hints about keys and buttons, and a cursor where it is needed.
class BaseView : public AbstractView {
    ENGINE_TYPE(BaseView)
public:
    static constexpr float HIDE_DELAY = 40; ///< seconds until hints that hide themselves are gone

protected:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;
    void OnUnregisterInputs() override;
    /// Where keys and gamepad start on this screen.
    static void SelectFirst(const engine::Ref<engine::Selectable>& widget);
    void AddHints();
    void RemoveHints();

    bool UseHintBar = false;
    App::TargetHintBar TargetHintBar = App::TargetHintBar::Bottom;
    bool HideHintsAfterDelay = false;
    engine::List<HintDefinition> HintBarDefinitions;
    engine::Ref<HintsBarManager> m_hintsManager; ///< nothing in scenes without hints
    engine::Ref<InputHelperManager> m_helperManager;
    ListenerScope inputs{this}; ///< filled in `OnRegisterInputs`; cleared when the inputs are unregistered

private:
    void OnPlayerControllerChanged();
};

}
