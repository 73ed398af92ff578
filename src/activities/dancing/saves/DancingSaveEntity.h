#pragma once
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

class DropboxMusicManager;

/// The progress of one song, keyed by its name.
class MusicSaveEntity final : public ActivitySaveEntity<MusicSaveEntity> {
public:
    MusicSaveEntity(std::string_view parentKey, std::string_view songName, std::function<void()> savedAction = {});
    void Dump() override;
    std::string ToString() const;

    std::string name;
    int stars = 0; ///< 0..3
    int highScore = 0;
    bool isOwned = false;

private:
    void LoadData() override;
    void OnCloudDataMerge(MusicSaveEntity& cloudData) override;
};

/// Has no songs until the dancing scene says which there are.
class DancingMinigameSaveEntity final : public ActivityListSaveEntity<DancingMinigameSaveEntity, MusicSaveEntity> {
public:
    using ActivityListSaveEntity::ActivityListSaveEntity;

    /// Gives each song of the manager its record, lock, stars and high score.
    void LoadSongs(DropboxMusicManager& manager, SaveEntities& saveEntities);
    Child GetSongSave(std::string_view songName) const { return FindChild(songName); }
};

}
