#pragma once
#include "foundation/save/cloud/CloudSaveEntity.h"

namespace App {

class CloudSaveSlots;
class SaveEntities;

/// What is mirrored together. The names are the cloud's keys.
enum class SlotType : int32_t {
    Default = 0,
    Player = 1,
    Achievements = 2,
    Lockpicking = 3,
    Farming = 4,
    Dancing = 5,
    Prison = 6,
    AirTrack = 7,
    Wingsuit = 8,
    Boring = 9,
    ProgressTracker = 10,
    Settings = 11,
    LuckyGame = 12,
    AdsInGame = 13,
    CloudInfo = 100
};

inline namespace SlotTypeEx {

std::string GetSlotName(SlotType slotType);

}

/// When progress was saved last, here or in the cloud.
class CloudInfoSaveEntity final : public CloudSaveEntity<CloudInfoSaveEntity> {
public:
    static constexpr const char* Key = "CloudInfo";
    static constexpr const char* TimeStampKey = "SaveTimeStampKey";
    explicit CloudInfoSaveEntity(std::string_view parentKey) : CloudSaveEntity(parentKey, Key) {}

    int64_t SaveTimeStamp = 0; ///< universal ticks: the player's devices may stand in different zones

    void InitAndSave();
    void Dump() override {}

private:
    void LoadData() override;
    void SaveData() override { SaveParam(TimeStampKey, SaveTimeStamp); }
    void DeleteData() override { DeleteParam(TimeStampKey); }
    void OnCloudDataMerge(CloudInfoSaveEntity&) override {}
};

struct SlotInfoItem {
    ENGINE_RECORD(SlotInfoItem)
    App::SlotType SlotType = App::SlotType::Default;
    App::CloudResolveType CloudResolveType = App::CloudResolveType::None; ///< chosen when the item was made
    int64_t MergeTimeStamp = 0, SaveTime = 0; ///< when the cloud's side and this one were saved, at the choice
};

struct SlotInfoData {
    ENGINE_RECORD(SlotInfoData)
    engine::List<SlotInfoItem> Items;
};

/// The slots whose cloud copy still has to reach an entity here.
class MergeCloudInfoSaveEntity final : public CloudSaveEntity<MergeCloudInfoSaveEntity> {
public:
    static constexpr const char* Key = "MergeCloudInfo";
    static constexpr const char* MergeDataKey = "MergeDataKey";
    explicit MergeCloudInfoSaveEntity(std::string_view parentKey) : CloudSaveEntity(parentKey, Key) {}

    SlotInfoData Data;

    const SlotInfoItem* FindItem(SlotType slotType) const;
    /// For every slot there is. Preferring the cloud beats what was chosen before.
    void InitAndSave(CloudResolveType cloudResolveType, const CloudSaveSlots& slots);
    void RemoveAndSave(SlotType slotType);
    void Dump() override {}

private:
    void LoadData() override { GetRecord(MergeDataKey, Data); }
    void SaveData() override { SaveRecord(MergeDataKey, Data); }
    void DeleteData() override { DeleteParam(MergeDataKey); }
    void OnCloudDataMerge(MergeCloudInfoSaveEntity&) override {}
};

}
