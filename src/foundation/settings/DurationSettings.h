#pragma once
#include "engine/core/Type.h"
#include "foundation/settings/Setting.h"

namespace App {

/// The unit of an amount of time; any other value means ticks.
enum class DurationType : int32_t { Seconds = 1, Minutes = 2, Hours = 3, Days = 4 };
/// How a time is shown to the player.
enum class TickFormatType : int32_t {
    Seconds = 1,
    Minutes = 2,
    Hours = 3,
    Days = 4,
    HoursMinutesSeconds = 5,
    HoursMinutes = 6,
    DayHoursMinutesSeconds = 7,
    DayHoursMinutes = 8
};

/// Periods may begin at a time of day in place of "now".
struct StartCountDownSettings {
    ENGINE_RECORD(StartCountDownSettings)
    APP_SETTING(bool, m_IsActive, IsActive)
    APP_SETTING(int, m_Hour, Hour)     ///< 0..23
    APP_SETTING(int, m_Minute, Minute) ///< 0..59
    APP_SETTING(int, m_Second, Second) ///< 0..59
};

/// A length of wall-clock time.
struct DurationSettings {
    ENGINE_RECORD(DurationSettings)
    APP_SETTING(App::StartCountDownSettings, m_StartCountDownSettings, StartCountDownSettings)
    APP_SETTING(int64_t, m_Duration, Duration, 24)
    APP_SETTING(App::DurationType, m_DurationType, DurationType, App::DurationType::Hours)
    APP_SETTING(App::TickFormatType, m_DurationTextFormat, DurationTextFormat, App::TickFormatType::HoursMinutes)

    void Initialize(int64_t duration, App::DurationType type, App::TickFormatType textFormat,
                    const App::StartCountDownSettings& startCountDown) {
        *this = {startCountDown, duration, type, textFormat};
    }
    void SetDuration(int64_t duration) { m_Duration = duration; }
    int64_t Ticks() const; ///< of 100 ns
    std::string GetFormattedText() const;
};

/// When something can be used again, and how much earlier a reward makes that.
struct ReuseActionSetting {
    ENGINE_RECORD(ReuseActionSetting)
    APP_SETTING(DurationSettings, m_ReuseSetting, ReuseSetting)
    APP_SETTING(DurationSettings, m_RewardSetting, RewardSetting)
    void Initialize(const DurationSettings& duration) { m_ReuseSetting = duration; }
};

struct TickProvider {
    static int64_t GetTicks(const DurationSettings& duration);
    static std::string GetFormatText(int64_t ticks, TickFormatType format);
    /// "2 days 5 minutes": only what is there.
    static std::string GetFormatText(int64_t ticks);
    static void AppendLocalizedText(int textID, int value, std::string& text);
};

}
