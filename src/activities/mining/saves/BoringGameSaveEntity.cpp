/*
 * Stores, restores and merges the progress of the mining game. Single values and the two lists of
 * number rows are bound to their keys in the constructor, while deposits and miners are child
 * entities with keys of their own under this one. Loading finds the deposits again by a stored
 * count and the miners by a stored list of keys, so both records must follow each change of the
 * lists. `MarkIsDirty()` reports changes once the entity is loaded.
 */
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/BoringUtils.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Value.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/EntityManagers.h"
#include "foundation/save/JoinedSave.h"

namespace App {

using engine::DateTime;

namespace {

using MineSaves = SaveEntityManagerBase<BoringGameSaveEntity>;
const JoinedSave<MineSaves>::Maker s_MineSaves([](const SavePlace& place) {
    return std::make_unique<MineSaves>(
        std::make_unique<BoringGameSaveEntity>(place.parentKey, place.name, true, place.onSaved), place.listener);
});

/// Reads "[[1,2],[3,4]]". Empty when the text is damaged or a row is too short.
template <size_t Width>
engine::List<std::array<int, Width>> ReadRows(const std::string& text) {
    engine::List<std::array<int, Width>> rows;
    if (text.empty()) return rows;
    try {
        const engine::JsonDocument document(text);
        if (!document.Root().IsList()) return {};
        for (const engine::Json row : document.Root()) {
            // One short row discards the rows read before it too, so callers get the whole list or
            // nothing. Numbers beyond `Width` are ignored: with a width of 2, "[[1,2,9]]" gives
            // {1, 2}.
            if (!row.IsList() || row.Count() < int(Width)) return {};
            auto& numbers = rows.Add({});
            for (size_t i = 0; i < Width; ++i) numbers[i] = int(row[int(i)].Integer());
        }
    } catch (const std::exception&) {
        return {};
    }
    return rows;
}

// The counterpart of `ReadRows`: {1, 2} and {3, 4} become "[[1,2],[3,4]]", and no items become
// "[]". `GetSaveArray()` has to give the numbers in the order in which the load methods unpack
// them.
template <class Items>
std::string WriteRows(const Items& items) {
    std::string text;
    for (const auto& item : items) {
        std::string row;
        for (const int number : item.GetSaveArray()) row += (row.empty() ? "" : ",") + std::to_string(number);
        text += (text.empty() ? "[" : ",[") + row + "]";
    }
    return "[" + text + "]";
}

}

BoringGameSaveEntity::BoringGameSaveEntity(std::string_view parentKey, std::string_view key, bool isLoadOnRequest,
                                           std::function<void()> onSavedAction)
    : ActivitySaveEntity(parentKey, key, std::move(onSavedAction)) {
    using Own = BoringGameSaveEntity;
    Keep(tutorialStateKey, &Own::TutorialState);
    // Tunnels and storage are lists, so they come with their own load and save steps. The lambdas
    // hold `this`, so the entity must stay at its address.
    Keep(tunnelsKey, &Own::TunnelData, [this] { LoadTunnels(); }, [this] { SaveTunnels(); });
    Keep(storageKey, &Own::StorageSaveData, [this] { LoadStorage(); }, [this] { SaveStorage(); });
    Keep(lastActiveTimeKey, &Own::lastActiveTime, TimeEncoding::InvariantGeneral);
    SetIsLoadOnDemand(isLoadOnRequest);
}

template <class Child>
std::shared_ptr<Child> BoringGameSaveEntity::MakeChild(int key) const {
    // Has to be open before the child is constructed, and stays open until the method returns.
    const PrefStoreExt::Scope scope(Store());
    const auto child = std::make_shared<Child>(EntityKey, key);
    // Set even before `Load()` has run, because a new child has nothing stored to wait for.
    child->SetIsLoaded(true);
    return child;
}

void BoringGameSaveEntity::MarkIsDirty() {
    // Loading itself can write defaults, as `LoadStorage()` does; those must not count as a change
    // by the player or set off the saved action.
    if (!IsLoaded()) return;
    IsSaveDirty = true;
    if (PropertySavedAction) PropertySavedAction();
}

void BoringGameSaveEntity::TutorialCompleted(App::TutorialState stateCompleted) {
    // Steps are bits and add up in any order: 1 with 4 gives 5, and completing 4 again leaves 5.
    TutorialState = App::TutorialState(int(TutorialState) | int(stateCompleted));
    SaveParam(tutorialStateKey, int(TutorialState));
    // Tests the sum of all steps, not the one just completed, so a further call after completion
    // sends the message again.
    if (IsTutorialCompleted())
        ServiceLocator::SendMessage(MessageID::BoringGame::TutorialComplete, this, App::TutorialState::Complete);
    MarkIsDirty();
}

void BoringGameSaveEntity::LoadTunnels() {
    TunnelData.Clear();
    for (const auto& [type, x, y] : ReadRows<3>(GetString(tunnelsKey))) TunnelData.Add({CellType(type), {x, y}});
    // Covers a first start as well as unreadable text, so the list holds at least one cell after
    // loading. The default stays in memory until the tunnels are saved.
    if (TunnelData.IsEmpty()) CreateDefaultTunnelData();
}

void BoringGameSaveEntity::SaveTunnels() {
    SaveParam(tunnelsKey, WriteRows(TunnelData));
    MarkIsDirty();
}

void BoringGameSaveEntity::DeleteTunnels() {
    DeleteParam(tunnelsKey);
    // With the key gone, loading again puts the default tunnel in place of the old cells.
    LoadTunnels();
}

void BoringGameSaveEntity::UpdateTunnelCellData(engine::List<BoringGame::CellData> cells) {
    TunnelData = std::move(cells);
    SaveTunnels();
}

// The result points into `StorageSaveData` itself, so don't keep it across a call that adds,
// clears or reloads entries.
StorageData* BoringGameSaveEntity::FindStorage(int mineralId) {
    return StorageSaveData.Find([&](const StorageData& entry) { return entry.MineralTypeID == mineralId; });
}

void BoringGameSaveEntity::CompleteStorage() {
    // Existing amounts stay as they are. A mineral that is new in the settings gets its entry with
    // 0 at the next load.
    for (const auto& mineral : BoringUtils::Settings().AllMinerals())
        if (!FindStorage(mineral->Id())) StorageSaveData.Add({mineral->Id(), 0});
}

void BoringGameSaveEntity::LoadStorage() {
    StorageSaveData.Clear();
    for (const auto& [mineral, amount] : ReadRows<2>(GetString(storageKey))) StorageSaveData.Add({mineral, amount});
    // Has to be read before `CompleteStorage()`, which fills the list and would hide that nothing
    // was stored.
    const bool isMissing = StorageSaveData.IsEmpty();
    CompleteStorage();
    if (isMissing && !IsLoaded()) SaveStorage(); // not again after a reset
}

void BoringGameSaveEntity::SaveStorage() {
    SaveParam(storageKey, WriteRows(StorageSaveData));
    MarkIsDirty();
}

// For a deposit from the cloud `depositId` is ignored and `cloudDepositID` becomes the key.
// Nothing here looks for a deposit that already has the id.
DepositSavePtr BoringGameSaveEntity::GetNewDepositSave(int depositId, bool isFromCloud, int cloudDepositID) {
    return DepositSaves.Add(MakeChild<DepositSaveEntity>(isFromCloud ? cloudDepositID : depositId));
}

void BoringGameSaveEntity::LoadDeposits() {
    DepositSaves.Clear();
    // Only the count is stored, so ids must run from 0 without gaps: deposits 0, 1 and 3 would be
    // stored as 3 and loaded as 0, 1 and 2.
    for (int id = 0, count = GetInt(depositCountKey); id < count; ++id) GetNewDepositSave(id)->Load();
}

void BoringGameSaveEntity::SaveDeposits() {
    SaveParam(depositCountKey, DepositSaves.Count());
    for (const DepositSavePtr& deposit : DepositSaves) deposit->Save();
    MarkIsDirty();
}

void BoringGameSaveEntity::DeleteDeposits() {
    DeleteParam(depositCountKey);
    // Each deposit removes its own values, so this has to come before the list is cleared.
    for (const DepositSavePtr& deposit : DepositSaves) deposit->Delete();
    DepositSaves.Clear();
}

// Gives the lowest key that no current miner uses: with 0, 1 and 3 taken it returns 2. The key of
// a dismissed miner is therefore used again, and says nothing about the miner's place in the list.
int BoringGameSaveEntity::GetFreeMinerKey() const {
    int key = 0;
    while (MinerSaves.Find([&](const MinerSavePtr& miner) { return miner->Key == key; })) ++key;
    return key;
}

MinerSavePtr BoringGameSaveEntity::GetNewMinerSave(const engine::Ref<MinerType>& minerType) {
    const MinerSavePtr miner = MakeChild<MinerSaveEntity>(GetFreeMinerKey());
    // The count is taken before the miner is added, so the id equals its index: after miners 0, 1
    // and 2 the new one gets 3.
    miner->Initialize(MinerSaves.Count(), minerType);
    MinerSaves.Add(miner);
    // Writes the list of keys as well, or the next load would not find the new miner.
    SaveMiners(true);
    return miner;
}

void BoringGameSaveEntity::SortMiners() { std::ranges::stable_sort(MinerSaves.Span(), {}, &MinerSaveEntity::MinerId); }

void BoringGameSaveEntity::LoadMiners() {
    MinerSaves.Clear();
    for (const int key : GetIntArray(activeMinerSavesKey)) MinerSaves.Add(MakeChild<MinerSaveEntity>(key))->Load();
    // `MinerId` is known only after each miner has loaded, and the stored keys may be in another
    // order because they are reused.
    SortMiners();
}

void BoringGameSaveEntity::SaveMiners(bool saveMinerIdsArray) {
    for (const MinerSavePtr& miner : MinerSaves) miner->Save();
    // Without the flag only the miners' own values are written; the key list, the order and the
    // dirty mark stay untouched. Pass true whenever a miner was added or removed.
    if (!saveMinerIdsArray) return;
    engine::List<int> keys;
    for (const MinerSavePtr& miner : MinerSaves) keys.AddUnique(miner->Key);
    SaveParam(activeMinerSavesKey, keys);
    SortMiners();
    MarkIsDirty();
}

// Takes the pointer by value, so the miner outlives its removal from the list and can still be
// dismissed. A miner that is not in the list changes nothing.
void BoringGameSaveEntity::FireMiner(MinerSavePtr minerSave) {
    if (!MinerSaves.Remove(minerSave)) return;
    // Closes the gap in the ids, relying on each id being equal to its index. When miner 1 of 0 to
    // 3 leaves, the loop starts at index 1 and turns 2 into 1 and 3 into 2.
    for (int i = minerSave->MinerId; i < MinerSaves.Count(); ++i) MinerSaves[size_t(i)]->SetMinerId(i);
    minerSave->Dismiss();
    SaveMiners(true);
}

void BoringGameSaveEntity::StopAllMining() {
    for (const MinerSavePtr& miner : MinerSaves) miner->StopConsumingContract();
    SaveLastActiveTime();
}

void BoringGameSaveEntity::SaveLastActiveTime() {
    lastActiveTime = DateTime::UtcNow();
    // Must use the same encoding as the `Keep` call in the constructor, which reads this text
    // back.
    SaveParam(lastActiveTimeKey, TimeText::Write(lastActiveTime, TimeEncoding::InvariantGeneral));
}

void BoringGameSaveEntity::AdvanceCooldownTime(engine::TimeSpan time) {
    // Deposits whose countdown is not running are passed over, even if they have collapsed.
    for (const DepositSavePtr& deposit : DepositSaves)
        if (deposit->IsRegenerating) deposit->AdvanceCooldownTime(time);
}

void BoringGameSaveEntity::ConsumeContracts(engine::TimeSpan time) {
    for (const MinerSavePtr& miner : MinerSaves)
        if (miner->IsConsuming) miner->ConsumeContract(time);
}

void BoringGameSaveEntity::TimesUntilCollapse(bool isBoringGameScene) {
    for (const DepositSavePtr& deposit : DepositSaves) {
        const DateTime time = GetDepositExpiryTime(deposit, isBoringGameScene);
        // `Never()` is a marker and not a moment, so it is sorted out before the conversion to
        // local time.
        if (time == OfflineMiningUtils::Never())
            engine::Log::Error("{0} will not expire.", deposit->DepositId);
        else
            engine::Log::Error("{0} will expire at {1}", deposit->DepositId, time.ToLocal().ToText());
    }
}

void BoringGameSaveEntity::LoadData() {
    // Brings in the values bound in the constructor, tunnels and storage among them; the children
    // are not bound there and follow by hand.
    ActivitySaveEntity::LoadData();
    LoadDeposits();
    LoadMiners();
}

void BoringGameSaveEntity::SaveData() {
    ActivitySaveEntity::SaveData(); // keeps the last active time, or a save in the city would lose offline work
    SaveDeposits();
    SaveMiners(true);
}

void BoringGameSaveEntity::DeleteData() {
    ActivitySaveEntity::DeleteData();
    DeleteDeposits();
    DeleteParam(activeMinerSavesKey);
    for (const MinerSavePtr& miner : MinerSaves) miner->Delete();
}

void BoringGameSaveEntity::OnCreateMockData() {
    ActivitySaveEntity::OnCreateMockData();
    TunnelData.Add({CellType::Gate, {1, 2}});
    // Needs at least one storage entry, which `CompleteStorage()` provides as long as the settings
    // list a mineral.
    StorageSaveData.First().Amount = 3;
    GetNewDepositSave(0)->CreateMockData();
    GetNewMinerSave(BoringUtils::Settings().GetMinerType(1))->AssignDeposit(0);
}

// The values of this entity are read from the store rather than from the fields, so the log shows
// what was really saved. The children that follow are those in memory.
void BoringGameSaveEntity::Dump() {
    std::string keys;
    for (const int key : GetIntArray(activeMinerSavesKey)) keys += std::to_string(key) + ",";
    engine::Log::Error(
        "Entity Key: {0}, TutorialCompleted: {1}, DepositCount: {2}, ActiveMinerSaves: {3}, lastActiveTime: {4}, "
        "Tunnels: {5} |***| Storage: {6}",
        EntityKey, engine::EnumText(App::TutorialState(GetInt(tutorialStateKey))), GetInt(depositCountKey), keys,
        GetString(lastActiveTimeKey), GetString(tunnelsKey), GetString(storageKey));
    for (const DepositSavePtr& deposit : DepositSaves) deposit->Dump();
    for (const MinerSavePtr& miner : MinerSaves) miner->Dump();
}

void BoringGameSaveEntity::MergeCloudData_Internal(BoringGameSaveEntity& cloud) {
    ActivitySaveEntity::MergeCloudData_Internal(cloud);
    // Each gate has a deposit, so a newer cloud brings its extra deposits and miners with its tunnels, even in a merge.
    const bool dropsLocal = CloudInfoData->ResolveType() == CloudResolveType::PreferCloud;
    // Lives on the stack, and `info` may point to it, so that pointer is good only within this
    // call.
    const App::CloudInfoData replace{CloudResolveType::PreferCloud};
    const App::CloudInfoData* info = MergeHelper::IsCloudPreferred(CloudInfoData) ? &replace : CloudInfoData;
    // Miners are matched by `MinerId` and not by `Key`, as keys are handed out anew on each
    // device. One that exists only in the cloud is made by `GetNewMinerSave()`, which gives it a
    // free local key.
    MergeHelper::MergeCloudData<MinerSaveEntity>(
        MinerSaves, cloud.MinerSaves, [](const auto& a, const auto& b) { return a.MinerId == b.MinerId; }, info,
        [this](const MinerSaveEntity& miner, int) { return GetNewMinerSave(miner.MinerType()); }, true, dropsLocal);
    // Deposits have no separate key, so a new one must take over the cloud's id; the 0 passed
    // first is not used.
    MergeHelper::MergeCloudData<DepositSaveEntity>(
        DepositSaves, cloud.DepositSaves, [](const auto& a, const auto& b) { return a.DepositId == b.DepositId; }, info,
        [this](const DepositSaveEntity& deposit, int) { return GetNewDepositSave(0, true, deposit.DepositId); }, true,
        dropsLocal);
    // New children are appended, so the order by id, on which the ids in `FireMiner()` depend, has
    // to be restored.
    SortMiners();
    std::ranges::sort(DepositSaves.Span(), {}, &DepositSaveEntity::DepositId);
}

}
