/*
 * Stores the salon level and, on the first load, carries it over from the older record. A flag
 * saved beside the level keeps this from happening twice.
 */
#include "activities/hairsalon/saves/HairDresserSaveEntity.h"
#include "foundation/save/EntityManagers.h"
#include "foundation/save/JoinedSave.h"
#include "foundation/save/player/SkillSaveEntity.h"

namespace App {

static const JoinedSave<SaveEntityManagerBase<HairDresserSaveEntity>>::Maker s_HairDresser([](const SavePlace& place) {
    return std::make_unique<SaveEntityManagerBase<HairDresserSaveEntity>>(
        std::make_unique<HairDresserSaveEntity>(place.parentKey, true, place.onSaved), place.listener);
});

HairDresserSaveEntity::HairDresserSaveEntity(std::string_view parentKey, bool isLoadOnDemand,
                                             std::function<void()> onSavedAction)
    : ActivitySaveEntity(parentKey, Key, std::move(onSavedAction)),
      LevelID(*this, "LevelID", false, 0, {}, true),
      m_IsUpgraded(*this, "IsUpgraded") {
    // The level merges by the default rule, the flag by the cloud's.
    Keep(&HairDresserSaveEntity::LevelID);
    Keep(&HairDresserSaveEntity::m_IsUpgraded, MergeRule::Cloud);
    SetIsLoadOnDemand(isLoadOnDemand);
}

void HairDresserSaveEntity::LoadData() {
    ActivitySaveEntity::LoadData();
    if (m_WasDeleted || m_IsUpgraded.Value()) return;
    // Set before the old text is read, so an empty or unreadable one is not tried again and
    // LevelID keeps its value.
    m_IsUpgraded.SetValue(true);
    PlayerSkillData older;
    if (const std::string text = GetString(Key); !text.empty() && engine::Records::Restore(older, text))
        LevelID.SetValue(older.HairDresserLevelSkillData().levelID);
}

void HairDresserSaveEntity::DeleteData() {
    ActivitySaveEntity::DeleteData();
    // The older text goes too, or a later load could bring the deleted level back.
    DeleteParam(Key);
    m_WasDeleted = true;
}

}
