/*
 * Keeps a countdown as three dates in the preferences, under the timer's name plus a suffix:
 * start, end and last tick. One constructor writes them anew, the other reads them back, and since
 * the end is a wall-clock date, time away from the game counts too. Update() must be called
 * regularly: it refreshes the last tick, raises the tick events and, at the end, deletes the
 * entries and raises TimePassedEvent once.
 */
#include "activities/slots/bonus/GlobalTimer.h"
#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"
#include "foundation/util/time/DateTimeService.h"

namespace App::Slots {

using engine::DateTime, engine::Preferences;

namespace {

// The fixed culture keeps the stored text the same whatever the device's language.
std::string StoredForm(DateTime time) { return time.ToText("G", engine::Culture::Fixed); }

}

ClockTime ClockTime::Of(engine::TimeSpan span) {
    // Rounded as a whole, so that the seconds never read 60.
    span = engine::TimeSpan::FromSeconds(std::max(std::nearbyint(span.TotalSeconds()), 0.0));
    // For example, 59.7 seconds round to 60 and come out as 1 minute 0 seconds.
    return {span.Days(), span.Hours(), span.Minutes(), float(span.Seconds())};
}

GlobalTimer::GlobalTimer(std::string timerName, float days, float hours, float minutes, float seconds)
    : name(std::move(timerName)), startDT(DateTime::Now()), lastDT(startDT) {
    const double duration = 86400.0 * std::max(days, 0.0f) + 3600.0 * std::clamp(hours, 0.0f, 24.0f) +
                            60.0 * std::clamp(minutes, 0.0f, 60.0f) + std::clamp(seconds, 0.0f, 60.0f);
    endDT = startDT + engine::TimeSpan::FromSeconds(duration);
    Store(startTickSavePrefix, startDT);
    Store(endTickSavePrefix, endDT);
    Store(lastTickSavePrefix, lastDT);
    engine::Log::Info(
        "-------------------- new timer: {0} ; initTime: {1} ;startTD: {2} ;endTD: {3} -----------------------", name,
        duration, StoredForm(startDT), StoredForm(endDT));
}

GlobalTimer::GlobalTimer(std::string timerName)
    : name(std::move(timerName)), startDT(GetStartTick(name)), lastDT(DateTime::Now()), endDT(GetEndTick(name)) {
    engine::Log::Info("-------------------- continue timer: {0} ; end time: {1} ------------------------", name,
                      StoredForm(endDT));
}

std::shared_ptr<GlobalTimer> GlobalTimer::Start(std::string timerName, engine::TimeSpan duration) {
    // Splitting the span carries whole days over, so the constructor's limit of 24 hours cuts
    // nothing: 30 hours become 1 day and 6 hours.
    const ClockTime time = ClockTime::Of(duration);
    return std::make_shared<GlobalTimer>(std::move(timerName), time.days, time.hours, time.minutes, time.seconds);
}

void GlobalTimer::Update() {
    if (m_IsTimePassed) return;
    const DateTime currentDT = DateTime::Now();
    if (std::abs(GetTimeSpanSeconds(lastDT, currentDT)) >= 1) { // the clock may be set back
        Store(lastTickSavePrefix, lastDT = currentDT);
        TickPassedSecondsEvent.Raise(GetTimeSpanSeconds(startDT, currentDT));
        TickRestSecondsEvent.Raise(TimeLeft(startDT, endDT - startDT, currentDT).TotalSeconds());
        TickPassedDaysHourMinSecEvent.Raise(PassedTime());
        TickRestDaysHourMinSecEvent.Raise(RestTime());
    }
    // Checked on each call, not just on a tick, so the end isn't held up by the one-second step.
    if (TimeLeft(startDT, endDT - startDT, currentDT).ticks > 0) return;
    // The entries go and the flag is set before the event, so that a listener can start a timer of
    // the same name without losing its new entries, and already sees this one as passed.
    RemoveTimerPrefs(name);
    m_IsTimePassed = true;
    TimePassedEvent.Raise(GetTimeSpanSeconds(startDT, endDT), GetTimeSpanSeconds(startDT, currentDT));
}

void GlobalTimer::Store(const char* suffix, DateTime time) const {
    Preferences::Shared().SetText(name + suffix, StoredForm(time));
}

bool GlobalTimer::Exist(const std::string& name) {
    const auto& store = Preferences::Shared();
    // All three entries are needed; a partial set counts as no timer.
    return store.Has(name + startTickSavePrefix) && store.Has(name + endTickSavePrefix) &&
           store.Has(name + lastTickSavePrefix);
}

DateTime GlobalTimer::Read(const std::string& name, const char* suffix) {
    return Exist(name) ? Parse(Preferences::Shared().GetText(name + suffix)) : DateTime();
}

DateTime GlobalTimer::Parse(const std::string& text) {
    const auto time = DateTime::Read(text);
    if (!time && !text.empty()) engine::Log::Info("{0}--> Bad Format", text);
    return time.value_or(DateTime::Now());
}

void GlobalTimer::RemoveTimerPrefs(const std::string& name) {
    for (const char* suffix : {startTickSavePrefix, endTickSavePrefix, lastTickSavePrefix})
        Preferences::Shared().Delete(name + suffix);
}

}
