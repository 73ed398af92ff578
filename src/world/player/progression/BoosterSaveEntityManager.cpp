/*
 * Keeps the player's booster records in the save and measures their time in UTC ticks. A record is
 * added without a timer; activation gives it one, filled from the duration in its settings. The
 * expiry sweep later removes activated records whose interval no longer contains the current time.
 * Activation and checking share one controller, so each hands it the record's own timer first.
 */
#include "world/player/progression/BoosterSaveEntityManager.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "foundation/util/time/DateTimeService.h"

namespace App {

BoostersSaveEntity& BoosterSaveEntityManager::Entity() const {
    return m_PlayerSave->BoostersSaveEntityManager.Entity();
}

BoosterSaveEntityManager::Record BoosterSaveEntityManager::AddAndSave(const engine::Ref<BoosterSettingItem>& setting,
                                                                      bool activate) {
    const auto record = std::make_shared<BoosterSaveData>(setting->BoosterID(), nullptr, false);
    // Activated before it is added and without a save of its own, so that the one Save below
    // writes the record together with its timer.
    if (activate) Activate(*record, false);
    Entity().BoostersSaveData().Add(record);
    Entity().Save();
    return record;
}

void BoosterSaveEntityManager::Activate(BoosterSaveData& record, bool save) {
    const auto timer =
        record.ReuseActionSaveData() ? record.ReuseActionSaveData() : std::make_shared<ReuseActionSaveData>();
    m_ReuseActionController.InitializeData(timer.get(), record.BoosterSettingItem()->DurationSettings(), false);
    record.SetProperties(timer, true);
    if (save) Entity().Save();
}

int BoosterSaveEntityManager::GetCount(std::string_view id) const {
    return BoostersSaveEntity::GetCount(Entity().BoostersSaveData().Boosters(), id);
}

bool BoosterSaveEntityManager::IsExpired(BoosterSaveData& record) {
    const auto& timer = record.ReuseActionSaveData();
    // A booster that was only collected has no timer and would count as expired here, which is why
    // CheckExpiredBoosters asks IsActivated first.
    if (!timer) return true;
    const int64_t now = DateTimeService::UtcNow().ticks, start = timer->StartTimeStamp();
    // The clock was set back: a paid booster stays, but not longer than its duration.
    if (now < start) timer->Initialize(now, now + (timer->TargetTimeStamp() - start));
    return !timer->IsBetweenInterval(now);
}

engine::List<BoosterSaveEntityManager::Record> BoosterSaveEntityManager::CheckExpiredBoosters() {
    engine::List<Record> expired;
    const auto records = Entity().BoostersSaveData().Boosters();
    for (int i = records.Count(); i-- > 0;)
        if (records[i]->IsActivated() && IsExpired(*records[i])) expired.Add(records[i]);
    // The shared pointers in `expired` keep the removed records alive for the caller.
    for (const Record& record : expired) Entity().BoostersSaveData().Remove(record);
    // Needed even if nothing expired, since IsExpired may have moved a timer.
    Entity().Save();
    return expired;
}

ReuseActionResult BoosterSaveEntityManager::CheckBooster(const BoosterSaveData& record) {
    m_ReuseActionController.Initialize(record.ReuseActionSaveData().get(),
                                       record.BoosterSettingItem()->DurationSettings());
    return m_ReuseActionController.Check();
}

}
