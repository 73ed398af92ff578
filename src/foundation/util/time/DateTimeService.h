#pragma once
#include "engine/core/DateTime.h"

namespace App {

struct DateTimeService {
    static engine::DateTime Now() { return engine::DateTime::Now(); } ///< the device's local clock
    static engine::DateTime UtcNow() { return engine::DateTime::UtcNow(); }
};

/// How much of a wait is left, for anything on a wall-clock timer. A start in the future was stamped before the clock
/// was set back; a wait that lies more than its whole length ahead is over, as it could otherwise last for years.
inline engine::TimeSpan TimeLeft(engine::DateTime start, engine::TimeSpan length, engine::DateTime now) {
    return start - now > length ? engine::TimeSpan() : std::max(start + length - now, engine::TimeSpan());
}

inline namespace DateTimeExt {

inline engine::DateTime StartOfMonth(engine::DateTime date) {
    return engine::DateTime::Of(date.Year(), date.Month(), 1);
}
/// Its last second.
inline engine::DateTime EndOfMonth(engine::DateTime date) { return StartOfMonth(date).AddMonths(1).AddSeconds(-1); }
/// Its last millisecond.
inline engine::DateTime GetEndOfDay(engine::DateTime dateTime) {
    return engine::DateTime::Of(dateTime.Year(), dateTime.Month(), dateTime.Day(), 23, 59, 59, 999);
}

}

struct DateTimeUtils {
    /// Both ends included.
    static bool IsBetweenInterval(engine::DateTime from, engine::DateTime to, engine::DateTime now) {
        return from <= now && now <= to;
    }
};

}
