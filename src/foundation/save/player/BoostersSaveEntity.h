/*
 * Keeps the player's boosters as change-tracked records in a list, which a save entity stores
 * under one key. A record counts as changed when its own flag or its timer's is set, so a timer's
 * change is noticed without the record being told. Against the cloud, the entity either tops up
 * the counts per id or takes the cloud's list whole.
 */
#pragma once
#include "foundation/save/SaveRecords.h"
#include "foundation/settings/ReuseActionController.h"

namespace App {

class BoosterSettingItem;

/// One booster the player got.
class BoosterSaveData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(BoosterSaveData)
public:
    using Timer = std::shared_ptr<App::ReuseActionSaveData>;
    BoosterSaveData() = default;
    BoosterSaveData(std::string boosterID, Timer reuseActionSaveData, bool isActivated);

    const std::string& BoosterID() const { return m_BoosterID; }
    int64_t BuyedTimeStamp() const { return m_BuyedTimeStamp; }
    // The method has the name of its return type, so inside this class the type must be written
    // with App:: in front.
    const Timer& ReuseActionSaveData() const { return m_ReuseActionSaveData; }
    bool IsActivated() const { return m_IsActivated; }
    /// Nothing when the catalogue no longer has it.
    engine::Ref<BoosterSettingItem> BoosterSettingItem() const;
    void SetProperties(Timer reuseActionSaveData, bool isActivated);
    bool IsChanged() const override {
        // A record without a timer is judged by its own flag alone.
        return m_IsChanged || (m_ReuseActionSaveData && m_ReuseActionSaveData->IsChanged());
    }

private:
    void DiscardNotifyChanged_Internal() override;

    std::string m_BoosterID;
    int64_t m_BuyedTimeStamp = 0; ///< universal ticks
    bool m_IsActivated = false;
    // A default-made record gets a timer of its own; the other constructor and SetProperties may
    // put null here, hence the null checks.
    Timer m_ReuseActionSaveData = std::make_shared<App::ReuseActionSaveData>();
};

/// In the order they came; several may be of one kind.
class BoostersSaveData final : public SaveDataItemsBase<BoosterSaveData> {
    ENGINE_TYPE(BoostersSaveData)
public:
    const List& Boosters() const { return m_Items; }
    // Gives a single record even when several share the id; BoostersSaveEntity::GetCount tells how
    // many there are.
    Item Find(std::string_view id) const {
        return FindItem([&](const BoosterSaveData& item) { return item.BoosterID() == id; });
    }
};

class BoostersSaveEntity final : public RecordSaveEntity<BoostersSaveEntity, BoostersSaveData> {
public:
    static constexpr const char* Key = "Boosters";
    BoostersSaveEntity(std::string_view parentKey, std::function<void()> onSavedAction)
        : RecordSaveEntity(parentKey, false, std::move(onSavedAction)) {}
    App::BoostersSaveData& BoostersSaveData() { return m_Data; }
    static int GetCount(const App::BoostersSaveData::List& items, std::string_view boosterID);
    void Dump() override;

private:
    void OnCreateMockData() override;
    void OnCloudResolveType_Merge(BoostersSaveEntity& cloudData) override;
    // Takes the cloud's list as a whole, so boosters found only on the device are dropped.
    void OnCloudResolveType_PreferCloud(BoostersSaveEntity& cloudData) override {
        m_Data.Replace(cloudData.m_Data.Items());
    }
};

}
