/*
 * Shows the dancing popups one at a time and reveals the won stars after a song. A popup goes
 * through the queue: when it opens, the current dance panel's animation is paused, and when it has
 * closed the panel resumes, the caller's callback runs and the next waiting popup opens. OnFrame
 * lets a gamepad answer the open popup. The star controller runs on its own timer, counting up to
 * the number of stars it was given.
 */
#include "activities/dancing/screens/DancingPopupManager.h"
#include "activities/dancing/DancingManager.h"
#include "activities/panels/PanelManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/ui/PanelAnimator.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/buttons/AbstractMessageButton.h"
#include "foundation/services/ads/AdsUtils.h"

ENGINE_DESCRIBE(App::DancingPopupManager) {
    ENGINE_FIELD(songSuccessDialog);
    ENGINE_FIELD(songFailedDialog);
    ENGINE_FIELD(newHighScoreDialog);
    ENGINE_FIELD(songDownloadingDialog);
    ENGINE_FIELD(deleteCacheDialog);
    ENGINE_FIELD(highScoreText);
    ENGINE_FIELD(cancelSongDownloadButton);
    ENGINE_FIELD(fileStatusText);
    ENGINE_FIELD(m_RewardText);
}
ENGINE_DESCRIBE(App::starFxController) {
    ENGINE_FIELD(starFX);
    ENGINE_FIELD(delay);
}

namespace App {

namespace {

void PauseCurrentDancePanel(bool isPaused) {
    const auto panel = ServiceLocator::Get<DancingUITransitionsManager>()->PanelManager()->CurrentPanel();
    // There may be no current panel, or one without an animator; either way there is nothing to
    // pause.
    if (panel && panel->Animator()) panel->Animator()->SetPaused(isPaused);
}

}

void DancingPopupManager::ShowPopup(const Dialog& popup) {
    // False means the popup did not open now, so neither the input delay nor the pause may start
    // for it.
    if (!m_Queue.Show(popup)) return;
    // For half a second OnFrame ignores the gamepad, so a press meant for the dance does not
    // answer the popup.
    m_InputDelay.Run(0.5f);
    PauseCurrentDancePanel(true);
}

void DancingPopupManager::ClosePopup(Dialog popup, std::function<void()> onClosed) {
    m_Queue.Close(this, popup, [this, onClosed] {
        // The order matters: the panel resumes first, and if another popup is waiting ShowPopup
        // pauses it again.
        PauseCurrentDancePanel(false);
        if (onClosed) onClosed();
        if (const Dialog next = m_Queue.TakeNext()) ShowPopup(next);
    });
    if (popup == songFailedDialog || popup == newHighScoreDialog)
        AdsUtils::TryInterstetialAd(ServiceLocator::Get<GameplayDirector>());
}

void DancingPopupManager::CloseCurrentDialog(std::function<void()> onClosed) {
    // With no popup open, nothing is closed and onClosed is not called.
    if (CurrentDialog()) ClosePopup(CurrentDialog(), std::move(onClosed));
}

void DancingPopupManager::ShowSongDownloadingDialog() {
    // The cancel button is hidden before the dialog opens, so it starts without one.
    cancelSongDownloadButton->SetActive(false);
    ShowPopup(songDownloadingDialog);
}

void DancingPopupManager::OnFrame(float) {
    if (!CurrentDialog() || !m_InputDelay.Done()) return;
    engine::List<engine::Ref<AbstractMessageButton>> buttons;
    CurrentDialog()->Sceneling()->FindAllInChildren(buttons);
    if (buttons.IsEmpty()) return;
    const auto input = ServiceLocator::GetInput();
    // Yes clicks the last button found and No the first, so the order of the buttons in the dialog
    // decides their meaning. With a single button both do the same.
    if (input->Yes.GetClick())
        buttons.Last()->Click();
    else if (input->No.GetClick())
        buttons.First()->Click();
}

void starFxController::OnFirstFrame() {
    Reset();
    dancingMgr = ServiceLocator::Get<DancingManager>();
}

void starFxController::Reset() {
    for (const auto& star : starFX) star->SetActive(false);
    currentEa = 0;
    isEnd = false;
    // The first star also waits a full delay instead of appearing at once.
    currentDelay = delay;
}

void starFxController::OnFrame(float deltaTime) {
    if (isEnd) return;
    currentDelay -= deltaTime;
    if (currentDelay > 0) return;
    currentDelay = delay;
    // With ea at 3 and a delay of 0.5, stars appear at about 0.5, 1.0 and 1.5 seconds, and the
    // tick at 2.0 ends the sequence. With ea at 0 the first tick ends it. ea must not exceed the
    // number of entries in starFX.
    if (currentEa == ea) {
        isEnd = true;
        currentEa = 0;
        return;
    }
    starFX[currentEa]->SetActive(true);
    if (const auto particles = starFX[currentEa]->FindInChildren<GuiParticles>()) particles->Play();
    // The sound runs after currentEa has been raised, so the first star plays at pitch 1.1, the
    // second at 1.2 and the third at 1.3. This needs the 0.3 seconds to stay shorter than delay.
    CallLater(0.3f, [this] { PlayStarSound(); });
    ++currentEa;
}

void starFxController::PlayStarSound() {
    dancingMgr->starsSound->SetPitch(1 + 0.1f * float(currentEa));
    dancingMgr->starsSound->Play();
}

}
