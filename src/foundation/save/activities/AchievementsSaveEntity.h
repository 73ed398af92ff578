/*
 * Saves one progress number per achievement, as a child entity under a common root. When a child
 * reports a save, the root marks itself dirty and passes the report on to its own saved action.
 */
#pragma once
#include "engine/core/Map.h"
#include "foundation/save/SaveProperties.h"
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

class Achievement;

class AchievementSaveEntity final : public ActivitySaveEntity<AchievementSaveEntity> {
public:
    AchievementSaveEntity(std::string_view parentKey, std::string_view id, std::function<void()> savedAction)
        : ActivitySaveEntity(parentKey, id, std::move(savedAction)),
          Progress(*this, "progress", false, 0, [this] { OnNotifyPropertySaved(); }, true) {
        // `Keep` holds a reference to this object's `Progress`, through which loading, saving,
        // deleting and the cloud merge reach it.
        Keep(&AchievementSaveEntity::Progress);
    }

    IntSaveProperty Progress;

    // Refuses before loading, so that unloaded progress cannot replace what is stored.
    bool CanSave() const override { return IsLoaded() && IsChanged(); }
    void Dump() override;
};

/// The player's progress in each achievement.
class AchievementsSaveEntity final : public ActivityListSaveEntity<AchievementsSaveEntity, AchievementSaveEntity> {
public:
    using ActivityListSaveEntity::ActivityListSaveEntity;

    const engine::List<Child>& achievementEntities = m_Children; ///< empty until loaded

    void LoadAchievements(SaveEntities& saveEntities);
    /// Copies the saved progress onto the records; 0 where there is none.
    void FillAchievements(const engine::Map<std::string, engine::Ref<Achievement>>& achievements) const;
    // The base refuses a root without children; this one may load while it is still empty.
    bool CanLoad() const override { return true; }
};

}
