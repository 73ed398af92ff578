#pragma once
#include "engine/core/TimeSpan.h"

namespace engine {

enum class Culture : uint8_t;

/// A date and time: ticks of 100 ns since the start of year 1, UTC or local. Results are clamped to the years 1 to
/// 9999. Compared by ticks only.
struct DateTime {
    enum class Clock : uint8_t { Unknown, Universal, Local };

    int64_t ticks = 0;
    Clock clock = Clock::Unknown; ///< unknown counts as local

    static DateTime Now(); ///< local
    static DateTime UtcNow();
    static DateTime Today() { return Now().Date(); }
    /// Freezes the wall clock at a UTC time; nullopt releases it. For tests.
    static void Freeze(std::optional<DateTime> utc);

    /// Throws when there is no such day or time.
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0,
                       Clock clock = Clock::Unknown);
    static int DaysInMonth(int year, int month);

    int Year() const;
    int Month() const;                                                             ///< 1..12
    int Day() const;                                                               ///< 1..31
    int DayOfWeek() const { return int((ticks / TimeSpan::TicksPerDay + 1) % 7); } ///< 0 is Sunday
    int DayOfYear() const;                                                         ///< 1..366
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    int Millisecond() const { return TimeOfDay().Milliseconds(); }
    DateTime Date() const { return {ticks - ticks % TimeSpan::TicksPerDay, clock}; }
    TimeSpan TimeOfDay() const { return {ticks % TimeSpan::TicksPerDay}; }

    DateTime ToUniversal() const;
    DateTime ToLocal() const;

    DateTime AddSeconds(double n) const { return *this + TimeSpan::FromSeconds(n); }
    DateTime AddMinutes(double n) const { return *this + TimeSpan::FromMinutes(n); }
    DateTime AddHours(double n) const { return *this + TimeSpan::FromHours(n); }
    DateTime AddDays(double n) const { return *this + TimeSpan::FromDays(n); }
    /// The same day of another month, or its last one.
    DateTime AddMonths(int n) const;
    DateTime AddYears(int n) const { return AddMonths(n * 12); }

    /// By a pattern such as "dd.MM.yyyy HH:mm:ss" or "yyyyMMddHHmmss"; also "G" (month/day/year time), "s" (sortable)
    /// and "o", which keeps every tick and the clock.
    std::string ToText(std::string_view pattern = "G") const;
    std::string ToText(std::string_view pattern, Culture culture) const;
    /// Reads month/day/year and year-month-day, each with or without a time, fractions and a zone. Null when it is
    /// neither.
    static std::optional<DateTime> Read(std::string_view text);
    /// Reads exactly what `ToText` writes with this pattern.
    static std::optional<DateTime> Read(std::string_view text, std::string_view pattern);

    friend DateTime operator+(DateTime a, TimeSpan b);
    friend DateTime operator-(DateTime a, TimeSpan b) { return a + -b; }
    friend TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks - b.ticks}; }
    friend auto operator<=>(DateTime a, DateTime b) { return a.ticks <=> b.ticks; }
    friend bool operator==(DateTime a, DateTime b) { return a.ticks == b.ticks; }
};

}
