#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/List.h"
#include "engine/core/Type.h"

#include <filesystem>

namespace engine {
class Button;
}

namespace App {

class DancingSongGridRow;
class MusicSaveEntity;

/// What a song list file may say about a song.
struct SongSettings {
    ENGINE_RECORD(SongSettings)
    std::string FileName;              ///< in the remote and the local song folder; empty for a free built-in song
    std::string MusicName = "Music";   ///< also the key of its save record
    int ScoreToComplete = 1000;        ///< not used
    float RhytmSensibility = 46;       ///< 0..100, of the beat detection
    float DifficultyMultiplier = 1.4f; ///< speed factor of the symbols
    float MinDelayBetweenSymbols = 1;  ///< seconds
    float Price = 0;                   ///< game money
    float ScoreMultiplier = 1;         ///< points per hit before the combo
    float SizeFile = 1;                ///< megabytes, for display
    bool Breakdance = false;
};

/// The content of "music_list.txt".
struct DropboxMusicList {
    ENGINE_RECORD(DropboxMusicList)
    engine::List<SongSettings> music;
};

/// One song, with the player's progress and its row in the song list.
struct DropboxMusic : SongSettings {
    ENGINE_RECORD(DropboxMusic)
    bool Downloaded() const { return true; }
    bool Finished() const { return Stars > 0; }
    /// Empty unless `FileName` is the plain name of an audio file: a song list must not reach any other file.
    std::filesystem::path FileLocalPath() const;
    bool HasLocalFile() const;

    void CheckSaveEntity();
    void SaveMusicSettings();
    void ResetSongProgress();
    void LoadMusicInfo();
    void Refresh() const;

    engine::Held<engine::AudioClip> mainAudioClip, hiddenAudioClip; ///< authored, or loaded from the local file
    std::shared_ptr<MusicSaveEntity> saveEntity;                    ///< null until the saves are loaded
    int HighScore = 0;
    bool Locked = true;
    int Stars = 0; ///< 0..3
    bool isDownloading = false;
    std::function<void()> downloadSongAction;
    engine::Ref<engine::Button> Button;
    engine::Ref<DancingSongGridRow> rowScript;
};

using Song = std::shared_ptr<DropboxMusic>;

}
