#include "activities/slots/bonus/GlobalTimer.h"
#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"

namespace App::Slots {

using engine::DateTime, engine::Preferences;

GlobalTimer::GlobalTimer(std::string timerName, engine::TimeSpan duration)
    : name(std::move(timerName)),
      startDT(DateTime::Now()),
      lastDT(startDT),
      endDT(startDT + std::max(duration, engine::TimeSpan{})) {
    Store(startTickSavePrefix, startDT);
    Store(endTickSavePrefix, endDT);
    Store(lastTickSavePrefix, lastDT);
}

GlobalTimer::GlobalTimer(std::string timerName)
    : name(std::move(timerName)), startDT(GetStartTick(name)), lastDT(DateTime::Now()), endDT(GetEndTick(name)) {}

bool GlobalTimer::Update() {
    if (m_IsTimePassed) return false;
    const DateTime now = DateTime::Now();
    if ((now - lastDT).TotalSeconds() >= 1) Store(lastTickSavePrefix, lastDT = now);
    if (now < endDT) return false;
    RemoveTimerPrefs(name);
    return m_IsTimePassed = true;
}

void GlobalTimer::Store(const char* suffix, DateTime time) const {
    Preferences::Shared().SetText(name + suffix, time.ToText("G", engine::Culture::Fixed));
}

bool GlobalTimer::Exist(const std::string& name) {
    const auto& store = Preferences::Shared();
    return store.Has(name + startTickSavePrefix) && store.Has(name + endTickSavePrefix) &&
           store.Has(name + lastTickSavePrefix);
}

DateTime GlobalTimer::Read(const std::string& name, const char* suffix) {
    if (!Exist(name)) return {};
    const std::string text = Preferences::Shared().GetText(name + suffix);
    const auto time = DateTime::Read(text);
    if (!time && !text.empty()) engine::Log::Info("{0}--> Bad Format", text);
    return time.value_or(DateTime::Now());
}

void GlobalTimer::RemoveTimerPrefs(const std::string& name) {
    for (const char* suffix : {startTickSavePrefix, endTickSavePrefix, lastTickSavePrefix})
        Preferences::Shared().Delete(name + suffix);
}

}
