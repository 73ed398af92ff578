/*
 * Connects the authored achievements with their saved progress. `LoadAchievements` makes and loads
 * a child for each authored ID, and `FillAchievements` then copies the progress onto the records
 * in use. Called before that loading, it would set them to 0.
 */
#include "foundation/save/activities/AchievementsSaveEntity.h"
#include "engine/core/Log.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/achievements/AchievementSettings.h"
#include "foundation/settings/SettingsManager.h"

namespace App {

// Makes just the empty root; its children come later with `LoadAchievements`.
static const JoinedSave<AchievementsSaveEntity>::Maker s_Achievements([](const SavePlace& place) {
    return std::make_unique<AchievementsSaveEntity>(place.parentKey, place.name, place.onSaved);
});

void AchievementSaveEntity::Dump() { engine::Log::Info("Entity Key: {0} Progress {1}", EntityKey, Progress.Value()); }

void AchievementsSaveEntity::LoadAchievements(SaveEntities& saveEntities) {
    engine::List<std::string> ids;
    for (const Achievement& achievement : SettingsManager::AchievementSettings()->Achievements)
        ids.Add(achievement.ID());
    // An ID that already has a child is skipped, so repeated calls add no duplicates.
    LoadChildren(ids, saveEntities, SlotType::Achievements);
}

void AchievementsSaveEntity::FillAchievements(
    const engine::Map<std::string, engine::Ref<Achievement>>& achievements) const {
    for (const auto& [id, achievement] : achievements) {
        const Child saved = FindChild(id);
        achievement->Progress = saved ? saved->Progress.Value() : 0;
    }
}

}
