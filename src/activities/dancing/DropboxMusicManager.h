#pragma once
#include "activities/dancing/DropboxMusic.h"
#include "engine/scene/Component.h"

namespace App {

class DancingManager;
class DancingSongSelectionView;

/// The song list, the selected song and its preview.
class DropboxMusicManager final : public engine::Component {
    ENGINE_TYPE(DropboxMusicManager)
public:
    using ErrorAction = std::function<void(const std::string&)>;

    /// In display order: the authored ones, then those of a list file.
    engine::List<Song>& Songs();
    const Song& SelectedSong() const { return selectedSong; }
    void SetSelectedSong(const Song& song);
    int SelectedIndex() const { return idx_selectedItem; }

    /// Buys or plays the selected song.
    void ConfirmItem();
    void NextItem();
    void PrevItem();
    void DeleteSongFromCache(const Song& song);
    void RefreshSongs();
    void StartDancing();
    void StopPlayingSong();
    /// Previews it, loading its local file first when it has no clip.
    void PlaySong(const Song& song, const ErrorAction& onError);

    engine::Color notDownloadedSongTextColor, lockedSongTextColor, finishedSongTextColor, normalSongTextColor;
    engine::Ref<DancingSongSelectionView> view; ///< set by that screen

private:
    void OnFirstFrame() override;
    void SelectAt(int index);

    engine::List<DropboxMusic> songs; ///< as authored; moved to `m_Songs` on first use
    engine::List<Song> m_Songs;
    engine::Ref<DancingManager> dancingManager;
    Song selectedSong;
    int idx_selectedItem = 0; ///< -1 when the selected song is not in the list
};

}
