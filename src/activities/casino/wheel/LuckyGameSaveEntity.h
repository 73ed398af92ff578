#pragma once
#include "foundation/save/SaveRecords.h"

namespace App {

struct LuckyWheelItemDTO {
    ENGINE_RECORD(LuckyWheelItemDTO)
    std::string m_ID;
    float m_Chance = 0; ///< win threshold, 0..1
};

/// The state of one wheel.
struct LuckyWheelSaveData {
    ENGINE_RECORD(LuckyWheelSaveData)
    std::string m_ID;
    int64_t m_SpawnTime = 0;                 ///< ticks at which the prizes were drawn; 0 before the first draw
    engine::List<LuckyWheelItemDTO> m_Items; ///< in wheel order
    int m_SpinBoughtCount = 0;               ///< multiplies the price of a spin
};

class LuckyGameSaveData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(LuckyGameSaveData)
public:
    void Initialize() {}
    void RiseOnNotifyChanged() { OnNotifyPropertyChanged(); }

    engine::List<LuckyWheelSaveData> m_LuckyWheelGameData;
};

/// The state of each prize wheel. A cloud merge keeps the local wheels.
class LuckyGameSaveEntity final : public RecordSaveEntity<LuckyGameSaveEntity, LuckyGameSaveData> {
public:
    static constexpr const char* Key = "LuckyGame";
    explicit LuckyGameSaveEntity(std::string_view parentKey) : RecordSaveEntity(parentKey, false, {}) {}

    /// Valid until the next `Add`.
    LuckyWheelSaveData* FindLuckyWheelData(std::string_view id);
    /// Replaces the record with the same id.
    void Add(LuckyWheelSaveData wheel);
    void NotifyChanged() { m_Data.RiseOnNotifyChanged(); }

private:
    void OnCloudResolveType_Merge(LuckyGameSaveEntity&) override {}
    void OnCloudResolveType_PreferCloud(LuckyGameSaveEntity& cloudData) override;
};

}
