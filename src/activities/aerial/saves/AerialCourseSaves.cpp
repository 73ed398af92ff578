#include "activities/aerial/saves/AerialCourseSaves.h"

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

void WingsuitSaveEntity::Dump() {
    engine::Log::Info("EntityKey: {0} SettingsID {1}  isFinished: {2}  bestSCore: {3}  trackNameTextID: {4}", EntityKey,
                      SettingsID, isFinished, bestScore, trackNameTextId);
}

}
