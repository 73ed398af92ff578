/*
 * Finds, merges and times the records of cash machines and dumpsters. A manager's `Load` gives the
 * record for an ID, making it if need be, and `CheckPeriod` then starts, tests or restarts the
 * timer inside that record and saves through the manager. Cloud merges pair records by ID and let
 * the later end of a period decide. The managers work on the entity's own records, so a change
 * made through `Load` is what the next `Save` writes.
 */
#include "foundation/save/activities/BlockableActivitySaves.h"

#include "engine/core/Describe.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE(App::PeriodSaveData) { ENGINE_FIELD(m_ResetTime); }
ENGINE_DESCRIBE(App::ATMHackingSaveData) {
    ENGINE_FIELD(m_FailedAttempt);
    ENGINE_FIELD(m_SuccessAttempt);
}
ENGINE_DESCRIBE(App::ATMStateSaveData) {
    ENGINE_FIELD(m_HackingTerminalData);
    ENGINE_FIELD(m_HackingCreditCardData);
}
ENGINE_DESCRIBE(App::ATMSaveData) {
    ENGINE_FIELD(m_ATMID);
    ENGINE_FIELD(m_ATMStateSaveData);
}
ENGINE_DESCRIBE(App::SearchingTreasureGameSaveData) { ENGINE_FIELD(m_Attempts); }
ENGINE_DESCRIBE(App::DumpsterSaveData) {
    ENGINE_FIELD(m_ID);
    ENGINE_FIELD(m_SearchingTreasureGameSaveData);
}
ENGINE_DESCRIBE(App::ATMSaveDataItems) { ENGINE_FIELD(m_Items); }
ENGINE_DESCRIBE(App::DumpsterSaveDataItems) { ENGINE_FIELD(m_Items); }
ENGINE_DESCRIBE(App::PeriodSaveDataManager) {}
ENGINE_DESCRIBE(App::ATMSaveDataManager) {}
ENGINE_DESCRIBE(App::DumpsterSaveDataManager) {}

namespace App {

namespace {

const ATMSaveEntity::Maker s_CashMachines(ATMSaveEntity::Make);
const DumpsterSaveEntity::Maker s_Dumpsters(DumpsterSaveEntity::Make);

// The order matters to the mock data, whose numbers grow from one kind to the next.
constexpr HackingMinigameType HackingKinds[] = {HackingMinigameType::HackingCreditCard,
                                                HackingMinigameType::HackingTerminal};

// Null when no record has the ID.
template <class Record>
std::shared_ptr<Record> FindByID(const SaveDataItemsBase<Record>& list, const std::string& id) {
    return list.FindItem([&](const Record& record) { return record.ID() == id; });
}

// Two calls with the same ID share one record. A new one is in the list at once, but it is not
// stored until somebody saves.
template <class Record>
std::shared_ptr<Record> GetData(const std::string& id, SaveDataItemsBase<Record>& list) {
    if (auto known = FindByID(list, id)) return known;
    const auto made = std::make_shared<Record>();
    made->Initialize(id);
    list.Add(made);
    return made;
}

}

void ATMHackingSaveData::TakeLater(const ATMHackingSaveData& other) {
    // The counters belong to the timer, so they move together or not at all. With an own target of
    // 1000 and 3 failures against 2000 and 1, the result is 2000 and 1; equal targets keep the own
    // values.
    if (!EndsBefore(other)) return;
    m_FailedAttempt = other.m_FailedAttempt;
    m_SuccessAttempt = other.m_SuccessAttempt;
    // Comes last because it also notifies, which covers the two counters assigned directly above.
    SetResetTime(other.m_ResetTime);
}

// The counters and timers flag themselves in the nested records, so the machine has to ask both of
// them as well as its own flag.
bool ATMSaveData::IsChanged() const {
    return m_IsChanged || m_ATMStateSaveData.m_HackingTerminalData.IsChanged() ||
           m_ATMStateSaveData.m_HackingCreditCardData.IsChanged();
}

void ATMSaveData::DiscardNotifyChanged_Internal() {
    // Without this the nested flags would keep `IsChanged` true after the discard.
    for (const auto kind : HackingKinds) m_ATMStateSaveData.GetData(kind).DiscardNotifyChanged();
    SetIsChanged(false);
}

void ATMSaveEntity::OnCreateMockData() {
    m_Data.Clear();
    for (auto [id, start, target, tries] : {std::tuple{"ATM_ID_1", 1, 1000, 1}, {"ATM_ID_2", 99, 9999, 19}}) {
        const auto machine = GetData(id, m_Data);
        for (const auto kind : HackingKinds) {
            ATMHackingSaveData& data = machine->m_ATMStateSaveData.GetData(kind);
            data.m_FailedAttempt = data.m_SuccessAttempt = tries;
            data.m_ResetTime.Initialize(start, target);
            // The first machine gets 1 for the credit card and 2 for the terminal, the second 19
            // and 29, so a mixed-up field shows.
            tries += tries == 1 ? 1 : 10;
        }
    }
}

// The two games are settled separately: a machine can keep its own terminal counters and take the
// cloud's credit card ones.
void ATMSaveEntity::OnCloudResolveType_Merge(ATMSaveEntity& cloudData) {
    for (const auto& cloud : cloudData.m_Data.Items())
        if (const auto own = FindByID(m_Data, cloud->ID()))
            for (const auto kind : HackingKinds)
                own->m_ATMStateSaveData.GetData(kind).TakeLater(cloud->m_ATMStateSaveData.GetData(kind));
    // Follows the loop, so that machines new to this device are not compared with themselves.
    m_Data.AddMissing(cloudData.m_Data.Items(), &ATMSaveData::ID);
}

void DumpsterSaveEntity::OnCreateMockData() {
    m_Data.Clear();
    for (const auto [id, start, target] : {std::tuple{"Dumpster_ID_1", 1, 1000}, {"Dumpster_ID_2", 99, 9999}}) {
        SearchingTreasureGameSaveData& game = GetData(id, m_Data)->m_SearchingTreasureGameSaveData;
        game.AddAttemps(1);
        game.m_ResetTime.Initialize(start, target);
    }
}

void DumpsterSaveEntity::OnCloudResolveType_Merge(DumpsterSaveEntity& cloudData) {
    for (const auto& cloud : cloudData.m_Data.Items()) {
        const auto own = FindByID(m_Data, cloud->ID());
        const SearchingTreasureGameSaveData& theirs = cloud->m_SearchingTreasureGameSaveData;
        // A dumpster without an own record is left to `AddMissing` below; with equal ends, this
        // device's record stays as it is.
        if (!own || !own->m_SearchingTreasureGameSaveData.EndsBefore(theirs)) continue;
        own->m_SearchingTreasureGameSaveData.AddAttemps(theirs.m_Attempts);
        own->m_SearchingTreasureGameSaveData.SetResetTime(theirs.m_ResetTime);
    }
    m_Data.AddMissing(cloudData.m_Data.Items(), &DumpsterSaveData::ID);
}

void PeriodSaveDataManager::Initialize(const engine::Ref<IDataProvider>& dataProvider) {
    // `Load` and `Save` go through this reference, so they must not be called before it is set.
    m_Save = &dataProvider->Data()->Saves()->playerSave;
}

bool PeriodSaveDataManager::CheckPeriod(PeriodSaveData& data, const ReuseActionSetting& setting) {
    if (!IsSetResetTime(data)) SetFirstResetTime(data, setting);
    // The controller is shared between records and has to be pointed at this one before `Check`.
    m_ReuseActionController.Initialize(&data.m_ResetTime, setting);
    if (!m_ReuseActionController.Check().IsTargetReceived) {
        if (data.m_ResetTime.IsChanged()) Save(); // its first times, or those of a clock that was corrected
        return false;
    }
    data.ResetData();
    // Must follow `ResetData`, which may set the timer to zero, as it does for dumpsters. The new
    // period runs from now and not from the old end, so periods missed while away are not made up.
    SetResetTime(data.m_ResetTime, setting.ReuseSetting());
    Save();
    return true;
}

// A timer that never started has no target to shorten. Otherwise just the target moves; the
// counters wait for the next `CheckPeriod` that finds it reached.
void PeriodSaveDataManager::Reduce(PeriodSaveData& data, const DurationSettings& duration) {
    if (!IsSetResetTime(data)) return;
    data.m_ResetTime.ReduceTargetTime(duration.Ticks());
    Save();
}

std::shared_ptr<ATMSaveData> ATMSaveDataManager::Load(const std::string& settingsID) {
    return GetData(settingsID, m_Save->ATMSaveEntityManager->Entity().Data());
}
void ATMSaveDataManager::Save() { m_Save->ATMSaveEntityManager->Save(); }

std::shared_ptr<DumpsterSaveData> DumpsterSaveDataManager::Load(const std::string& settingsID) {
    return GetData(settingsID, m_Save->DumpsterSaveEntityManager->Entity().Data());
}
void DumpsterSaveDataManager::Save() { m_Save->DumpsterSaveEntityManager->Save(); }

}
