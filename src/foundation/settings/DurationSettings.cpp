/*
 * Converts authored durations to ticks and ticks to localized text. `DurationSettings` hands its
 * amount and unit to `TickProvider::GetTicks`, and its text method passes the result on with the
 * authored format. The overload without a format builds its text from the parts that are not zero.
 * The words and patterns come from `LocalizationManager` by number.
 */
#include "foundation/settings/DurationSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "foundation/app/localization/LocalizationManager.h"

// The numbers repeat those of the enum in the header and have to change together with them.
ENGINE_DESCRIBE_ENUM(App::DurationType) { type.values = {{"Seconds", 1}, {"Minutes", 2}, {"Hours", 3}, {"Days", 4}}; }
ENGINE_DESCRIBE_ENUM(App::TickFormatType) {
    type.values = {{"Seconds", 1},
                   {"Minutes", 2},
                   {"Hours", 3},
                   {"Days", 4},
                   {"HoursMinutesSeconds", 5},
                   {"HoursMinutes", 6},
                   {"DayHoursMinutesSeconds", 7},
                   {"DayHoursMinutes", 8}};
}
ENGINE_DESCRIBE(App::StartCountDownSettings) {
    ENGINE_FIELD(m_IsActive);
    ENGINE_FIELD(m_Hour);
    ENGINE_FIELD(m_Minute);
    ENGINE_FIELD(m_Second);
}
ENGINE_DESCRIBE(App::DurationSettings) {
    ENGINE_FIELD(m_StartCountDownSettings);
    ENGINE_FIELD(m_Duration);
    ENGINE_FIELD(m_DurationType);
    ENGINE_FIELD(m_DurationTextFormat);
}
ENGINE_DESCRIBE(App::ReuseActionSetting) {
    ENGINE_FIELD(m_ReuseSetting);
    ENGINE_FIELD(m_RewardSetting);
}

namespace App {

using engine::Format, engine::TimeSpan;

// Computed anew on each call, so `SetDuration` needs no update step. The default of 24 hours gives
// 864,000,000,000 ticks.
int64_t DurationSettings::Ticks() const { return TickProvider::GetTicks(*this); }
std::string DurationSettings::GetFormattedText() const {
    return TickProvider::GetFormatText(Ticks(), m_DurationTextFormat);
}

int64_t TickProvider::GetTicks(const DurationSettings& duration) {
    switch (duration.m_DurationType) {
    case DurationType::Seconds: return duration.m_Duration * TimeSpan::TicksPerSecond;
    case DurationType::Minutes: return duration.m_Duration * TimeSpan::TicksPerMinute;
    case DurationType::Hours: return duration.m_Duration * TimeSpan::TicksPerHour;
    case DurationType::Days: return duration.m_Duration * TimeSpan::TicksPerDay;
    }
    // Reached for a unit outside the four above: the amount already counts ticks.
    return duration.m_Duration;
}

std::string TickProvider::GetFormatText(int64_t ticks, TickFormatType format) {
    const TimeSpan span{ticks};
    const auto text = [](int id) -> const std::string& { return LocalizationManager::GetLocalizedText(id); };
    switch (format) {
    // The four single-unit formats show the whole span in that unit, fractions included: 90
    // minutes are 1.5 hours.
    case TickFormatType::Seconds: return Format("{0} {1}", span.TotalSeconds(), text(10000));
    case TickFormatType::Minutes: return Format("{0} {1}", span.TotalMinutes(), text(10001));
    case TickFormatType::Hours: return Format("{0} {1}", span.TotalHours(), text(10002));
    // Exactly one day or less takes text 10004, anything above it 10005.
    case TickFormatType::Days: return Format("{0} {1}", span.TotalDays(), text(span.TotalDays() > 1 ? 10005 : 10004));
    case TickFormatType::HoursMinutesSeconds: return Format(text(10006), span.Hours(), span.Minutes(), span.Seconds());
    case TickFormatType::HoursMinutes:
        // `Hours()` starts again at 0 after each full day, so longer spans use the total, cut to
        // whole hours. 49.5 hours give 49 and 30, where `Hours()` would give 1.
        return Format(text(10007), span.TotalHours() > 23 ? int64_t(span.TotalHours()) : span.Hours(), span.Minutes());
    case TickFormatType::DayHoursMinutesSeconds:
        return Format(text(10008), span.Days(), span.Hours(), span.Minutes(), span.Seconds());
    case TickFormatType::DayHoursMinutes: return Format(text(10009), span.Days(), span.Hours(), span.Minutes());
    }
    // A format outside the enum prints the span itself, without a localized text.
    return Format("{0}", span);
}

std::string TickProvider::GetFormatText(int64_t ticks) {
    const TimeSpan span{ticks};
    std::string text;
    // The calls run from the largest unit to the smallest, which sets the order in the text. Less
    // than one second leaves it empty.
    AppendLocalizedText(10014, span.Days(), text);
    AppendLocalizedText(10013, span.Hours(), text);
    AppendLocalizedText(10012, span.Minutes(), text);
    AppendLocalizedText(10011, span.Seconds(), text);
    return text;
}

void TickProvider::AppendLocalizedText(int textID, int value, std::string& text) {
    // Skips parts that are zero or negative, so a negative span gives an empty text.
    if (value < 1) return;
    // Puts the space only between parts, never in front of the first.
    if (!text.empty()) text += ' ';
    text += Format(LocalizationManager::GetLocalizedText(textID), value);
}

}
