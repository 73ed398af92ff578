#pragma once
#include "foundation/gui/BaseView.h"

namespace App {

class InteractiveMenuControl;

/// A screen in the world: it can show the boss's health.
class PlayerViewBase : public BaseView {
    ENGINE_TYPE(PlayerViewBase)
public:
    virtual bool IsAllowedBossHealthBar() const = 0;
    BoolVar isBossSnippetAvaiable{false};

protected:
    void OnRefresh(bool force) override;
};

/// A gameplay screen: it offers the interactions in reach.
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
