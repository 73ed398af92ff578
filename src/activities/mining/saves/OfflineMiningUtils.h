#pragma once
#include "activities/mining/saves/DepositSaveEntity.h"
#include "activities/mining/saves/MinerSaveEntity.h"

namespace App {

class BoringGameSaveEntity;

/// Simulates, hit by hit, what the miners dig while the mine is not running.
class OfflineMiningUtils {
public:
    /// The expiry time of a deposit that will not be exhausted.
    static engine::DateTime Never() { return engine::DateTime::Of(9999, 12, 31, 23, 59, 59); }

    explicit OfflineMiningUtils(BoringGameSaveEntity& save) : saveData(save) {}

    /// Books the time since the mine was last active.
    void OfflineDepositWork();
    engine::DateTime DepositExpiryTime(const DepositSavePtr& deposit, engine::DateTime lastActiveTime,
                                       bool isBoringGameScene);
    /// Runs the simulation of one deposit. False when nobody works it.
    bool DepositHasMiners(const DepositSavePtr& deposit, engine::TimeSpan& untilCollapse, bool isForExpiryTime);

private:
    struct OfflineMiner {
        MinerSavePtr minerSave;
        float waitTime = 0; ///< seconds per hit
        int hitPower = 0, hitCounter = 0;

        int TotalTime() const { return int(waitTime * float(hitCounter)); }
        int TotalMined() const { return hitPower * hitCounter; }
        bool ExceedsContractRemaining() const { return TotalTime() >= minerSave->ContractRemainingSeconds(); }
    };

    /// Gives one hit to the miner furthest behind. False when his contract is used up.
    bool IncrementLowestMinersHits();
    int TotalMined() const;
    int MaxTotalTime() const;
    int GetMinTotalTime() const;
    bool OfflineDurationExceeded(engine::TimeSpan span) const { return span.TotalSeconds() < MaxTotalTime(); }
    bool DepositCollapsed(const DepositSaveEntity& deposit) const { return deposit.RemainingAmount < TotalMined(); }

    BoringGameSaveEntity& saveData;
    engine::List<OfflineMiner> offlineMiners; ///< of the deposit being simulated
};

}
