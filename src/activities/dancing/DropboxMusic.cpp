/*
 * Keeps a song in step with its save record and finds its audio file in the data folder.
 * LoadMusicInfo carries progress from the record to the song and SaveMusicSettings carries it
 * back; both leave things alone while there is no record.
 */
#include "activities/dancing/DropboxMusic.h"
#include "activities/dancing/saves/DancingSaveEntity.h"
#include "activities/dancing/screens/DancingSongGridRow.h"
#include "engine/core/Describe.h"
#include "engine/platform/Platform.h"

ENGINE_DESCRIBE(App::SongSettings) {
    ENGINE_FIELD(FileName);
    ENGINE_FIELD(MusicName);
    ENGINE_FIELD(ScoreToComplete);
    ENGINE_FIELD(RhytmSensibility);
    ENGINE_FIELD(DifficultyMultiplier);
    ENGINE_FIELD(MinDelayBetweenSymbols);
    ENGINE_FIELD(Price);
    ENGINE_FIELD(ScoreMultiplier);
    ENGINE_FIELD(SizeFile);
    ENGINE_FIELD(Breakdance);
}
ENGINE_DESCRIBE(App::DropboxMusicList) { ENGINE_FIELD(music); }
ENGINE_DESCRIBE(App::DropboxMusic) {
    ENGINE_FIELD(mainAudioClip);
    ENGINE_FIELD(hiddenAudioClip);
    ENGINE_FIELD(Locked);
}

namespace App {

namespace {

// Also true for an empty name, where the search finds nothing either.
bool IsBlankName(const std::string& name) { return name.find_first_not_of(" \t\r\n") == std::string::npos; }

}

std::filesystem::path DropboxMusic::FileLocalPath() const {
    // The explicit length 4 keeps the NUL in the set of refused characters. "a.ogg" passes,
    // "../a.ogg" fails on the slash, and "a.OGG" fails the suffix test, which is case-sensitive.
    const bool isPlain = FileName.find_first_of(std::string_view("/\\:\0", 4)) == std::string::npos;
    const bool isAudio = FileName.ends_with(".ogg") || FileName.ends_with(".mp3");
    return isPlain && isAudio ? engine::Platform::DataFolder() / FileName : std::filesystem::path();
}

bool DropboxMusic::HasLocalFile() const {
    std::error_code error;
    // An empty path gives false, and the error code overload keeps file system errors from
    // throwing.
    return std::filesystem::is_regular_file(FileLocalPath(), error);
}

void DropboxMusic::CheckSaveEntity() {
    if (saveEntity && IsBlankName(saveEntity->name)) saveEntity->name = MusicName;
}

void DropboxMusic::SaveMusicSettings() {
    CheckSaveEntity();
    if (!saveEntity) return;
    saveEntity->stars = Stars;
    saveEntity->highScore = HighScore;
    saveEntity->Save();
}

void DropboxMusic::ResetSongProgress() {
    Stars = HighScore = 0;
    SaveMusicSettings();
}

void DropboxMusic::LoadMusicInfo() {
    CheckSaveEntity();
    if (!saveEntity) return;
    // Ownership decides the lock just for songs with a file name; the others keep their authored
    // value.
    if (!IsBlankName(FileName)) Locked = !saveEntity->isOwned;
    Stars = saveEntity->stars;
    HighScore = saveEntity->highScore;
}

void DropboxMusic::Refresh() const {
    if (rowScript) rowScript->Refresh();
}

}
