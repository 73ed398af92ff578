/*
 * Links the saved results of the two aerial games with their courses. Two static makers build each
 * game's list entity from a save place. The load methods then fetch one record per course, found
 * by the text id of its name, and copy the result into the course's track manager; nothing is
 * copied back here.
 */
#include "activities/aerial/saves/AerialCourseSaves.h"

#include "activities/aerial/tracks/TrackManager.h"
#include "activities/aerial/wingsuit/WingsuitTrack.h"
#include "engine/core/Log.h"
#include "foundation/save/SaveEntities.h"

namespace App {
namespace {

const JoinedSave<AirTracksMinigameSaveEntity>::Maker s_AirTracks([](const SavePlace& place) {
    return std::make_unique<AirTracksMinigameSaveEntity>(place.parentKey, place.name, place.onSaved);
});
const JoinedSave<WingsuitMinigameSaveEntity>::Maker s_WingsuitCourses([](const SavePlace& place) {
    return std::make_unique<WingsuitMinigameSaveEntity>(place.parentKey, place.name, place.onSaved);
});

}

// Collects the keys of all courses first, so that LoadChildren has handled each record before
// FindChild asks for it. A course with text id 512 has the key "512".
void AirTracksMinigameSaveEntity::LoadAirTracks(const engine::List<engine::Ref<AirTracks::TrackManager>>& courses,
                                                SaveEntities& saveEntities) {
    engine::List<std::string> keys;
    for (const auto& course : courses) keys.Add(std::to_string(course->TrackNameTextID));
    LoadChildren(keys, saveEntities, SlotType::AirTrack);
    for (const auto& course : courses) {
        // The key must be formed exactly as in the loop above, because the record is used without
        // a check.
        const Child record = FindChild(std::to_string(course->TrackNameTextID));
        course->IsFinished = record->isFinished;
        course->BestTime = record->bestTime;
    }
}

// Works like LoadAirTracks, but in the wingsuit slot and with a score instead of a time. The key
// alone identifies the course; the record's own trackNameTextId is not consulted.
void WingsuitMinigameSaveEntity::LoadCourseSaveData(
    const engine::List<engine::Ref<AerialMinigames::Wingsuit::TrackManager>>& courses, SaveEntities& saveEntities) {
    engine::List<std::string> keys;
    for (const auto& course : courses) keys.Add(std::to_string(course->TrackNameTextId()));
    LoadChildren(keys, saveEntities, SlotType::Wingsuit);
    for (const auto& course : courses) {
        const Child record = FindChild(std::to_string(course->TrackNameTextId()));
        course->IsFinished = record->isFinished;
        course->BestScore = record->bestScore;
    }
}

void WingsuitSaveEntity::Dump() {
    engine::Log::Info("EntityKey: {0} SettingsID {1}  isFinished: {2}  bestSCore: {3}  trackNameTextID: {4}", EntityKey,
                      SettingsID, isFinished, bestScore, trackNameTextId);
}

}
