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
    : CloudSaveEntity(parentKey, Key, std::move(onSavedAction)),
      LevelID(*this, "LevelID", false, 0, {}, true),
      Experience(*this, "Experience"),
      CostsEarned(*this, "CostsEarned"),
      m_IsUpgraded(*this, "IsUpgraded") {
    SetIsLoadOnDemand(isLoadOnDemand);
}

void HairDresserSaveEntity::LoadData() {
    m_IsUpgraded.Load();
    LevelID.Load();
    Experience.Load();
    CostsEarned.Load();
    if (m_WasDeleted || m_IsUpgraded.Value()) return;
    m_IsUpgraded.SetValue(true);
    PlayerSkillData older;
    if (const std::string text = GetString(Key); !text.empty() && engine::Records::Restore(older, text))
        LevelID.SetValue(older.HairDresserLevelSkillData().levelID);
}

void HairDresserSaveEntity::SaveData() {
    m_IsUpgraded.Save();
    LevelID.Save();
    Experience.Save();
    CostsEarned.Save();
}

void HairDresserSaveEntity::DeleteData() {
    LevelID.Delete();
    Experience.Delete();
    CostsEarned.Delete();
    m_IsUpgraded.Delete();
    DeleteParam(Key);
    m_WasDeleted = true;
}

void HairDresserSaveEntity::TakeProgress(HairDresserSaveEntity& from) {
    Experience.SetValue(from.Experience.Value());
    CostsEarned.SetValue(from.CostsEarned.Value());
}

void HairDresserSaveEntity::OnCloudResolveType_Merge(HairDresserSaveEntity& cloudData) {
    if (cloudData.LevelID.Value() > LevelID.Value()) TakeProgress(cloudData);
    LevelID.SetValue(MergeHelper::MergeValue(LevelID.Value(), cloudData.LevelID.Value(), CloudInfoData));
    m_IsUpgraded.SetValue(cloudData.m_IsUpgraded.Value());
}

void HairDresserSaveEntity::OnCloudResolveType_PreferCloud(HairDresserSaveEntity& cloudData) {
    LevelID.SetValue(cloudData.LevelID.Value());
    TakeProgress(cloudData);
    m_IsUpgraded.SetValue(cloudData.m_IsUpgraded.Value());
}

}
