/*
 * Runs the song selection screen: which song has the focus, which action is offered for it, and
 * what happens when that action is pressed. The view reads the selected song from
 * DropboxMusicManager and shows a download, buy or play button to match its state. Gamepad input
 * goes to the manager or to the view's own buttons. The controller subscribes to the button
 * messages and checks the song's state again before it acts, so a message sent at the wrong time
 * has no effect on the song.
 */
#include "activities/dancing/screens/DancingSongSelectionView.h"
#include "activities/dancing/DancingManager.h"
#include "activities/dancing/DropboxFileExplorer.h"
#include "activities/dancing/DropboxMusicManager.h"
#include "activities/dancing/saves/DancingSaveEntity.h"
#include "activities/dancing/screens/DancingPopupManager.h"
#include "activities/panels/PanelManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/localization/LocalizedText.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/TextColors.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/buttons/AbstractMessageButton.h"
#include "foundation/records/PortalData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"

ENGINE_DESCRIBE(App::DancingSongSelectionView) {
    ENGINE_FIELD(selectedSongText);
    ENGINE_FIELD(highScoreTextID);
    ENGINE_FIELD(buySongButtonText);
    ENGINE_FIELD(highScoreText);
    ENGINE_FIELD(buySongButton);
    ENGINE_FIELD(playSongButton);
    ENGINE_FIELD(downloadSongButton);
    ENGINE_FIELD(deleteCacheButton);
    ENGINE_FIELD(exitButton);
    ENGINE_FIELD(noInternetSection);
    ENGINE_FIELD(scrollRect);
    ENGINE_FIELD(songSizeText);
    ENGINE_FIELD(autoScroll);
}
ENGINE_DESCRIBE(App::DancingSongSelectionViewController) {}

namespace App {

void DancingSongSelectionView::OnInitialize() {
    BaseAnimatedView::OnInitialize();
    dbMusicMgr = ServiceLocator::Get<DropboxMusicManager>();
    // The row buttons reach this view through the manager, so this must be set before a row is
    // selected.
    dbMusicMgr->view = this;
}

void DancingSongSelectionView::OnShow(bool resume) {
    BaseAnimatedView::OnShow(resume);
    // The row is selected first, so the refresh already shows that song; the refresh still runs
    // when there is no row to select.
    SelectRow();
    ManualRefresh();
}

void DancingSongSelectionView::SelectRow() {
    autoScroll->RefreshSelectableButtons(true);
    Song song = dbMusicMgr->SelectedSong();
    // With nothing selected yet the first song is used; an empty list leaves the focus alone.
    if (!song && !dbMusicMgr->Songs().IsEmpty()) song = dbMusicMgr->Songs().First();
    // A song may have no row button yet, and then nothing gets the focus.
    if (song && song->Button) song->Button->Select();
}

void DancingSongSelectionView::SetScoreVisible(bool isVisible) {
    // The wish is kept even when shared is not there yet, and OnRefresh applies it later.
    isVisibleScore = isVisible;
    if (shared) shared->scoreSnippet.SetActive(isVisible);
}

void DancingSongSelectionView::OnRefresh(bool force) {
    SetScoreVisible(isVisibleScore);
    // An ordinary refresh stops after the score widget; the song's buttons and texts change only
    // through ManualRefresh or another forced refresh.
    if (!force) return;
    const Song& song = dbMusicMgr->SelectedSong();
    // False without a song, which also keeps the lines below from reading Locked through an empty
    // reference.
    const bool isHere = song && song->Downloaded();
    deleteCacheButton->Sceneling()->SetActive(false);
    // At most one of the three buttons shows: download for a song that is not here, buy for one
    // that is here but locked, play for one that is here and unlocked. Without a song all three
    // are hidden.
    buySongButton->Sceneling()->SetActive(isHere && song->Locked);
    playSongButton->Sceneling()->SetActive(isHere && !song->Locked);
    downloadSongButton->Sceneling()->SetActive(song && !isHere);
    // A song that was never finished gets an empty text instead of a score of zero.
    highScoreText->SetText(song && song->Finished()
                               ? engine::Format(LocalizationManager::GetLocalizedText(highScoreTextID),
                                                engine::Format("{0:N0}", song->HighScore))
                               : "");
    if (!song) return;
    buySongButtonText->SetDisplayTextValue(engine::Format("{0}", song->Price));
    // Done only while the label is active, so after the buy button's visibility has been set
    // above.
    if (buySongButtonText->Sceneling()->IsActive()) buySongButtonText->GetDisplayTextUpdate();
}

void DancingSongSelectionView::OnFrame(float) {
    // IsBusy also covers a popup that is still closing, so the press that closed it cannot act on
    // the list as well.
    if (!m_input || ServiceLocator::Get<DancingPopupManager>()->IsBusy()) return;
    // The chain handles one action per frame, with confirm ahead of the others.
    if (m_input->Yes.GetClick())
        dbMusicMgr->ConfirmItem();
    else if (m_input->No.GetClick())
        Exit();
    else if (m_input->AltGUI2.GetClick())
        DeleteCache();
    else if (m_input->AltGUI_RB.GetClick())
        dbMusicMgr->NextItem();
    else if (m_input->AltGUI_LB.GetClick())
        dbMusicMgr->PrevItem();
}

// Goes through the button, so the gamepad takes the same path as a click on it.
void DancingSongSelectionView::Exit() { exitButton->Click(); }
void DancingSongSelectionView::DeleteCache() { deleteCacheButton->Click(); }

void DancingSongSelectionViewController::OnInitialize() {
    using ID = MessageID::DancingMiniGame;
    using Self = DancingSongSelectionViewController;
    BaseController::OnInitialize();
    dancingManager = ServiceLocator::Get<DancingManager>();
    dbMusicMgr = ServiceLocator::Get<DropboxMusicManager>();
    // The subscriptions are made once for the controller, not per show, so the handlers cannot
    // rely on the view being visible.
    ServiceLocator::SubscribeMessage(ID::PlayMusicPressed, this, &Self::OnPlayPressed);
    ServiceLocator::SubscribeMessage(ID::BuyMusicPressed, this, &Self::OnBuyPressed);
    ServiceLocator::SubscribeMessage(ID::DownloadMusicPressed, this, &Self::OnDownloadPressed);
    ServiceLocator::SubscribeMessage(ID::RefreshSongListPressed, this, &Self::OnRefreshPressed);
    ServiceLocator::SubscribeMessage(ID::ExitDancingScenePressed, this, &Self::OnExitPressed);
}

void DancingSongSelectionViewController::OnPlayPressed(P, P) {
    const Song song = dbMusicMgr->SelectedSong();
    // m_Start stays pending for the 1.5 seconds before the dance, so a second press in that time
    // does not open the panel or start the song twice.
    if (!song || song->Locked || !song->Downloaded() || m_Start.IsPending()) return;
    // The file can be present while its clip is not loaded; the press then runs the download
    // action and the player has to press play again.
    if (!song->mainAudioClip) return song->downloadSongAction(); // nothing to dance to yet
    view->HideScoreSnippet();
    ServiceLocator::Get<DancingUITransitionsManager>()->PanelManager()->OpenPanel(PanelType::DancingMiniGame, true);
    // The delay leaves the panel change time to play. The song is captured by value, so the
    // callback keeps the one that was chosen.
    m_Start = CallLater(1.5f, [this, song] {
        dbMusicMgr->SetSelectedSong(song); // another row can be selected during the outro
        dbMusicMgr->StartDancing();
    });
}

void DancingSongSelectionViewController::OnBuyPressed(P, P) {
    constexpr int NotEnoughMoneyTextID = 11115;
    const Song song = dbMusicMgr->SelectedSong();
    // Only a song that is already downloaded can be bought, which matches the condition for
    // showing the buy button.
    if (!song || !song->Locked || song->isDownloading || !song->Downloaded()) return;
    // When the purchase is refused the song stays locked; the player hears the fail sound, sees a
    // coloured message and is sent to the purchase screen.
    if (!CurrencyManager::TryBuy(gameplayDirector->Saves()->playerSave, int(song->Price), CurrencyType::GameMoney,
                                 song->MusicName)) {
        dancingManager->failSoundEffect->Play();
        const LocalizationManager& texts = LocalizationManager::Instance();
        ServiceLocator::SendMessage(
            MessageID::GUI::ShowText, this,
            texts.GetColoredText(texts.GetLocalizedText(NotEnoughMoneyTextID), TextColors::Refusal));
        ServiceLocator::SendMessage(MessageID::InputSignal::PurchaseScreenOpenClicked, this);
        return;
    }
    // Unlocked before the save and the refreshes, since ManualRefresh reads Locked to swap the buy
    // button for the play button.
    song->Locked = false;
    dancingManager->SaveSongInformations();
    dancingManager->purchaseSoundEffect->Play();
    dbMusicMgr->RefreshSongs();
    view->ManualRefresh();
}

void DancingSongSelectionViewController::OnDownloadPressed(P, P) {
    const Song song = dbMusicMgr->SelectedSong();
    // The isDownloading check keeps repeated presses from starting the same download again.
    if (song && !song->isDownloading && !song->Downloaded()) song->downloadSongAction();
}

void DancingSongSelectionViewController::OnRefreshPressed(P, P) {
    ServiceLocator::Get<DropboxFileExplorer>()->RefreshSongList();
}

void DancingSongSelectionViewController::OnExitPressed(P, P) {
    ServiceLocator::Get<SceneLoadManager>()->LoadScene(DefaultReturnPortalData(*gameplayDirector), true);
    // Hides the GUI once the load has been requested, so the list cannot be used while leaving.
    app->Sceneling()->SetActive(false);
}

}
