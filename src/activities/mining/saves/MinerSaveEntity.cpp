/*
 * Keeps a miner's type, level, deposit and remaining contract, and runs the contract down. The
 * setters change the field and the store together, whereas both `Initialize()` forms only fill the
 * fields and leave saving to the caller. While mining goes on, a runlet takes off a second at a
 * time and releases the miner from its deposit at the end.
 */
#include "activities/mining/saves/MinerSaveEntity.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/world/DepositManager.h"
#include "engine/core/Log.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"

namespace App {

MinerSaveEntity::MinerSaveEntity(std::string_view parentKey, int key)
    : ActivitySaveEntity(parentKey, std::to_string(key)), Key(key) {
    using enum MergeRule;
    Keep(MinerIdKey, &MinerSaveEntity::MinerId, 0, Cloud);
    // -1 means no deposit, because 0 is a valid id.
    Keep(DepositIdKey, &MinerSaveEntity::DepositId, -1, Cloud);
    Keep(MinerTypeKey, &MinerSaveEntity::MinerTypeID, 0, Cloud);
    Keep(LevelKey, &MinerSaveEntity::Level, 0, Cloud);
    Keep(ContractRemainingKey, [](auto& miner) -> int& { return miner.contractRemaining.seconds; }, 0, Cloud);
}

int MinerSaveEntity::Refund() const {
    const auto& levels = MinerType()->BoringUpgrades();
    int refund = levels.First().hireCost;
    // Adds what was paid for the levels reached: a hire cost of 100 and upgrades of 20 and 30 give
    // 150 at level 2. The limit keeps a level beyond the list from reading past its end.
    for (int level = 0; level < std::min(Level, levels.Count()); ++level) refund += levels[size_t(level)].upgradeCost;
    return refund;
}

engine::Ref<MinerType> MinerSaveEntity::MinerType() const {
    // Looks the type up again when the id has changed, as it does on loading.
    if (!_minerType || _minerType->Id() != MinerTypeID) _minerType = BoringUtils::Settings().GetMinerType(MinerTypeID);
    return _minerType;
}

void MinerSaveEntity::SetMinerType(const engine::Ref<App::MinerType>& type) {
    _minerType = type;
    MinerTypeID = type ? type->Id() : 0;
}

void MinerSaveEntity::Initialize(int minerId, const engine::Ref<App::MinerType>& type) {
    MinerId = minerId;
    // Must come before the contract is read, since the length of the contract depends on the type.
    SetMinerType(type);
    contractRemaining = CurrentUpgradeLevel().contract;
}

void MinerSaveEntity::Initialize(const engine::Ref<App::MinerType>& type, int contractSeconds, int level,
                                 int depositId) {
    SetMinerType(type);
    contractRemaining = BoringContract(contractSeconds);
    Level = level;
    DepositId = depositId;
}

void MinerSaveEntity::AssignDeposit(int depositId) { SaveParam(DepositIdKey, DepositId = depositId); }

void MinerSaveEntity::ClearDeposit() {
    // Also ends a running `ConsumeContractTime()` after its current wait.
    IsConsuming = false;
    AssignDeposit(-1);
}

void MinerSaveEntity::SetContract(BoringContract contract) {
    contractRemaining = contract;
    SaveParam(ContractRemainingKey, contract.TotalSeconds());
}

void MinerSaveEntity::Rehire() { SetContract(CurrentUpgradeLevel().contract); }

void MinerSaveEntity::Upgrade() {
    // Taken before the level goes up, as it is the old contract that has to be subtracted.
    const BoringContract before = CurrentUpgradeLevel().contract;
    SaveParam(LevelKey, ++Level);
    // Only the difference is added, so time already used stays used: going from 600 to 900 seconds
    // with 200 left gives 500.
    SetContract(contractRemaining + CurrentUpgradeLevel().contract - before);
}

void MinerSaveEntity::SetMinerId(int id) { SaveParam(MinerIdKey, MinerId = id); }
void MinerSaveEntity::ConsumeContract(engine::TimeSpan time) { SetContract(contractRemaining - BoringContract(time)); }

engine::Runlet MinerSaveEntity::ConsumeContractTime() {
    IsConsuming = true;
    while (IsConsuming) {
        // The first second goes at once, before any wait, and each step is written to the store.
        SetContract(contractRemaining - BoringContract(1));
        if (!HasContractRemaining()) {
            ServiceLocator::SendMessage(MessageID::BoringGame::ContractEnd, this);
            // Without a manager or a matching deposit there is nothing to release, and the
            // contract simply ends.
            if (const auto deposits = ServiceLocator::Get<DepositManager>())
                if (const auto deposit = deposits->FindDepositById(DepositId))
                    deposit->ReleaseMiner(shared_from_this());
            IsConsuming = false;
            co_return;
        }
        ServiceLocator::SendMessage(MessageID::BoringGame::ContractConsume, this);
        co_await engine::Seconds(1);
    }
}

// Reads the store and not the fields, so changes that were not saved don't show.
void MinerSaveEntity::Dump() {
    const auto type = BoringUtils::Settings().GetMinerType(GetInt(MinerTypeKey));
    engine::Log::Error(
        "Entity Key: {0}, MinerId: {1}, DepositId: {2}, MinerType: {3}, Level: {4}, ContractRemaining: {5}", EntityKey,
        GetInt(MinerIdKey), GetInt(DepositIdKey), type ? type->Name() : std::string(), GetInt(LevelKey),
        BoringContract(GetInt(ContractRemainingKey)).simplifiedTimeText());
}

// The id passes through the settings, so the entry holds the id of the mineral they return; that
// lookup must find one.
StorageData::StorageData(int mineralId, int amount)
    : Amount(amount), MineralTypeID(BoringUtils::Settings().GetMineral(mineralId)->Id()) {}

engine::Ref<MineralType> StorageData::MineralType() const { return BoringUtils::Settings().GetMineral(MineralTypeID); }

}
