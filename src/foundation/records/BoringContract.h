/*
 * Holds a duration as one count of seconds and derives days, hours and minutes from it on demand.
 * Because nothing but the count is stored, arithmetic and comparison work on it directly and the
 * parts cannot disagree with it.
 */
#pragma once
#include "engine/core/TimeSpan.h"
#include "engine/core/Type.h"

namespace App {

/// A duration of whole seconds: of contracts, cooldowns and challenges.
struct BoringContract {
    ENGINE_RECORD(BoringContract)
    int seconds = 0;

    BoringContract() = default;
    explicit BoringContract(int seconds) : seconds(seconds) {}
    // Parts may exceed their usual range, as they are only summed: 90 minutes make 5400 seconds
    // and read back as 1 hour and 30 minutes.
    BoringContract(int days, int hours, int minutes, int seconds)
        : seconds(days * 86400 + hours * 3600 + minutes * 60 + seconds) {}
    /// Without the fraction.
    explicit BoringContract(engine::TimeSpan time) : seconds(int(float(time.TotalSeconds()))) {}

    int Days() const { return seconds / 86400; }
    // What is left after whole days: 93784 seconds are 26 hours, so 2 here and 1 in Days().
    // Minutes() and the seconds follow the same way with 3 and 4.
    int Hours() const { return seconds / 3600 % 24; }
    int Minutes() const { return seconds / 60 % 60; }
    int TotalSeconds() const { return seconds; }
    /// Days, hours, minutes, seconds.
    std::array<int, 4> remainingTime() const { return {Days(), Hours(), Minutes(), seconds % 60}; }
    std::string remainingTimeText() const;
    /// Only the parts that are not zero, each behind a blank.
    std::string simplifiedTimeText() const;
    // Does not stop at zero: consuming 10 of 4 seconds leaves -6.
    void Consume(int amount) { seconds -= amount; }

    friend BoringContract operator+(BoringContract a, BoringContract b) {
        return BoringContract(a.seconds + b.seconds);
    }
    friend BoringContract operator-(BoringContract a, BoringContract b) {
        return BoringContract(a.seconds - b.seconds);
    }
    // Converts before dividing, so 30 seconds over 60 give 0.5 and not 0.
    friend float operator/(BoringContract a, BoringContract b) { return float(a.seconds) / float(b.seconds); }
    friend auto operator<=>(const BoringContract&, const BoringContract&) = default;
};

}
