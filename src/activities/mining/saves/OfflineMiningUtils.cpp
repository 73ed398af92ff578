/*
 * Works out what the miners dug while the mine was closed, and predicts when a deposit will run
 * dry. Both uses share one simulation, DepositHasMiners, which fills offlineMiners with the crew
 * of one deposit and hands out hits one at a time until the ore, the time or a contract runs out.
 * The totals and the booking afterwards read that same list, so they hold only until the next
 * deposit is simulated.
 */
#include "activities/mining/saves/OfflineMiningUtils.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"

namespace App {

using engine::DateTime;
using engine::TimeSpan;

void OfflineMiningUtils::OfflineDepositWork() {
    // A clock that was set back must not lengthen contracts.
    const TimeSpan away = std::max(DateTime::UtcNow() - saveData.lastActiveTime, TimeSpan());
    for (const DepositSavePtr& deposit : saveData.DepositSaves) {
        TimeSpan untilCollapse;
        if (!DepositHasMiners(deposit, untilCollapse, false)) continue;
        // The run can end on a hit that overshoots the deposit, so the sum is capped: with 10
        // units left and hits of 4, three hits make 12 and 10 are booked.
        const int mined = std::min(deposit->RemainingAmount, TotalMined());
        if (StorageData* storage = saveData.FindStorage(deposit->MineralTypeID)) storage->Mined(mined);
        deposit->MineDeposit(mined, false);
        // Contracts are charged after the simulation, which reads what is left of them to limit
        // the hits.
        for (const OfflineMiner& miner : offlineMiners) {
            miner.minerSave->ConsumeContract(away);
            if (!miner.minerSave->HasContractRemaining()) miner.minerSave->ClearDeposit();
        }
        if (deposit->RemainingAmount <= 0) {
            deposit->CollapseDeposit();
            deposit->AdvanceCooldownTime(away - untilCollapse);
        }
        deposit->Save();
        saveData.SaveStorage();
    }
    saveData.SaveLastActiveTime();
}

DateTime OfflineMiningUtils::DepositExpiryTime(const DepositSavePtr& deposit, DateTime lastActiveTime,
                                               bool isBoringGameScene) {
    TimeSpan untilCollapse;
    if (!DepositHasMiners(deposit, untilCollapse, true) || untilCollapse.ticks <= 0) return Never();
    return (isBoringGameScene ? DateTime::UtcNow() : lastActiveTime) + untilCollapse;
}

bool OfflineMiningUtils::DepositHasMiners(const DepositSavePtr& deposit, TimeSpan& untilCollapse,
                                          bool isForExpiryTime) {
    untilCollapse = {};
    offlineMiners.Clear();
    for (const MinerSavePtr& miner : saveData.MinerSaves)
        if (deposit && miner->DepositId == deposit->DepositId)
            offlineMiners.Add({miner, BoringUtils::MinerWait(miner->Speed()), miner->Power()});
    if (offlineMiners.IsEmpty()) return false;

    const TimeSpan span = isForExpiryTime ? TimeSpan{INT64_MAX} : DateTime::UtcNow() - saveData.lastActiveTime;
    while (deposit->RemainingAmount > 0 && span.ticks > 0) {
        if (!IncrementLowestMinersHits()) {
            // A contract ends before the ore does; untilCollapse stays zero, which
            // DepositExpiryTime turns into Never().
            if (isForExpiryTime) return true;
            break;
        }
        if (DepositCollapsed(*deposit) || OfflineDurationExceeded(span)) break;
    }
    untilCollapse = TimeSpan::FromSeconds(MaxTotalTime());
    return true;
}

bool OfflineMiningUtils::IncrementLowestMinersHits() {
    const int lowest = GetMinTotalTime();
    // With totals of 4 s and 3 s the second miner hits next, so the crew digs side by side rather
    // than one after another.
    OfflineMiner* next = offlineMiners.Find(
        [&](const OfflineMiner& miner) { return !miner.ExceedsContractRemaining() && miner.TotalTime() <= lowest; });
    if (next) ++next->hitCounter;
    return next;
}

int OfflineMiningUtils::TotalMined() const {
    int total = 0;
    for (const OfflineMiner& miner : offlineMiners) total += miner.TotalMined();
    return total;
}

int OfflineMiningUtils::MaxTotalTime() const {
    int time = 0;
    for (const OfflineMiner& miner : offlineMiners) time = std::max(time, miner.TotalTime());
    return time;
}

int OfflineMiningUtils::GetMinTotalTime() const {
    int time = INT_MAX;
    for (const OfflineMiner& miner : offlineMiners) time = std::min(time, miner.TotalTime());
    return time;
}

}
