/*
 * Declares the song selection screen as a view and a controller that share the
 * DropboxMusicManager. The view shows the selected song and offers small public calls that others
 * use to refresh it, move the focus or hide the score. The controller owns the actions behind the
 * buttons and the delayed start of a song.
 */
#pragma once
#include "activities/panels/AnimatedPanels.h"
#include "world/gui/BaseController.h"

namespace engine {
class ScrollView;
}

namespace App {

class AbstractMessageButton;
class AutoScrollToSelectedButton;
class DancingManager;
class DropboxMusicManager;
class LocalizedText;

/// The song list, with the selected song's price or high score.
class DancingSongSelectionView final : public BaseAnimatedView {
    ENGINE_TYPE(DancingSongSelectionView)
public:
    PanelType GetViewType() const override { return PanelType::DancingMiniGameMenu; }
    bool IsGameplayView() const override { return true; }

    // Call this after changing the selected song or its state; a refresh without force leaves the
    // song's buttons as they were.
    void ManualRefresh() { OnRefresh(true); }
    void ShowScoreSnippet() { SetScoreVisible(true); }
    void HideScoreSnippet() { SetScoreVisible(false); }
    void ShowNoInternetSection() { noInternetSection->SetActive(true); }
    void HideNoInternetSection() { noInternetSection->SetActive(false); }
    void Exit();
    void DeleteCache();
    /// Gives the focus to the selected song's row, or to the first.
    void SelectRow();

    engine::Ref<AbstractMessageButton> buySongButton, playSongButton, downloadSongButton, deleteCacheButton, exitButton;
    // selectedSongText is written by ListViewButton when a row is selected, not by OnRefresh.
    engine::Ref<engine::Text> selectedSongText, songSizeText;
    engine::Ref<engine::ScrollView> scrollRect;

private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRefresh(bool force) override;
    void OnFrame(float) override;
    void InitCustomPopupManager() override {}
    void SetScoreVisible(bool isVisible);

    int highScoreTextID = 11607;
    engine::Ref<LocalizedText> buySongButtonText;
    engine::Ref<engine::Text> highScoreText;
    engine::Ref<engine::Sceneling> noInternetSection;
    engine::Ref<AutoScrollToSelectedButton> autoScroll;
    engine::Ref<DropboxMusicManager> dbMusicMgr;
    // Applied again on each refresh, so the shared score widget keeps the state last asked for.
    bool isVisibleScore = true;
};

class DancingSongSelectionViewController final : public BaseController<DancingSongSelectionView> {
    ENGINE_TYPE(DancingSongSelectionViewController)
private:
    using P = const engine::Payload&;
    void OnInitialize() override;
    // Brings the score back after OnPlayPressed has hidden it for the dance.
    void OnShow(bool) override { view->ShowScoreSnippet(); }
    void OnPlayPressed(P, P);
    void OnBuyPressed(P, P);
    void OnDownloadPressed(P, P);
    void OnRefreshPressed(P, P);
    void OnExitPressed(P, P);

    // Used for the fail and purchase sounds and to save the songs after a purchase.
    engine::Ref<DancingManager> dancingManager;
    engine::Ref<DropboxMusicManager> dbMusicMgr;
    engine::CallHandle m_Start; ///< of the song that was chosen
};

}
