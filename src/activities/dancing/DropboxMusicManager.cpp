/*
 * Holds the song list and the selection, and plays previews through the main audio source of
 * DancingManager. Code that needs the list goes through Songs(), which first turns the authored
 * entries into shared objects. Confirming and stepping work by clicking or selecting buttons, so
 * the outcome is up to the listeners of those buttons.
 */
#include "activities/dancing/DropboxMusicManager.h"
#include "activities/dancing/DancingManager.h"
#include "activities/dancing/screens/DancingSongSelectionView.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/buttons/AbstractMessageButton.h"

#include <fstream>

ENGINE_DESCRIBE(App::DropboxMusicManager) {
    ENGINE_FIELD(notDownloadedSongTextColor);
    ENGINE_FIELD(lockedSongTextColor);
    ENGINE_FIELD(finishedSongTextColor);
    ENGINE_FIELD(normalSongTextColor);
    ENGINE_FIELD(songs);
}

namespace App {

void DropboxMusicManager::OnFirstFrame() { dancingManager = ServiceLocator::Get<DancingManager>(); }

engine::List<Song>& DropboxMusicManager::Songs() {
    // Clearing the authored list afterwards makes later calls add nothing. Rows, callbacks and the
    // selection can then all share the same song objects.
    for (const DropboxMusic& song : songs) m_Songs.Add(std::make_shared<DropboxMusic>(song));
    songs.Clear();
    return m_Songs;
}

void DropboxMusicManager::SetSelectedSong(const Song& song) {
    selectedSong = song;
    idx_selectedItem = Songs().IndexOf(song);
}

void DropboxMusicManager::ConfirmItem() {
    if (!selectedSong || selectedSong->isDownloading) return;
    if (!selectedSong->Downloaded())
        view->downloadSongButton->Click();
    else
        (selectedSong->Locked ? view->buySongButton : view->playSongButton)->Click();
}

// Wraps around: with 3 songs, index 2 leads to 0. An index of -1, for a selected song outside the
// list, also leads to 0.
void DropboxMusicManager::NextItem() { SelectAt(idx_selectedItem + 1 < Songs().Count() ? idx_selectedItem + 1 : 0); }
// With 3 songs, index 0 becomes 3 - 1 = 2, and so does -1.
void DropboxMusicManager::PrevItem() { SelectAt((idx_selectedItem > 0 ? idx_selectedItem : Songs().Count()) - 1); }

void DropboxMusicManager::SelectAt(int index) {
    // Besides filling m_Songs before it is indexed, this stops the index -1 that PrevItem computes
    // for an empty list.
    if (Songs().IsEmpty()) return;
    SetSelectedSong(m_Songs[index]);
    if (selectedSong->Button) selectedSong->Button->Select(); // a row clicks itself when it is selected
}

void DropboxMusicManager::DeleteSongFromCache(const Song& song) {
    song->ResetSongProgress();
    std::error_code error;
    // Deletes just the file; a clip that is already loaded stays on the song.
    if (song->HasLocalFile()) std::filesystem::remove(song->FileLocalPath(), error);
}

void DropboxMusicManager::RefreshSongs() {
    for (const Song& song : Songs()) song->Refresh();
}

// Needs a selected song, which is dereferenced below. The preview is stopped first because the
// dance uses the same audio source.
void DropboxMusicManager::StartDancing() {
    StopPlayingSong();
    dancingManager->mainAudioSource->SetLooping(false);
    dancingManager->SetEnabled(true);
    dancingManager->InitSong(*selectedSong);
}

void DropboxMusicManager::StopPlayingSong() { dancingManager->mainAudioSource->Stop(); }

void DropboxMusicManager::PlaySong(const Song& song, const ErrorAction& onError) {
    // The clip stays on the song, so its file is opened for the first preview and later ones reuse
    // it.
    if (!song->mainAudioClip) {
        // A missing file is logged without calling onError, which is reserved for a file that
        // fails to open.
        if (!song->HasLocalFile()) return engine::Log::Error("Unable to locate converted song file.");
        try {
            song->mainAudioClip = new engine::AudioClip(engine::AudioStream::Open(song->FileLocalPath()));
            song->hiddenAudioClip = song->mainAudioClip;
        } catch (const std::exception& error) {
            engine::Log::Error("{0}", error.what());
            return onError(error.what());
        }
    }
    dancingManager->mainAudioSource->SetClip(song->mainAudioClip);
    dancingManager->mainAudioSource->Play();
}

}
