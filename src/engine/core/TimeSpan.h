/*
 * Keeps a length of time as one signed tick count, so sums, differences and comparisons are exact
 * integer work. Floating point enters only when a span is made from, or read as, fractional units.
 */
#pragma once

namespace engine {

/// A length of time in ticks of 100 ns.
struct TimeSpan {
    static constexpr int64_t TicksPerMillisecond = 10'000, TicksPerSecond = 10'000'000,
                             TicksPerMinute = 60 * TicksPerSecond, TicksPerHour = 60 * TicksPerMinute,
                             TicksPerDay = 24 * TicksPerHour;
    int64_t ticks = 0;

    // The half takes the sign of n because the cast cuts toward zero: -0.25 becomes -2500000.5 and
    // then -2500000, while +0.5 would end at -2499999.
    static constexpr TimeSpan FromSeconds(double n) { return {int64_t(n * TicksPerSecond + (n < 0 ? -0.5 : 0.5))}; }
    static constexpr TimeSpan FromMinutes(double n) { return FromSeconds(n * 60); }
    static constexpr TimeSpan FromHours(double n) { return FromSeconds(n * 3600); }
    static constexpr TimeSpan FromDays(double n) { return FromSeconds(n * 86400); }

    constexpr double TotalSeconds() const { return double(ticks) / TicksPerSecond; }
    constexpr double TotalMinutes() const { return double(ticks) / TicksPerMinute; }
    constexpr double TotalHours() const { return double(ticks) / TicksPerHour; }
    constexpr double TotalDays() const { return double(ticks) / TicksPerDay; }
    constexpr int Days() const { return int(ticks / TicksPerDay); }
    // From here down, whole larger units are left out: 90 minutes gives Hours() 1 and Minutes()
    // 30, but TotalMinutes() 90. Negative spans have negative parts.
    constexpr int Hours() const { return int(ticks / TicksPerHour % 24); }
    constexpr int Minutes() const { return int(ticks / TicksPerMinute % 60); }
    constexpr int Seconds() const { return int(ticks / TicksPerSecond % 60); }
    constexpr int Milliseconds() const { return int(ticks / TicksPerMillisecond % 1000); }

    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.ticks + b.ticks}; }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.ticks - b.ticks}; }
    friend constexpr TimeSpan operator-(TimeSpan a) { return {-a.ticks}; }
    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;
};

}
