#pragma once
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

/// The level reached in the hair salon. Its first load takes it over from the older JSON format.
class HairDresserSaveEntity final : public ActivitySaveEntity<HairDresserSaveEntity> {
public:
    HairDresserSaveEntity(std::string_view parentKey, bool isLoadOnDemand, std::function<void()> onSavedAction);

    bool CanSave() const override { return IsLoaded() && IsChanged(); }
    void Dump() override {}

    IntSaveProperty LevelID; ///< 0 before the first visit

private:
    static constexpr const char* Key = "playerSkillSaveEntity"; ///< also the parameter of the older format

    void LoadData() override;
    void DeleteData() override;
    void OnCreateMockData() override { LevelID.SetValue(100); }

    BoolSaveProperty m_IsUpgraded;
    bool m_WasDeleted = false; ///< the reloads after a deletion must leave nothing to be saved
};

}
