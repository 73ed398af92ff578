#pragma once
#include "activities/slots/SlotKit.h"
#include "engine/core/DateTime.h"

namespace App::Slots {

/// A named wall-clock countdown that goes on while the game is closed. It is stored until it has passed.
class GlobalTimer {
public:
    /// Starts anew.
    GlobalTimer(std::string timerName, engine::TimeSpan duration);
    /// Continues a stored one.
    explicit GlobalTimer(std::string timerName);

    /// Every frame. True in the one tick in which the time runs out.
    bool Update();
    bool IsTimePassed() const { return m_IsTimePassed; }
    engine::TimeSpan PassedTime() const { return (m_IsTimePassed ? endDT : lastDT) - startDT; }
    engine::TimeSpan RestTime() const {
        return m_IsTimePassed ? engine::TimeSpan{} : std::max(endDT - lastDT, engine::TimeSpan{});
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
    void Store(const char* suffix, engine::DateTime time) const;

    std::string name;
    engine::DateTime startDT, lastDT, endDT; ///< local
    bool m_IsTimePassed = false;
};

}
