#pragma once
#include "foundation/save/SaveProperties.h"
#include "foundation/save/cloud/CloudSaveEntity.h"

namespace App {

/// The level reached in the hair salon, and the progress in it. Its first load takes over the level of the older JSON
/// format.
class HairDresserSaveEntity final : public CloudSaveEntity<HairDresserSaveEntity> {
public:
    HairDresserSaveEntity(std::string_view parentKey, bool isLoadOnDemand, std::function<void()> onSavedAction);

    bool CanSave() const override {
        return (IsLoaded() && (LevelID.IsChanged() || Experience.IsChanged() || CostsEarned.IsChanged())) ||
               m_IsUpgraded.IsChanged();
    }
    void Dump() override {}

    IntSaveProperty LevelID;                 ///< 0 before the first visit
    IntSaveProperty Experience, CostsEarned; ///< within the level

private:
    static constexpr const char* Key = "playerSkillSaveEntity"; ///< also the parameter of the older format

    void LoadData() override;
    void SaveData() override;
    void DeleteData() override;
    void OnCreateMockData() override { LevelID.SetValue(100), Experience.SetValue(20), CostsEarned.SetValue(300); }
    void OnCloudResolveType_Merge(HairDresserSaveEntity& cloudData) override;
    void OnCloudResolveType_PreferCloud(HairDresserSaveEntity& cloudData) override;

    void TakeProgress(HairDresserSaveEntity& from);

    BoolSaveProperty m_IsUpgraded;
    bool m_WasDeleted = false; ///< the reloads after a deletion must leave nothing to be saved
};

}
