#pragma once
#include "engine/core/DateTime.h"

/// The farm's stored times: compact texts on the local clock, which sort in time order.
namespace App::FarmTime {

constexpr const char* DATETIME_FORMAT = "yyyyMMddHHmmss";

inline std::string Write(engine::DateTime time) { return time.ToText(DATETIME_FORMAT); }
inline std::string InMinutes(double minutes) { return Write(engine::DateTime::Now().AddMinutes(minutes)); }
/// The earliest time when the text does not parse.
inline engine::DateTime Read(std::string_view text) {
    return engine::DateTime::Read(text, DATETIME_FORMAT).value_or(engine::DateTime{});
}
inline float Seconds(engine::DateTime from, engine::DateTime to) { return float((to - from).TotalSeconds()); }
/// The share of a window that has passed, 0..1. An empty window is over from its start on.
inline float Elapsed(engine::DateTime start, engine::DateTime end, engine::DateTime now) {
    return now < start ? 0 : now >= end ? 1 : Seconds(start, now) / Seconds(start, end);
}
/// "01h : 23m", or "01m : 30s" below an hour.
std::string Countdown(float seconds);

}
