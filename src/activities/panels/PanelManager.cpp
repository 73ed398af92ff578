/*
 * Adapts panel handling to the dancing game by delaying the score snippet and opening the menu
 * after the start.
 */
#include "activities/panels/PanelManager.h"
#include "activities/dancing/screens/DancingSongSelectionView.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "engine/ui/PanelAnimator.h"

ENGINE_DESCRIBE(App::PanelManager) {}
ENGINE_DESCRIBE(App::DancingUITransitionsManager) {}

namespace App {

void PanelManager::OpenPanelWithType(PanelType type) {
    BasePanelManager::OpenPanelWithType(type);
    const auto songs = m_currentPanel.As<DancingSongSelectionView>();
    // An unknown type leaves the old panel current, so the type is compared.
    if (!songs || songs->GetViewType() != type || !songs->Animator()) return;
    songs->HideScoreSnippet();
    // Plays the intro again, now with a callback; the list may be gone when it ends.
    songs->Animator()->Play(engine::PanelAnimation::Intro, [songs] {
        if (songs) songs->ShowScoreSnippet();
    });
}

engine::Ref<BasePanelManager> DancingUITransitionsManager::GetPanelManager() {
    return engine::Scenes::Find<BasePanelManager>();
}

void DancingUITransitionsManager::OnRun() {
    UITransitionsManager::OnRun();
    CallLater(5, [this] { ViewMenu(); });
}

}
