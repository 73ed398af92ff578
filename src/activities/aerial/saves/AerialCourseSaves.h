/*
 * Defines the record kept for one course of each aerial game and the lists that hold these
 * records. A record ties its members to stored names with Keep in its constructor. The lists
 * inherit their constructors and the handling of children, and add one method each that passes the
 * results on to the courses.
 */
#pragma once
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App::AirTracks {
// Both games call their class TrackManager; only the namespace tells them apart, so signatures
// below must spell it out.
class TrackManager;
}
namespace App::AerialMinigames::Wingsuit {
class TrackManager;
}

namespace App {

/// One car course, under the text id of its name.
class AirTrackSaveEntity final : public ActivitySaveEntity<AirTrackSaveEntity> {
public:
    AirTrackSaveEntity(std::string_view parentKey, std::string_view key, std::function<void()> savedAction)
        : ActivitySaveEntity(parentKey, key, std::move(savedAction)) {
        // The string is the name in the store: changing it would lose touch with results already
        // saved, while the member can be renamed freely.
        Keep("isFinished", &AirTrackSaveEntity::isFinished);
        Keep("bestTime", &AirTrackSaveEntity::bestTime);
    }

    bool isFinished;
    float bestTime; ///< seconds
};

class AirTracksMinigameSaveEntity final
    : public ActivityListSaveEntity<AirTracksMinigameSaveEntity, AirTrackSaveEntity> {
public:
    using ActivityListSaveEntity::ActivityListSaveEntity;
    /// Gives each course its result.
    void LoadAirTracks(const engine::List<engine::Ref<AirTracks::TrackManager>>& courses, SaveEntities& saveEntities);
};

/// One wingsuit course, under the text id of its name.
class WingsuitSaveEntity final : public ActivitySaveEntity<WingsuitSaveEntity> {
public:
    WingsuitSaveEntity(std::string_view parentKey, std::string_view key, std::function<void()> savedAction)
        : ActivitySaveEntity(parentKey, key, std::move(savedAction)) {
        Keep("isFinished", &WingsuitSaveEntity::isFinished);
        Keep("bestScore", &WingsuitSaveEntity::bestScore);
        // The stored name ends in "ID" and the member in "Id"; they need not match, as the pointer
        // makes the link.
        Keep("trackNameTextID", &WingsuitSaveEntity::trackNameTextId);
    }
    void Dump() override;

    bool isFinished;
    int bestScore;
    int trackNameTextId; ///< only kept
};

class WingsuitMinigameSaveEntity final : public ActivityListSaveEntity<WingsuitMinigameSaveEntity, WingsuitSaveEntity> {
public:
    using ActivityListSaveEntity::ActivityListSaveEntity;
    /// Gives each course its result.
    void LoadCourseSaveData(const engine::List<engine::Ref<AerialMinigames::Wingsuit::TrackManager>>& courses,
                            SaveEntities& saveEntities);
};

}
