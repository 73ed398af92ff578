#pragma once
#include "activities/dancing/DropboxMusic.h"
#include "engine/platform/RemoteFiles.h"
#include "engine/scene/Blueprint.h"

namespace engine {
class ScrollView;
class Text;
}

namespace App {

class DropboxMusicManager;

/// A browser of the remote song folder: adds the songs of its list file to the song list and downloads them on click.
class FileExplorerExampleScript final : public engine::Component {
    ENGINE_TYPE(FileExplorerExampleScript)
public:
    void RenderFolder(const std::string& path);
    void GoUp();
    void RenderLoading();
    void RenderSongs(const engine::List<Song>& songs);
    void RenderFolderItems(std::vector<engine::RemoteFiles::Entry> entries);
    void DisplayFileStatus(const std::string& text);

    engine::Ref<engine::Button> goUpButton;
    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<engine::Text> fileStatusText;
    engine::Held<engine::Blueprint> FileRowBlueprint, FolderRowBlueprint, LoadingRowBlueprint;

private:
    void OnFirstFrame() override;
    void LoadSongList(const std::vector<engine::RemoteFiles::Entry>& entries);
    /// Into the local song folder for a song, else only into the client's cache.
    void Download(const std::string& path, const Song& song);
    void Fail(const std::string& text);

    engine::List<std::string> pathsHistory; ///< most recent last
    engine::Ref<DropboxMusicManager> dropboxMusicManager;
};

}
