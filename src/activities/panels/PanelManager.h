#pragma once
#include "activities/panels/AnimatedPanels.h"

namespace App {

/// The panels of the dancing game, and of the other games that are made like it.
class PanelManager final : public BasePanelManager {
    ENGINE_TYPE(PanelManager)
public:
    /// The song list shows the player's money only after its intro.
    void OpenPanelWithType(PanelType type) override;
};

/// Opens the song list a few seconds after the scene has started.
class DancingUITransitionsManager final : public UITransitionsManager {
    ENGINE_TYPE(DancingUITransitionsManager)
public:
    engine::Ref<BasePanelManager> GetPanelManager() override;
    void ViewMenu() override { m_panelManager->OpenPanel(PanelType::DancingMiniGameMenu, false); }

private:
    void OnRun() override;
};

}
