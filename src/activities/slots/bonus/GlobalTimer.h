#pragma once
#include "activities/slots/SlotKit.h"
#include "engine/core/DateTime.h"

namespace App::Slots {

constexpr const char* DailySpinTimerName = "dailySpinTimer";

/// A length of time as a clock shows it.
struct ClockTime {
    int days = 0, hours = 0, minutes = 0;
    float seconds = 0; ///< whole ones

    /// Zero for a negative span.
    static ClockTime Of(engine::TimeSpan span);
    std::string ToText() const { return FormatClock(hours, minutes, int(seconds)); }
};

/// A named wall-clock countdown that goes on while the game is closed. It is stored until it has passed.
class GlobalTimer {
public:
    /// Starts anew. Hours are cut to 24, minutes and seconds to 60.
    GlobalTimer(std::string timerName, float days, float hours, float minutes, float seconds);
    /// Continues a stored one.
    explicit GlobalTimer(std::string timerName);
    static std::shared_ptr<GlobalTimer> Start(std::string timerName, engine::TimeSpan duration);

    /// Every frame; the tick events come once a second. A listener that replaces the timer must keep this one alive.
    void Update();
    bool IsTimePassed() const { return m_IsTimePassed; }
    ClockTime PassedTime() const { return ClockTime::Of((m_IsTimePassed ? endDT : lastDT) - startDT); }
    ClockTime RestTime() const { return m_IsTimePassed ? ClockTime{} : ClockTime::Of(endDT - lastDT); }

    Event<double> TickPassedSecondsEvent, TickRestSecondsEvent;
    Event<ClockTime> TickPassedDaysHourMinSecEvent, TickRestDaysHourMinSecEvent;
    Event<double, double> TimePassedEvent; ///< seconds: as set, and as they really passed

    static double GetTimeSpanSeconds(engine::DateTime from, engine::DateTime to) { return (to - from).TotalSeconds(); }
    static double GetTimeSpanSeconds(const std::string& from, const std::string& to) {
        return GetTimeSpanSeconds(Parse(from), Parse(to));
    }
    static bool Exist(const std::string& name);
    /// The smallest date for a timer that does not exist.
    static engine::DateTime GetStartTick(const std::string& name) { return Read(name, startTickSavePrefix); }
    static engine::DateTime GetEndTick(const std::string& name) { return Read(name, endTickSavePrefix); }
    static engine::DateTime GetLastTick(const std::string& name) { return Read(name, lastTickSavePrefix); }
    static void RemoveTimerPrefs(const std::string& name);

private:
    static constexpr const char *startTickSavePrefix = "_startTick", *endTickSavePrefix = "_endTick",
                                *lastTickSavePrefix = "_lastTick";
    static engine::DateTime Read(const std::string& name, const char* suffix);
    /// Now, for a text that is no date.
    static engine::DateTime Parse(const std::string& text);
    void Store(const char* suffix, engine::DateTime time) const;

    std::string name;
    engine::DateTime startDT, lastDT, endDT; ///< local
    bool m_IsTimePassed = false;
};

}
