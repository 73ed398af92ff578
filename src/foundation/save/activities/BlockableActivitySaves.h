/*
 * Keeps counters together with the timer that limits how long they hold. A caller loads a record
 * by ID, asks the manager whether its period is over, then adds the new tries and saves. Records
 * are nested, with a change flag at several levels, so a parent reports a change if a nested
 * record has one and clears the nested flags along with its own. The first check starts a timer,
 * and a start of zero means that this has not happened yet.
 */
#pragma once
#include "engine/scene/Component.h"
#include "foundation/app/scene/IGameService.h"
#include "foundation/save/activities/PlayerRecordEntity.h"
#include "foundation/settings/ReuseActionController.h"

// Cash machines and dumpsters allow so many tries a period. These are their counters and timers.
namespace App {

class PlayerSaveEntity;
enum class HackingMinigameType : int32_t { HackingTerminal = 1, HackingCreditCard = 2 };

/// Counters that hold until their timer ends.
class PeriodSaveData : public NotifyPropertyChangedBase {
    ENGINE_TYPE(PeriodSaveData)
public:
    // The timer has its own flag, so a change made directly to it counts too.
    bool IsChanged() const override { return m_IsChanged || m_ResetTime.IsChanged(); }
    void SetResetTime(const ReuseActionSaveData& timer) {
        // Copies the two time stamps and not the object, so the other timer's change flag does not
        // come along.
        m_ResetTime.Initialize(timer.StartTimeStamp(), timer.TargetTimeStamp());
        OnNotifyPropertyChanged();
    }
    // Strictly earlier: of two records with the same target, neither ends before the other.
    bool EndsBefore(const PeriodSaveData& other) const {
        return m_ResetTime.TargetTimeStamp() < other.m_ResetTime.TargetTimeStamp();
    }

    ReuseActionSaveData m_ResetTime; ///< UTC; all zero until the first check

protected:
    // Both flags have to go, since `IsChanged` is true if either is set.
    void DiscardNotifyChanged_Internal() override { m_ResetTime.DiscardNotifyChanged(), SetIsChanged(false); }
};

/// The tries of one hacking game at one machine.
class ATMHackingSaveData : public PeriodSaveData {
    ENGINE_TYPE(ATMHackingSaveData)
public:
    // Leaves the timer alone; `CheckPeriod` has already restarted it when a period ends.
    void Reset() { m_FailedAttempt = m_SuccessAttempt = 0, OnNotifyPropertyChanged(); }
    void AddFailedAttemps(int amount) { m_FailedAttempt += amount, OnNotifyPropertyChanged(); }
    // Successes are counted apart from failures, so a limit can look at either.
    void AddSuccessAttemps(int amount) { m_SuccessAttempt += amount, OnNotifyPropertyChanged(); }
    /// Takes the other's counters and timer when its period ends later.
    void TakeLater(const ATMHackingSaveData& other);

    int m_FailedAttempt = 0, m_SuccessAttempt = 0;
};
using TerminalHackingSaveData = ATMHackingSaveData;
using CreditCardHackingSaveData = ATMHackingSaveData;

struct ATMStateSaveData {
    ENGINE_RECORD(ATMStateSaveData)
    ATMHackingSaveData& GetData(HackingMinigameType type) {
        // Whatever is not the terminal gets the credit card's record.
        return type == HackingMinigameType::HackingTerminal ? m_HackingTerminalData : m_HackingCreditCardData;
    }
    TerminalHackingSaveData m_HackingTerminalData;
    CreditCardHackingSaveData m_HackingCreditCardData;
};

class ATMSaveData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(ATMSaveData)
public:
    const std::string& ID() const { return m_ATMID; }
    void Initialize(std::string id) { m_ATMID = std::move(id), OnNotifyPropertyChanged(); }
    // Also true when just a counter or timer of one of the two games changed.
    bool IsChanged() const override;

    std::string m_ATMID;
    ATMStateSaveData m_ATMStateSaveData;

private:
    // Reaches down into both games, to match `IsChanged`.
    void DiscardNotifyChanged_Internal() override;
};

class SearchingTreasureGameSaveData final : public PeriodSaveData {
    ENGINE_TYPE(SearchingTreasureGameSaveData)
public:
    void AddAttemps(int amount) { m_Attempts += amount, OnNotifyPropertyChanged(); }
    int m_Attempts = 0; ///< games played in this period

private:
    // The zero start makes `IsSetResetTime` false, so the record counts as not started until the
    // timer is set again. `CheckPeriod` does that right after the reset.
    void OnResetData() override { m_Attempts = 0, m_ResetTime.Initialize(0, 0), OnNotifyPropertyChanged(); }
};

class DumpsterSaveData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(DumpsterSaveData)
public:
    const std::string& ID() const { return m_ID; }
    void Initialize(std::string id) { m_ID = std::move(id), OnNotifyPropertyChanged(); }
    // `m_IsChanged` covers the ID, and the nested record answers for its attempts and timer.
    bool IsChanged() const override { return m_IsChanged || m_SearchingTreasureGameSaveData.IsChanged(); }

    std::string m_ID;
    SearchingTreasureGameSaveData m_SearchingTreasureGameSaveData;

private:
    void DiscardNotifyChanged_Internal() override {
        m_SearchingTreasureGameSaveData.DiscardNotifyChanged(), SetIsChanged(false);
    }
};

class ATMSaveDataItems final : public SaveDataItemsBase<ATMSaveData> {
    ENGINE_TYPE(ATMSaveDataItems)
};

class DumpsterSaveDataItems final : public SaveDataItemsBase<DumpsterSaveData> {
    ENGINE_TYPE(DumpsterSaveDataItems)
};

class ATMSaveEntity final : public PlayerRecordEntity<ATMSaveEntity, ATMSaveDataItems> {
public:
    static constexpr const char* Key = "ATM";
    using PlayerRecordEntity::PlayerRecordEntity;

private:
    void OnCreateMockData() override;
    void OnCloudResolveType_Merge(ATMSaveEntity& cloudData) override;
    // No timers are compared here, unlike in a merge: the cloud's list takes the place of this
    // device's.
    void OnCloudResolveType_PreferCloud(ATMSaveEntity& cloudData) override { m_Data.Replace(cloudData.m_Data.Items()); }
};

class DumpsterSaveEntity final : public PlayerRecordEntity<DumpsterSaveEntity, DumpsterSaveDataItems> {
public:
    static constexpr const char* Key = "Dumpsters";
    using PlayerRecordEntity::PlayerRecordEntity;

private:
    void OnCreateMockData() override;
    void OnCloudResolveType_Merge(DumpsterSaveEntity& cloudData) override;
    // As with the machines, the cloud's list wins whole, even where a local period ends later.
    void OnCloudResolveType_PreferCloud(DumpsterSaveEntity& cloudData) override {
        m_Data.Replace(cloudData.m_Data.Items());
    }
};

/// Runs the timers of `PeriodSaveData` on the UTC clock.
class PeriodSaveDataManager : public engine::Component, public IGameService {
    ENGINE_TYPE(PeriodSaveDataManager)
public:
    void Initialize(const engine::Ref<IDataProvider>& dataProvider) override;
    void Deinitialize() override {}

    // Looks at the start and not the target, so a period that is over still counts as set.
    static bool IsSetResetTime(const PeriodSaveData& data) { return data.m_ResetTime.StartTimeStamp() != 0; }
    // Does not save; `CheckPeriod` does so when it finds the timer changed.
    void SetFirstResetTime(PeriodSaveData& data, const ReuseActionSetting& setting) {
        SetResetTime(data.m_ResetTime, setting.ReuseSetting());
    }
    void SetResetTime(ReuseActionSaveData& timer, const DurationSettings& duration) {
        m_ReuseActionController.RestartData(&timer, duration);
    }
    /// Negative once the period is over.
    int64_t GetRemainingTicks(const PeriodSaveData& data) const {
        // With a target of 1000, a clock at 1200 gives -200. A timer that never started has target
        // 0 and so is negative too.
        return m_ReuseActionController.GetRemainingTicks(data.m_ResetTime.TargetTimeStamp());
    }
    /// Shortens the running period, and saves.
    void Reduce(PeriodSaveData& data, const DurationSettings& duration);
    // Lets the shared timer code save without knowing which entity holds the record.
    virtual void Save() = 0;

protected:
    /// Starts the first period if need be. When it is over, resets the record, starts the next one now and saves.
    bool CheckPeriod(PeriodSaveData& data, const ReuseActionSetting& setting);

    engine::Ref<PlayerSaveEntity> m_Save;
    // Holds no period of its own: the times stay in the records, and this is pointed at one of
    // them for a check.
    ReuseActionController m_ReuseActionController{DateTimeType::Utc};
};

class ATMSaveDataManager final : public PeriodSaveDataManager {
    ENGINE_TYPE(ATMSaveDataManager)
public:
    /// Made when it is missing.
    std::shared_ptr<ATMSaveData> Load(const std::string& settingsID);
    /// The caller clears the counters.
    bool IsTimeToResetATM(ATMHackingSaveData& data, const ReuseActionSetting& setting) {
        return CheckPeriod(data, setting);
    }
    void Save() override;
};

class DumpsterSaveDataManager final : public PeriodSaveDataManager {
    ENGINE_TYPE(DumpsterSaveDataManager)
public:
    /// Made when it is missing.
    std::shared_ptr<DumpsterSaveData> Load(const std::string& settingsID);
    // When this is true, the attempts are already back to 0, so the caller has nothing to clear,
    // unlike with `IsTimeToResetATM`.
    bool IsTimeToReset(SearchingTreasureGameSaveData& data, const ReuseActionSetting& setting) {
        return CheckPeriod(data, setting);
    }
    void Save() override;
};

}
