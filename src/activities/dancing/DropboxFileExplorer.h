/*
 * The render methods form a chain: RenderFolder calls RenderLoading and FolderRenderDone, which in
 * turn calls RenderSongs.
 */
#pragma once
#include "activities/dancing/DropboxMusic.h"
#include "engine/scene/Blueprint.h"

namespace engine {
class ScrollView;
class Text;
}

namespace App {

class DancingPopupManager;
class DancingSongSelectionView;
class DropboxMusicManager;

/// Builds the rows of the song list, previews the clicked song and downloads song files.
class DropboxFileExplorer final : public engine::Component {
    ENGINE_TYPE(DropboxFileExplorer)
public:
    // The path is accepted but ignored.
    void RenderFolder(const std::string& folderPath);
    void RefreshSongList();
    void RenderSongs(const engine::List<Song>& songs);
    void RenderLoading();
    void FolderRenderDone();
    void DisplayFileStatus(const std::string& text);
    // Puts the message into the localized failure text; OnRowClicked hands it to PlaySong as the
    // error action.
    void OnDownloadError(const std::string& message);
    void ClearMissingCachedMusic(const engine::List<Song>&) {}

private:
    void OnFirstFrame() override;
    void OnRowClicked(const Song& song);
    void Download(const Song& song);

    // True from the start of RenderFolder to the end of FolderRenderDone; RefreshSongList does
    // nothing meanwhile.
    bool isRefreshing = false;
    int downloadingSongTextID = 0, downloadingSongTextPercentageID = 0, successfullDownloadTextID = 0;
    int failedDownloadTextID = 0, alreadyDownloadSongTextID = 0;
    // Described fields like the text IDs above, whereas the references below are found in
    // OnFirstFrame.
    engine::Held<engine::Blueprint> FileRowBlueprint, LoadingRowBlueprint;
    engine::Ref<DropboxMusicManager> dropboxMusicManager;
    engine::Ref<DancingSongSelectionView> dancingView;
    engine::Ref<DancingPopupManager> m_Popups;
    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<engine::Text> fileStatusText, songSizeInfo;
};

}
