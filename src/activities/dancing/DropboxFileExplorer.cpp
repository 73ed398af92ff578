/*
 * Fills the song list view with one row per song, previews a song when its row is clicked and
 * brings remote song files into the local folder. A render pass clears the list, adds a loading
 * row, calls LoadSongInformations and then builds the real rows, all within one call. Each row
 * leaves its script, button and download action on the shared song object, which is how code
 * holding just the song reaches its row. The other methods rely on the references that are looked
 * up on the first frame.
 */
#include "activities/dancing/DropboxFileExplorer.h"
#include "activities/dancing/DancingManager.h"
#include "activities/dancing/DropboxMusicManager.h"
#include "activities/dancing/SongRows.h"
#include "activities/dancing/screens/DancingPopupManager.h"
#include "activities/dancing/screens/DancingSongGridRow.h"
#include "activities/dancing/screens/DancingSongSelectionView.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/input/buttons/AbstractMessageButton.h"
#include "foundation/input/buttons/FirstSelectedButton.h"
#include "foundation/input/hints/PlatformManagers.h"

ENGINE_DESCRIBE(App::DropboxFileExplorer) {
    ENGINE_FIELD(downloadingSongTextID);
    ENGINE_FIELD(downloadingSongTextPercentageID);
    ENGINE_FIELD(successfullDownloadTextID);
    ENGINE_FIELD(failedDownloadTextID);
    ENGINE_FIELD(alreadyDownloadSongTextID);
    ENGINE_FIELD(FileRowBlueprint);
    ENGINE_FIELD(LoadingRowBlueprint);
}

namespace App {

namespace {

constexpr int SongSizeTextID = 11706;

// The localized text serves as the format pattern, so the values must match its placeholders in
// order: the percentage text, for example, gets the song name first and then the number.
template <class... Values>
std::string SongText(int textID, const Values&... values) {
    return engine::Format(LocalizationManager::GetLocalizedText(textID), values...);
}

}

// RenderFolder comes last because the pass it starts already uses the view, its scroll list and
// the music manager.
void DropboxFileExplorer::OnFirstFrame() {
    dancingView = engine::Scenes::Find<DancingSongSelectionView>(true);
    m_Popups = engine::Scenes::Find<DancingPopupManager>(true);
    scrollRect = dancingView->scrollRect;
    songSizeInfo = dancingView->songSizeText;
    fileStatusText = m_Popups->fileStatusText;
    dropboxMusicManager = ServiceLocator::Get<DropboxMusicManager>();
    RenderFolder("/");
}

// A call made from inside a render pass is dropped. A nested pass would clear the rows that
// RenderSongs is still building.
void DropboxFileExplorer::RefreshSongList() {
    if (!isRefreshing) RenderFolder("/");
}

// The path has no influence: the rows come from the music manager's list, whatever folder is asked
// for. The flag raised here is lowered at the end of FolderRenderDone.
void DropboxFileExplorer::RenderFolder(const std::string&) {
    isRefreshing = true;
    RenderLoading();
    dancingView->deleteCacheButton->Sceneling()->SetActive(false);
    FolderRenderDone();
}

void DropboxFileExplorer::RenderLoading() {
    SongRows::Clear(scrollRect);
    SongRows::Add(scrollRect, LoadingRowBlueprint);
}

void DropboxFileExplorer::FolderRenderDone() {
    // Runs before the rows are built, so that Init and Fill work on the songs as this call leaves
    // them.
    ServiceLocator::Get<DancingManager>()->LoadSongInformations();
    RenderSongs(dropboxMusicManager->Songs());
    isRefreshing = false;
}

void DropboxFileExplorer::RenderSongs(const engine::List<Song>& songs) {
    SongRows::Clear(scrollRect);
    for (const Song& song : songs) {
        const auto row = SongRows::Add(scrollRect, FileRowBlueprint);
        song->rowScript = row->FindComponent<DancingSongGridRow>();
        song->rowScript->Init(song, dropboxMusicManager);
        song->Button = SongRows::Fill(row, song->MusicName, this, [this, song] { OnRowClicked(song); });
        // The action is stored in the song itself, so it holds the song weakly. A strong pointer
        // here would make the song own itself and it would never be freed.
        song->downloadSongAction = [self = engine::Ref(this), weak = std::weak_ptr(song)] {
            self->Download(weak.lock());
        };
        if (song == songs.First()) song->Button->Sceneling()->FindOrAdd<FirstSelectedButton>();
    }
    if (dancingView->Sceneling()->IsActive()) dancingView->SelectRow();
}

void DropboxFileExplorer::OnRowClicked(const Song& song) {
    songSizeInfo->SetText(song->FileName.empty() ? "" : SongText(SongSizeTextID, song->SizeFile));
    // A song with a file name but neither a loaded clip nor a local file has nothing to preview,
    // so the click just silences the previous preview. Songs without a file name skip this test,
    // and an already loaded clip counts even if its file has gone.
    if (!song->FileName.empty() && !song->mainAudioClip && !song->HasLocalFile())
        return dropboxMusicManager->StopPlayingSong();
    DisplayFileStatus(SongText(alreadyDownloadSongTextID));
    dropboxMusicManager->PlaySong(song, [this](const std::string& message) { OnDownloadError(message); });
}

void DropboxFileExplorer::DisplayFileStatus(const std::string& text) { fileStatusText->SetText(text); }

void DropboxFileExplorer::OnDownloadError(const std::string& message) {
    DisplayFileStatus(SongText(failedDownloadTextID, message));
    engine::Log::Error("Failed to download file.");
}

void DropboxFileExplorer::Download(const Song& song) {
    // Must stay ahead of the next line: isDownloading is cleared by the completion callback alone,
    // and while it is set ConfirmItem ignores the song.
    if (CurrentPlatformGroup() == "Switch") return;
    song->isDownloading = true;
    m_Popups->ShowSongDownloadingDialog();
    DisplayFileStatus(SongText(downloadingSongTextID, song->MusicName));
    const auto progress = [this, song](int percent) {
        DisplayFileStatus(SongText(downloadingSongTextPercentageID, song->MusicName, percent));
    };
    // With false the fetched file is moved out of the client's cache into the local song folder
    // instead of being copied.
    SongRows::FetchSong(
        this, *song, false, progress, [this, song](const std::filesystem::path&, const std::string& error) {
            m_Popups->cancelSongDownloadButton->SetActive(true);
            song->isDownloading = false;
            // An empty error text means success. On failure the method leaves before the preview
            // and the refreshes, with isDownloading already cleared so that the song can be tried
            // again.
            if (!error.empty()) {
                DisplayFileStatus(SongText(failedDownloadTextID, error));
                return engine::Log::Error("Failed to download file: {0}", error);
            }
            DisplayFileStatus(SongText(successfullDownloadTextID, song->MusicName));
            dropboxMusicManager->PlaySong(song, [](const std::string&) { engine::Log::Error("Unknown error"); });
            dancingView->ManualRefresh();
            dropboxMusicManager->RefreshSongs();
        });
}

}
