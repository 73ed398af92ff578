#pragma once
#include "engine/scene/Component.h"
#include "foundation/gui/controls/PopupQueue.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Text;
}

namespace App {

class DancingManager;

/// The dancing game's popups: one is on screen, the others wait in a queue.
class DancingPopupManager final : public engine::Component {
    ENGINE_TYPE(DancingPopupManager)
public:
    using Dialog = PopupQueue::Popup;

    void ShowPopup(const Dialog& popup);
    void ClosePopup(Dialog popup, std::function<void()> onClosed = {});
    void CloseCurrentDialog(std::function<void()> onClosed = {});
    void ShowSongSuccessDialog() { ShowPopup(songSuccessDialog); }
    void ShowSongFailedDialog() { ShowPopup(songFailedDialog); }
    void ShowHighScoreDialog() { ShowPopup(newHighScoreDialog); }
    void ShowDeleteCacheDialog() { ShowPopup(deleteCacheDialog); }
    void ShowSongDownloadingDialog();
    Dialog CurrentDialog() const { return m_Queue.Open(); }
    /// A popup is on screen, or still closing.
    bool IsBusy() const { return bool(m_Queue.Current()); }

    engine::Ref<engine::Text> highScoreText, fileStatusText, m_RewardText;
    engine::Ref<engine::Sceneling> cancelSongDownloadButton;

private:
    void OnFrame(float) override;

    Dialog songSuccessDialog, songFailedDialog, newHighScoreDialog, songDownloadingDialog, deleteCacheDialog;
    PopupQueue m_Queue;
    DurationTimer m_InputDelay{TimeType::Unscaled}; ///< the gamepad's confirm and back buttons are also suit buttons
};

/// Reveals the won stars one by one.
class starFxController final : public engine::Component {
    ENGINE_TYPE(starFxController)
public:
    void Reset();
    void PlayStarSound();

    static inline engine::Ref<starFxController> myStarFxController;
    engine::List<engine::Ref<engine::Sceneling>> starFX;
    int ea = 0; ///< stars to show

private:
    void OnObjectCreated() override { myStarFxController = this; }
    void OnFirstFrame() override;
    void OnFrame(float deltaTime) override;

    float delay = 0.5f; ///< seconds between two stars
    float currentDelay = 0;
    int currentEa = 0; ///< stars shown so far
    bool isEnd = false;
    engine::Ref<DancingManager> dancingMgr;
};

}
