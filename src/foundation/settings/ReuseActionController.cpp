/*
 * Keeps a waiting time as two tick stamps, start and target, in a shared save record and reports
 * when the target has come. Initialize fills in the stamps that the record lacks, Check compares
 * the target with the clock and raises ReuseCompleted, and RestartData writes the next period.
 * Check leaves the stamps alone, so it reports completion again on each call until the record gets
 * a later target.
 */
#include "foundation/settings/ReuseActionController.h"
#include "foundation/util/time/DateTimeService.h"

ENGINE_DESCRIBE_ENUM(App::DateTimeType) { type.values = {{"Local", 1}, {"Utc", 2}}; }
ENGINE_DESCRIBE(App::ReuseActionSaveData) {
    ENGINE_FIELD(m_StartTimeStamp);
    ENGINE_FIELD(m_TargetTimeStamp);
}

namespace App {

using engine::DateTime, engine::Ref;

DateTime DateTimeTypeExt::GetDateTimeNow(DateTimeType type) {
    return type == DateTimeType::Local ? DateTimeService::Now() : DateTimeService::UtcNow();
}

void ReuseActionSaveData::Initialize(int64_t startTimeStamp, int64_t targetTimeStamp) {
    // Compared before the stamps are overwritten, so that writing the same pair again raises no
    // notification.
    const bool isNew = startTimeStamp != m_StartTimeStamp || targetTimeStamp != m_TargetTimeStamp;
    m_StartTimeStamp = startTimeStamp;
    m_TargetTimeStamp = targetTimeStamp;
    // The cached dates are rebuilt before the notification, so a listener that reads Start or
    // Target gets the new values.
    m_IsInitializedDateTime = false;
    InitializeDateTimes();
    if (isNew) OnNotifyPropertyChanged();
}

void ReuseActionSaveData::ReduceTargetTime(int64_t ticks) {
    m_TargetTimeStamp -= ticks;
    OnNotifyPropertyChanged();
}

DateTime ReuseActionSaveData::Start() const {
    InitializeDateTimes();
    return m_Start;
}

DateTime ReuseActionSaveData::Target() const {
    InitializeDateTimes();
    return m_Target;
}

void ReuseActionSaveData::Set(int64_t& stamp, int64_t value) {
    if (stamp == value) return;
    stamp = value;
    OnNotifyPropertyChanged();
}

void ReuseActionSaveData::InitializeDateTimes() const {
    if (m_IsInitializedDateTime) return;
    m_Start = {m_StartTimeStamp};
    m_Target = {m_TargetTimeStamp};
    m_IsInitializedDateTime = true;
}

void ReuseActionController::Initialize(const Ref<ReuseActionSaveData>& data, const DurationSettings& reuseSetting,
                                       bool isSetAsNotUse) {
    m_Data = data;
    m_ReuseSetting = reuseSetting;
    m_Result = {};
    InitializeData(data, reuseSetting, isSetAsNotUse);
    m_IsInitialized = true;
}

void ReuseActionController::Initialize(const Ref<ReuseActionSaveData>& data, const ReuseActionSetting& setting) {
    Initialize(data, setting.m_ReuseSetting, false);
}

void ReuseActionController::InitializeData(const Ref<ReuseActionSaveData>& data, const DurationSettings& reuseSetting,
                                           bool isSetAsNotUse) const {
    // With both stamps at 0 the target lies far in the past, so the next Check reports the thing
    // as ready.
    if (isSetAsNotUse) return data->Initialize(0, 0);
    DateTime anchor = GetDateTimeNow();
    // The wait can be tied to a time of day. With 06:00:00 set and a clock at 14:30, the anchor is
    // 06:00 today, and a 24-hour wait ends at 06:00 tomorrow.
    if (const auto& start = reuseSetting.m_StartCountDownSettings; start.m_IsActive)
        anchor = anchor.Date().AddHours(start.m_Hour).AddMinutes(start.m_Minute).AddSeconds(start.m_Second);
    // Only stamps that are 0 are filled in, so a wait that was saved earlier goes on instead of
    // starting over.
    data->Initialize(data->StartTimeStamp() ? data->StartTimeStamp() : anchor.ticks,
                     data->TargetTimeStamp() ? data->TargetTimeStamp() : anchor.ticks + reuseSetting.Ticks());
    // A clock that was set back since must not make the wait longer.
    const int64_t latest = std::max(anchor.ticks, GetDateTimeNowTicks());
    // Both stamps move by the same amount, which keeps the length of the wait: start 1000 and
    // target 1600 with latest 400 become 400 and 1000. The anchor counts in latest because a start
    // hour later today is a valid start in the future.
    if (const int64_t ahead = data->StartTimeStamp() - latest; ahead > 0)
        data->Initialize(latest, data->TargetTimeStamp() - ahead);
}

const ReuseActionResult& ReuseActionController::Check(bool isFirst) {
    if (!m_IsInitialized) throw engine::Error("Object is not initialized");
    // For isFirst the clock is taken as 100 ticks past the target, which leads to the completed
    // branch whatever the real time is.
    const int64_t target = m_Data->TargetTimeStamp(), now = isFirst ? target + 100 : GetDateTimeNowTicks();
    if (now < target) {
        m_Result.Initialize(false, 0, target - now);
        return m_Result;
    }
    if (now == target) {
        m_Result.Initialize(true, 1, 0);
    } else {
        const int64_t period = m_ReuseSetting.Ticks();
        // With target 1000, period 100 and now 1250, count is 3 and the next period ends at 1300,
        // so 50 ticks remain. A period of 0 or less counts as 1 and avoids a division by zero.
        const int64_t count = period > 0 ? (now - target) / period + 1 : 1;
        // Only the reported count is clamped to int; the remaining time is worked out with the
        // full 64-bit count.
        m_Result.Initialize(true, int(std::min<int64_t>(count, std::numeric_limits<int>::max())),
                            target + period * count - now);
    }
    ReuseCompleted.Raise(m_Result);
    return m_Result;
}

// Needs a record from Initialize or RestartData. Completion is raised here only if the target then
// lies before now; otherwise a later Check tells of it.
void ReuseActionController::Reduce(const DurationSettings* reduction) {
    if (!reduction) return;
    m_Data->ReduceTargetTime(reduction->Ticks());
    if (m_Data->TargetTimeStamp() >= GetDateTimeNowTicks()) return;
    m_Result.Initialize(true, 1, reduction->Ticks());
    ReuseCompleted.Raise(m_Result);
}

std::string ReuseActionController::GetRewardValueTextFormat(const DurationSettings& duration, TickFormatType format,
                                                            bool isMinusSign) {
    return (isMinusSign ? "-" : "") + TickProvider::GetFormatText(duration.Ticks(), format);
}

// The controller follows this record from now on, but keeps the period given to Initialize. Check
// still throws if Initialize was never called.
void ReuseActionController::Restart(const Ref<ReuseActionSaveData>& data, int64_t ticks) {
    m_Data = data;
    const int64_t now = GetDateTimeNowTicks();
    data->Initialize(now, now + ticks);
}

}
