/*
 * Converts between ticks of 100 ns, counted from the start of year 1, and calendar fields, local
 * time and text. Calendar arithmetic goes through std::chrono, whose days count from 1970, so
 * 719162 days are added or taken off at each crossing. Writing and reading by pattern share Walk
 * and thus the same letters and quoting. Both readers collect their fields in Parts and leave it
 * to Finish and Make to reject impossible ones. Local time comes from the C library and its time
 * zone.
 */
#include "engine/core/Culture.h"
#include "engine/core/Error.h"
#include <ctime>

namespace engine {
namespace {

using detail::CultureData;

// Days from 1 January of year 1 to 1 January 1970.
constexpr int64_t EpochTicks = 719162 * TimeSpan::TicksPerDay; // 1970
// Years 1 to 9999 have 3652059 days, so this is the last tick of 31 December 9999.
constexpr int64_t LastTicks = 3652059 * TimeSpan::TicksPerDay - 1;

// The time that UtcNow reports while it is frozen; negative while the clock runs, which no valid
// date can be.
std::atomic<int64_t> s_Frozen = -1;

using Days = std::chrono::sys_days;
std::chrono::year_month_day CalendarOf(int64_t ticks) {
    // The division drops the time of day. It rounds towards zero, so ticks must not be negative.
    return Days(std::chrono::days(ticks / TimeSpan::TicksPerDay - 719162));
}

struct Parts {
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    int64_t fraction = 0; ///< ticks
};
// The one check of the fields. Scanner::Number gives -1 for missing digits, and the readers pass
// that on unchecked in places because it fails here. `fraction` is not checked, so callers must
// keep it below one second.
std::optional<DateTime> Make(const Parts& p, DateTime::Clock clock) {
    const std::chrono::year_month_day date{std::chrono::year(p.year), std::chrono::month(unsigned(p.month)),
                                           std::chrono::day(unsigned(p.day))};
    if (!date.ok() || p.year < 1 || p.year > 9999 || p.hour < 0 || p.hour > 23 || p.minute < 0 || p.minute > 59 ||
        p.second < 0 || p.second > 59)
        return {};
    const int64_t day = Days(date).time_since_epoch().count() + 719162;
    return DateTime{day * TimeSpan::TicksPerDay +
                        (p.hour * 3600 + p.minute * 60 + p.second) * TimeSpan::TicksPerSecond + p.fraction,
                    clock};
}

// Keeps shifts by a zone or a span within the years 1 to 9999 instead of failing.
DateTime Within(int64_t ticks, DateTime::Clock clock) { return {std::clamp<int64_t>(ticks, 0, LastTicks), clock}; }

int64_t ZoneTicks(DateTime date) {
    // Positive east of Greenwich: 14:00 local that is 12:00 UTC gives two hours. A date on the
    // universal clock gives 0.
    const DateTime utc = date.ToUniversal();
    return date.ticks - utc.ticks;
}

void AppendPadded(std::string& text, int64_t number, int width) {
    const std::string digits = std::to_string(number);
    // Longer numbers are not cut. A negative one would get its zeros in front of the minus, so
    // callers pass absolute values.
    if (int(digits.size()) < width) text.append(size_t(width) - digits.size(), '0');
    text += digits;
}

/// The part of a second in `count` digits; F drops zeros at the end, and a point before nothing.
void AppendFraction(std::string& text, int64_t ticks, int count, bool isShort) {
    std::string digits;
    AppendPadded(digits, ticks % TimeSpan::TicksPerSecond, 7);
    // Cuts and does not round: 0.25 s is 2500000, which gives "250" for fff, "25" for FFF and "2"
    // for f.
    digits.resize(size_t(std::min(count, 7)));
    while (isShort && !digits.empty() && digits.back() == '0') digits.pop_back();
    // The point came from the pattern as literal text and is already written, so it has to be
    // taken back here.
    if (digits.empty() && text.ends_with('.')) text.pop_back();
    text += digits;
}

/// Walks a pattern: `letters(c, count)` for a run of one of `known`, `other(text)` for literal text; both
/// return false to stop.
template <class L, class O>
bool Walk(std::string_view pattern, std::string_view known, L letters, O other) {
    for (size_t i = 0; i < pattern.size();) {
        const char c = pattern[i];
        size_t end = i + 1;
        bool goesOn;
        // The next character is literal, even a letter or a quote. A backslash at the very end
        // stands for itself.
        if (c == '\\' && end < pattern.size())
            goesOn = other(pattern.substr(end++, 1));
        else if (c == '\'' || c == '"') {
            // Without a closing quote the literal reaches to the end of the pattern; `end` then
            // passes the size, which ends the loop.
            end = std::min(pattern.find(c, end), pattern.size());
            goesOn = other(pattern.substr(i + 1, end - i - 1));
            ++end;
        } else if (known.find(c) != std::string_view::npos) {
            while (end < pattern.size() && pattern[end] == c) ++end;
            // A run arrives in one call, "yyyy" as ('y', 4), because its length selects the
            // format.
            goesOn = letters(c, int(end - i));
        } else
            goesOn = other(pattern.substr(i, 1));
        if (!goesOn) return false;
        i = end;
    }
    return true;
}

constexpr std::string_view DateLetters = "yMdHhmsfFtKz";

std::string_view FullPattern(std::string_view pattern) {
    // These short forms count only as the whole pattern: "s" alone is a full date and time, while
    // within a longer pattern it means seconds.
    if (pattern.empty() || pattern == "G") return "MM/dd/yyyy HH:mm:ss";
    if (pattern == "s") return "yyyy-MM-ddTHH:mm:ss";
    if (pattern == "o" || pattern == "O") return "yyyy-MM-ddTHH:mm:ss.fffffffK";
    return pattern;
}

/// Consumes matching text from the front.
struct Scanner {
    std::string_view left;

    bool Take(std::string_view text) {
        if (!left.starts_with(text)) return false;
        left.remove_prefix(text.size());
        return true;
    }
    void SkipSpaces() {
        while (Take(" ")) {
        }
    }
    /// -1 when there are fewer than `least` digits.
    int Number(int least, int most, int* count = nullptr) {
        // Stops at `most` digits and leaves the rest: with 1 and 2, "123" gives 12 and leaves "3".
        // Digits read stay consumed even on failure.
        int value = 0, digits = 0;
        while (digits < most && !left.empty() && left[0] >= '0' && left[0] <= '9')
            value = value * 10 + left[0] - '0', left.remove_prefix(1), ++digits;
        if (count) *count = digits;
        return digits < least ? -1 : value;
    }
    bool Fraction(int64_t& ticks, int least, int most) {
        int count = 0;
        // Seven digits make a full tick count. For "25" the loop below multiplies by ten five
        // times, giving 2500000.
        const int digits = Number(least, std::min(most, 7), &count);
        ticks = digits;
        while (count++ < 7) ticks *= 10;
        // Finer digits than a tick are read over, so that they do not stay behind as unread text.
        while (most > 7 && Number(1, 1) >= 0) {
        }
        return digits >= 0;
    }
    /// "Z" or "+02:00"; without one the clock stays unknown.
    bool Zone(std::optional<int64_t>& behind) {
        // `behind` is what local time is ahead of UTC, to be subtracted later: "+02:00" gives two
        // hours, "-03:30" minus three and a half. The colon may be missing, the minutes may not.
        if (Take("Z")) return behind = 0, true;
        const int sign = Take("+") ? 1 : Take("-") ? -1 : 0;
        if (!sign) return true;
        const int hours = Number(2, 2);
        Take(":");
        const int minutes = Number(2, 2);
        behind = sign * (hours * TimeSpan::TicksPerHour + minutes * TimeSpan::TicksPerMinute);
        return hours >= 0 && minutes >= 0;
    }
    template <size_t N>
    int OneOf(const std::array<std::string, N>& names) {
        for (size_t i = 0; i < N; ++i)
            if (Take(names[i])) return int(i);
        return -1;
    }
};

std::optional<DateTime> Finish(const Parts& parts, int half, std::optional<int64_t> behind) {
    Parts p = parts;
    if (half >= 0) {
        if (p.hour < 1 || p.hour > 12) return {};
        // 12 counts as 0 within its half: 12 AM becomes 0, 12 PM 12 and 3 PM 15.
        p.hour = p.hour % 12 + half * 12;
    }
    // With a zone, the fields are first read as if they were UTC and then shifted: 14:00+02:00
    // ends as 12:00 UTC.
    auto date = Make(p, behind ? DateTime::Clock::Universal : DateTime::Clock::Unknown);
    if (date && behind) *date = Within(date->ticks - *behind, DateTime::Clock::Universal);
    return date;
}

}

DateTime DateTime::UtcNow() {
    const int64_t frozen = s_Frozen;
    if (frozen >= 0) return {frozen, Clock::Universal};
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
    return {EpochTicks + std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count(),
            Clock::Universal};
}
DateTime DateTime::Now() { return UtcNow().ToLocal(); }
// Only the ticks are kept, so the date must already be in UTC. Without a date the clock runs
// again.
void DateTime::Freeze(std::optional<DateTime> utc) { s_Frozen = utc ? utc->ticks : -1; }

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second, int millisecond, Clock clock) {
    const auto date =
        Make({year, month, day, hour, minute, second, millisecond * TimeSpan::TicksPerMillisecond}, clock);
    // Make does not look at the fraction; 1000 milliseconds would slip into the next second.
    if (!date || millisecond < 0 || millisecond > 999)
        Raise(FormatFixed("no such date: {0}-{1}-{2} {3}:{4}:{5}.{6}", year, month, day, hour, minute, second,
                          millisecond));
    return *date;
}

int DateTime::DaysInMonth(int year, int month) {
    using namespace std::chrono;
    // Checked first because std::chrono gives no defined last day for an invalid month.
    if (month < 1 || month > 12) Raise(FormatFixed("no such month: {0}", month));
    return int(unsigned(
        year_month_day_last(std::chrono::year(year), month_day_last(std::chrono::month(unsigned(month)))).day()));
}

int DateTime::Year() const { return int(CalendarOf(ticks).year()); }
int DateTime::Month() const { return int(unsigned(CalendarOf(ticks).month())); }
int DateTime::Day() const { return int(unsigned(CalendarOf(ticks).day())); }
int DateTime::DayOfYear() const {
    // The slashes are no divisions; they build 1 January of that year.
    const Days first(CalendarOf(ticks).year() / 1 / 1);
    return int(ticks / TimeSpan::TicksPerDay - 719162 - first.time_since_epoch().count()) + 1;
}

DateTime DateTime::ToLocal() const {
    // A date with an unknown clock counts as local already and is only relabelled.
    if (clock != Clock::Universal) return {ticks, Clock::Local};
    const time_t seconds = (ticks - EpochTicks) / TimeSpan::TicksPerSecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    // The offset is the one in force at that moment, summer time included. Adding it to the ticks
    // keeps the fraction that `seconds` lost.
    return Within(ticks + local.tm_gmtoff * TimeSpan::TicksPerSecond, Clock::Local);
}

DateTime DateTime::ToUniversal() const {
    if (clock == Clock::Universal) return *this;
    const auto date = CalendarOf(ticks);
    std::tm local{};
    // std::tm counts years from 1900 and months from 0.
    local.tm_year = int(date.year()) - 1900;
    local.tm_mon = int(unsigned(date.month())) - 1;
    local.tm_mday = int(unsigned(date.day()));
    local.tm_hour = Hour(), local.tm_min = Minute(), local.tm_sec = Second();
    // Lets mktime find out whether summer time applies on that date.
    local.tm_isdst = -1;
    // mktime knows whole seconds only, so the fraction is added again.
    return Within(EpochTicks + mktime(&local) * TimeSpan::TicksPerSecond + ticks % TimeSpan::TicksPerSecond,
                  Clock::Universal);
}

DateTime DateTime::AddMonths(int n) const {
    using namespace std::chrono;
    const year_month_day old = CalendarOf(ticks);
    // Adding to year and month alone carries into other years and leaves the day for later.
    const year_month month = old.year() / old.month() + months(n);
    if (int(month.year()) < 1) return {0, clock};
    if (int(month.year()) > 9999) return {LastTicks, clock};
    // A day that the new month lacks becomes its last: 31 January 2023 plus one month is 28
    // February.
    const auto last = (month / std::chrono::last).day();
    return {(Days(month / std::min(old.day(), last)).time_since_epoch().count() + 719162) * TimeSpan::TicksPerDay +
                TimeOfDay().ticks,
            clock};
}

DateTime operator+(DateTime a, TimeSpan b) {
    int64_t sum;
    // `a` is not negative, so the sign of `b` tells which end was passed.
    if (__builtin_add_overflow(a.ticks, b.ticks, &sum)) sum = b.ticks < 0 ? 0 : LastTicks;
    return Within(sum, a.clock);
}

std::string DateTime::ToText(std::string_view pattern) const { return ToText(pattern, Culture::Fixed); }
std::string DateTime::ToText(std::string_view pattern, Culture culture) const {
    std::string text;
    detail::AppendDate(text, *this, pattern, detail::DataOf(culture));
    return text;
}

void detail::AppendDate(std::string& text, DateTime date, std::string_view pattern, const CultureData& culture) {
    const auto calendar = CalendarOf(date.ticks);
    const int year = int(calendar.year()), month = int(unsigned(calendar.month())), day = int(unsigned(calendar.day()));
    const auto zone = [&](bool hasMinutes) {
        // The sign is written once and the parts without it: -210 minutes give "-03:30". With -30
        // minutes the hours are 0 and could not show the minus.
        const int64_t minutes = ZoneTicks(date) / TimeSpan::TicksPerMinute;
        text += minutes < 0 ? '-' : '+';
        AppendPadded(text, std::abs(minutes) / 60, 2);
        if (hasMinutes) text += ':', AppendPadded(text, std::abs(minutes) % 60, 2);
    };
    Walk(
        FullPattern(pattern), DateLetters,
        [&](char c, int count) {
            switch (c) {
            // One or two letters keep the last two digits of the year: 2005 is "5" for y and "05"
            // for yy. More letters write it whole, padded to their number.
            case 'y': AppendPadded(text, count <= 2 ? year % 100 : year, count); break;
            case 'M':
                if (count > 2)
                    text += (count == 3 ? culture.shortMonths : culture.months)[size_t(month - 1)];
                else
                    AppendPadded(text, month, count);
                break;
            case 'd':
                if (count > 2)
                    text += (count == 3 ? culture.shortDays : culture.days)[size_t(date.DayOfWeek())];
                else
                    AppendPadded(text, day, count);
                break;
            case 'H': AppendPadded(text, date.Hour(), count); break;
            // Runs from 12 over 1 to 11: hour 0 gives 12, 13 gives 1.
            case 'h': AppendPadded(text, (date.Hour() + 11) % 12 + 1, count); break;
            case 'm': AppendPadded(text, date.Minute(), count); break;
            case 's': AppendPadded(text, date.Second(), count); break;
            case 'f':
            case 'F': AppendFraction(text, date.ticks, count, c == 'F'); break;
            case 't': text += culture.halves[date.Hour() >= 12]; break;
            // An unknown clock writes nothing, and Scanner::Zone reads nothing as unknown again.
            case 'K':
                if (date.clock == DateTime::Clock::Universal)
                    text += 'Z';
                else if (date.clock == DateTime::Clock::Local)
                    zone(true);
                break;
            case 'z': zone(count > 2); break;
            }
            return true;
        },
        [&](std::string_view other) {
            text += other;
            return true;
        });
}

void detail::AppendTimeSpan(std::string& text, TimeSpan span, std::string_view pattern) {
    if (pattern.empty() || pattern == "c") { // [-][days.]hours:minutes:seconds[.fraction]
        if (span.ticks < 0) text += '-';
        // Neither this pattern is empty or "c", so the call below goes to Walk and does not return
        // here.
        pattern = span.Days() ? "d\\.hh\\:mm\\:ss" : "hh\\:mm\\:ss";
        AppendTimeSpan(text, span, pattern);
        if (span.ticks % TimeSpan::TicksPerSecond)
            text += '.', AppendFraction(text, std::abs(span.ticks % TimeSpan::TicksPerSecond), 7, false);
        return;
    }
    // Parts are written without a sign; only the standard form above adds a minus.
    Walk(
        pattern, "dhHmsfF",
        [&](char c, int count) {
            switch (c) {
            case 'd': AppendPadded(text, std::abs(span.Days()), count); break;
            case 'h':
            case 'H': AppendPadded(text, std::abs(span.Hours()), count); break;
            case 'm': AppendPadded(text, std::abs(span.Minutes()), count); break;
            case 's': AppendPadded(text, std::abs(span.Seconds()), count); break;
            default: AppendFraction(text, std::abs(span.ticks % TimeSpan::TicksPerSecond), count, c == 'F');
            }
            return true;
        },
        [&](std::string_view other) {
            text += other;
            return true;
        });
}

std::optional<DateTime> DateTime::Read(std::string_view text) {
    Scanner scan{text};
    scan.SkipSpaces();
    Parts p;
    int firstDigits = 0, lastDigits = 0;
    // The number of digits decides the order: more than two mean year, month, day, as in
    // 2024-03-05; otherwise it is month, day, year, as in 3/5/24.
    const int first = scan.Number(1, 4, &firstDigits);
    const std::string_view separator = scan.left.substr(0, 1);
    if (first < 0 || separator.empty() || std::string_view("/-.").find(separator) == std::string_view::npos) return {};
    scan.Take(separator);
    const int second = scan.Number(1, 2);
    // The second separator must equal the first, so 3/5-24 is refused.
    if (!scan.Take(separator)) return {};
    const int third = scan.Number(1, 4, &lastDigits);
    if (third < 0) return {};
    if (firstDigits > 2)
        p.year = first, p.month = second, p.day = third;
    else
        p.month = first, p.day = second, p.year = lastDigits > 2 ? third : third + (third < 50 ? 2000 : 1900);

    int half = -1;
    std::optional<int64_t> behind;
    if (!scan.Take("T")) scan.SkipSpaces();
    // A date alone is midnight on an unknown clock.
    if (!scan.left.empty()) {
        p.hour = scan.Number(1, 2);
        if (!scan.Take(":")) return {};
        p.minute = scan.Number(1, 2);
        if (scan.Take(":")) p.second = scan.Number(1, 2);
        if (scan.Take(".") && !scan.Fraction(p.fraction, 1, 20)) return {};
        scan.SkipSpaces();
        // Optional: -1 leaves the hour on the 24-hour clock. The names are the fixed ones, so the
        // device's language does not affect reading.
        half = scan.OneOf(detail::DataOf(Culture::Fixed).halves);
        scan.SkipSpaces();
        if (!scan.Zone(behind)) return {};
        scan.SkipSpaces();
    }
    return scan.left.empty() ? Finish(p, half, behind) : std::nullopt;
}

std::optional<DateTime> DateTime::Read(std::string_view text, std::string_view pattern) {
    Scanner scan{text};
    // Fields that the pattern lacks keep these defaults: 1 January of year 1, midnight.
    Parts p;
    int half = -1;
    std::optional<int64_t> behind;
    const CultureData& names = detail::DataOf(Culture::Fixed);
    const bool fits = Walk(
        FullPattern(pattern), DateLetters,
        [&](char c, int count) {
            // A single letter takes one or two digits; longer runs need exactly their number, so
            // "dd" refuses "5".
            const auto number = [&](int& to) { return (to = scan.Number(count, std::max(count, 2))) >= 0; };
            switch (c) {
            case 'y':
                // Must be tested before the century is added, or the -1 for missing digits would
                // turn into a valid year.
                if (!number(p.year)) return false;
                if (count <= 2) p.year += p.year < 50 ? 2000 : 1900;
                return true;
            case 'M':
                // OneOf counts from 0 and gives -1 for no match, so after adding 1 a failure is 0.
                return count > 2 ? (p.month = scan.OneOf(count == 3 ? names.shortMonths : names.months) + 1) > 0
                                 : number(p.month);
            // The name of a weekday must be a known one but is not compared with the date.
            case 'd': return count > 2 ? scan.OneOf(count == 3 ? names.shortDays : names.days) >= 0 : number(p.day);
            case 'H':
            case 'h': return number(p.hour);
            case 'm': return number(p.minute);
            case 's': return number(p.second);
            case 'f':
            case 'F': return scan.Fraction(p.fraction, c == 'f' ? count : 0, count);
            case 't': return (half = scan.OneOf(names.halves)) >= 0;
            default: return scan.Zone(behind);
            }
        },
        [&](std::string_view other) { return scan.Take(other); });
    // Text left over after the pattern makes the whole reading fail.
    return fits && scan.left.empty() ? Finish(p, half, behind) : std::nullopt;
}

}
