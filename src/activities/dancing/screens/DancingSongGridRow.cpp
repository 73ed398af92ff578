/*
 * Draws one row of the song list and reacts when the row's button is selected. The row takes its
 * lock, stars and text colour from its song. Selecting a button passes that song to the manager,
 * updates the selection view through the manager and then clicks the button. The buttons keep a
 * single highlight by listening to the same message that each of them sends.
 */
#include "activities/dancing/screens/DancingSongGridRow.h"
#include "activities/dancing/DropboxMusicManager.h"
#include "activities/dancing/screens/DancingSongSelectionView.h"
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::DancingSongGridRow) {
    ENGINE_FIELD(songText);
    ENGINE_FIELD(stars);
    ENGINE_FIELD(lockImage);
    ENGINE_FIELD(downloadImage);
}
ENGINE_DESCRIBE(App::ListViewButton) { ENGINE_FIELD(m_Highlight); }

namespace App {

void DancingSongGridRow::Init(const Song& song, const engine::Ref<DropboxMusicManager>& manager) {
    music = song;
    dropboxManager = manager;
    Refresh();
}

void DancingSongGridRow::Refresh() {
    ShowStars();
    downloadImage->SetActive(false);
    lockImage->SetActive(music->Locked);
    // The lock is tested first, so a locked song gets the locked colour even if it is finished.
    songText->SetColor(music->Locked       ? dropboxManager->lockedSongTextColor
                       : music->Finished() ? dropboxManager->finishedSongTextColor
                                           : dropboxManager->normalSongTextColor);
}

void DancingSongGridRow::ShowStars() {
    // With Stars at 2, entries 0 and 1 are on and the rest off.
    for (int i = 0; i < stars.Count(); ++i) stars[i]->SetActive(i < music->Stars);
}

void ListViewButton::Initialize() {
    // The first call sets the flag and does the work; later ones return here, so the button
    // subscribes only once.
    if (std::exchange(initialized, true)) return;
    m_Row = FindInParents<DancingSongGridRow>(true);
    ServiceLocator::SubscribeMessage(MessageID::DancingMiniGame::MusicSelected, this, &ListViewButton::DeselectItem);
}

void ListViewButton::UnsubscribeEvent() {
    ServiceLocator::UnsubscribeMessage(MessageID::DancingMiniGame::MusicSelected, this, &ListViewButton::DeselectItem);
}

void ListViewButton::OnSelect(const engine::SelectionEvent& event) {
    // Must come first, as m_Row is read below.
    Initialize();
    Button::OnSelect(event);
    // A row that has not been through Init has no song to select.
    if (!m_Row->music) return;
    // This button is subscribed too, so the message goes out before its highlight is lit; the
    // other way round, DeselectItem would put it out again.
    ServiceLocator::SendMessage(MessageID::DancingMiniGame::MusicSelected, this);
    m_Highlight->SetActive(true);
    const auto manager = m_Row->dropboxManager;
    manager->SetSelectedSong(m_Row->music);
    manager->view->selectedSongText->SetText(m_Row->music->MusicName);
    // Needs the new selection in place, because the refresh reads SelectedSong.
    manager->view->ManualRefresh();
    Click();
}

}
