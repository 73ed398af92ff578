#pragma once
#include "engine/core/List.h"
#include "gui/AbstractView.h"
#include "gui/GlobalVars.h"
#include "gui/ListenerScope.h"
#include "gui/SharedGui.h"
#include "quests/HintDefinition.h"
#include "quests/HintsBarManager.h"

namespace App {

class InputHelperManager;
class InteractiveMenuControl;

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

/// A screen in the world: it can show the boss's health.
class PlayerViewBase : public BaseView {
    ENGINE_TYPE(PlayerViewBase)
public:
    virtual bool IsAllowedBossHealthBar() const = 0;
    BoolVar isBossSnippetAvaiable{false};

protected:
    void OnRefresh(bool force) override;
};

/// A screen to play on: it offers what the player stands at.
class GameViewBase : public PlayerViewBase {
    ENGINE_TYPE(GameViewBase)
public:
    bool IsGameplayView() const override { return true; }
    const engine::Ref<App::InteractiveMenuControl>& InteractiveMenuControl() const { return m_InteractiveMenuControl; }
    BoolVar CanInteract{false};

protected:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRefresh(bool force) override;
    virtual void RefreshInteraction();

private:
    engine::Ref<App::InteractiveMenuControl> m_InteractiveMenuControl;
};

}
