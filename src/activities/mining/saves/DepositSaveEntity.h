#pragma once
#include "activities/mining/BoringGameSettings.h"
#include "activities/mining/CellData.h"
#include "engine/scene/Runlet.h"
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

/// One deposit: its mineral, what is left of it, and the cooldown after it collapsed.
class DepositSaveEntity final : public ActivitySaveEntity<DepositSaveEntity>,
                                public std::enable_shared_from_this<DepositSaveEntity> {
public:
    DepositSaveEntity(std::string_view parentKey, int key);
    /// Without a key in the store, for tests.
    explicit DepositSaveEntity(int id) : DepositSaveEntity("", id) { EntityKey.clear(); }

    const int DepositId;
    int MineralTypeID = 0;
    int StartingAmount = 0; ///< units at the last refill
    int RemainingAmount = 0;
    BoringCoordinate Coordinate; ///< quarter cells
    int Level = 0;
    bool IsRegenerating = false; ///< the countdown runs; not stored

    engine::Ref<App::MineralType> MineralType();
    void SetMineralType(const engine::Ref<App::MineralType>& mineral);
    engine::DateTime CollapseTime() const { return collapseTime; }
    void SetCollapseTime(engine::DateTime time);
    int CooldownRemaining() const { return cooldownRemaining.TotalSeconds(); }
    int UpgradeCost() const;
    bool IsMaxLevel() const;

    void Initialise(const engine::Ref<App::MineralType>& mineral, int starting, int remaining,
                    BoringCoordinate coordinate);
    void MineDeposit(int value, bool sendMessage);
    bool IsRequiredCollapse() const;
    void CollapseDeposit();
    void RefreshCoolDownRemaining();
    void AdvanceCooldownTime(engine::TimeSpan time);
    /// Counts the cooldown down in real time, then revives the deposit.
    engine::Runlet ConsumeCooldownTime(std::function<void()> refresh);
    void ReviveDeposit();
    void Upgrade();
    void MiningCooldownAdReward();
    bool TryParseCollpsedTime(engine::DateTime& time) const;
    void Dump() override;

private:
    void LoadData() override;
    void MergeCloudData_Internal(DepositSaveEntity& cloud) override;
    bool HasCollapsed() const { return collapseTime.ticks != 0; }
    engine::TimeSpan UntilRevival() const;
    /// Takes the collapse time from its text, and revives the deposit when the cooldown has passed.
    void CatchUp();

    engine::Held<App::MineralType> _mineralType; ///< of `MineralTypeID`, once it was asked for
    std::string CollapseTimeString;
    engine::DateTime collapseTime; ///< universal; zero while it stands
    BoringContract cooldownRemaining;
};

using DepositSavePtr = std::shared_ptr<DepositSaveEntity>;

}
