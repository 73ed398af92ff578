#pragma once
#include "engine/core/DateTime.h"
#include "foundation/save/NotifyPropertyChangedBase.h"
#include "foundation/settings/DurationSettings.h"

namespace App {

enum class DateTimeType : int32_t { Local = 1, Utc = 2 };

inline namespace DateTimeTypeExt {

engine::DateTime GetDateTimeNow(DateTimeType type);

}

/// When something that comes back was used last, and when it comes back. Times are ticks since year 1; 0 is not set.
class ReuseActionSaveData final : public NotifyPropertyChangedBase {
    ENGINE_TYPE(ReuseActionSaveData)
public:
    /// Tells of a change at most once.
    void Initialize(int64_t startTimeStamp, int64_t targetTimeStamp);
    int64_t StartTimeStamp() const { return m_StartTimeStamp; }
    void SetStartTimeStamp(int64_t value) { Set(m_StartTimeStamp, value); }
    int64_t TargetTimeStamp() const { return m_TargetTimeStamp; }
    void SetTargetTimeStamp(int64_t value) { Set(m_TargetTimeStamp, value); }
    void ReduceTargetTime(int64_t ticks);
    /// As the stamps were at the first question or at `Initialize`.
    engine::DateTime Start() const;
    engine::DateTime Target() const;
    /// Both ends included.
    bool IsBetweenInterval(int64_t ticks) const { return m_StartTimeStamp <= ticks && ticks <= m_TargetTimeStamp; }

private:
    void Set(int64_t& stamp, int64_t value);
    void InitializeDateTimes() const;

    int64_t m_StartTimeStamp = 0, m_TargetTimeStamp = 0;
    mutable bool m_IsInitializedDateTime = false;
    mutable engine::DateTime m_Start, m_Target;
};

struct ReuseActionResult {
    bool IsTargetReceived = false;     ///< it can be used again
    int TargetReceivedCount = 0;       ///< whole periods that have come
    int64_t TargetReceivedInTicks = 0; ///< until then, or until the next period; after a reduction, that reduction
    void Initialize(bool isTargetReceived, int count, int64_t ticks) { *this = {isTargetReceived, count, ticks}; }
};

/// Tells when something that comes back by the clock is there again.
class ReuseActionController final {
public:
    explicit ReuseActionController(DateTimeType dateTimeType) : m_DateTimeType(dateTimeType) {}

    engine::Event<const ReuseActionResult&> ReuseCompleted;

    /// With `isSetAsNotUse` the record starts without times.
    void Initialize(const engine::Ref<ReuseActionSaveData>& data, const DurationSettings& reuseSetting,
                    bool isSetAsNotUse = false);
    void Initialize(const engine::Ref<ReuseActionSaveData>& data, const ReuseActionSetting& setting);
    /// Gives a record the times it lacks.
    void InitializeData(const engine::Ref<ReuseActionSaveData>& data, const DurationSettings& reuseSetting,
                        bool isSetAsNotUse) const;

    /// Changes no record. `isFirst` counts the time as come.
    const ReuseActionResult& Check(bool isFirst = false);
    /// Brings the time forward.
    void Reduce(const DurationSettings* reduction);
    /// A new period from now on; after a check it keeps to the old rhythm.
    void RestartData(const engine::Ref<ReuseActionSaveData>& data, const ReuseActionResult& result) {
        Restart(data, result.TargetReceivedInTicks);
    }
    void RestartData(const engine::Ref<ReuseActionSaveData>& data, const DurationSettings& duration) {
        Restart(data, duration.Ticks());
    }

    engine::DateTime GetDateTimeNow() const { return DateTimeTypeExt::GetDateTimeNow(m_DateTimeType); }
    int64_t GetDateTimeNowTicks() const { return GetDateTimeNow().ticks; }
    int64_t GetRemainingTicks(int64_t ticks) const { return ticks - GetDateTimeNowTicks(); }
    static std::string GetRewardValueTextFormat(const DurationSettings& duration, TickFormatType format,
                                                bool isMinusSign);
    static std::string GetDurationToTargetTextFormat(int64_t ticks, TickFormatType format) {
        return TickProvider::GetFormatText(ticks, format);
    }

private:
    void Restart(const engine::Ref<ReuseActionSaveData>& data, int64_t ticks);

    engine::Ref<ReuseActionSaveData> m_Data;
    DurationSettings m_ReuseSetting;
    ReuseActionResult m_Result;
    DateTimeType m_DateTimeType;
    bool m_IsInitialized = false;
};

}
