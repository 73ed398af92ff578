#pragma once
#include "activities/mining/BoringGameSettings.h"
#include "engine/scene/Runlet.h"
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

/// One hired miner: his kind, level, deposit and remaining contract.
class MinerSaveEntity final : public ActivitySaveEntity<MinerSaveEntity>,
                              public std::enable_shared_from_this<MinerSaveEntity> {
public:
    MinerSaveEntity(std::string_view parentKey, int key);

    const int Key;      ///< his slot in the store; never changes
    int MinerId = 0;    ///< his position among the hired miners; -1 for a candidate
    int DepositId = -1; ///< -1 for none
    int Level = 0;
    int MinerTypeID = 0;
    bool IsConsuming = false; ///< the contract countdown runs; not stored

    engine::Ref<App::MinerType> MinerType() const;
    void SetMinerType(const engine::Ref<App::MinerType>& type);
    bool HasDeposit() const { return DepositId >= 0; }
    bool HasContractRemaining() const { return ContractRemainingSeconds() > 0; }
    int ContractRemainingSeconds() const { return contractRemaining.TotalSeconds(); }
    std::string ContractRemainingText() const { return contractRemaining.remainingTimeText(); }
    const BoringMinerUpgrade& CurrentUpgradeLevel() const { return MinerType()->BoringUpgrades()[size_t(Level)]; }
    int HireCost() const { return CurrentUpgradeLevel().hireCost; }
    int UpgradeCost() const { return CurrentUpgradeLevel().upgradeCost; }
    int Refund() const; ///< of his hire and his upgrades, for sending him home
    int Power() const { return CurrentUpgradeLevel().power; }
    int Speed() const { return CurrentUpgradeLevel().speed; }
    bool IsMaxLevel() const { return Level + 1 >= MinerType()->BoringUpgrades().Count(); }

    // Neither writes to the store.
    void Initialize(int minerId, const engine::Ref<App::MinerType>& type);
    void Initialize(const engine::Ref<App::MinerType>& type, int contractSeconds, int level, int depositId);
    void AssignDeposit(int depositId);
    void ClearDeposit();
    void Rehire();
    void Upgrade();
    void SetMinerId(int id);
    /// Deletes his stored values. Unlike `Delete` it keeps them in memory, for the refund and his walk to the exit.
    void Dismiss() { DeleteData(); }
    void ConsumeContract(engine::TimeSpan time);
    void StopConsumingContract() { IsConsuming = false; }
    /// Takes a second off the contract every second of game time; at its end the miner leaves his deposit.
    engine::Runlet ConsumeContractTime();
    void Dump() override;

private:
    void OnCloudDataMerge(MinerSaveEntity& cloud) override { MergeCloudData_Internal(cloud); }
    void SetContract(BoringContract contract);

    static constexpr const char *MinerIdKey = "minerId", *DepositIdKey = "depositId", *MinerTypeKey = "minerType",
                                *LevelKey = "level", *ContractRemainingKey = "contractRemaining";
    mutable engine::Held<App::MinerType> _minerType; ///< of `MinerTypeID`, once it was asked for
    BoringContract contractRemaining;                ///< may fall below 0
};

using MinerSavePtr = std::shared_ptr<MinerSaveEntity>;

/// The units of one mineral in the mine's storage.
class StorageData {
public:
    StorageData() = default;
    StorageData(int mineralId, int amount);

    int Amount = 0, MineralTypeID = 0;

    engine::Ref<App::MineralType> MineralType() const;
    void Mined(int units) { Amount += units; }
    void Sold(int units) { Amount -= units; }
    std::array<int, 2> GetSaveArray() const { return {MineralTypeID, Amount}; }
    bool operator==(const StorageData&) const = default;
};

}
