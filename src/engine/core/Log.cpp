/*
 * Writes messages to stderr and then to an optional sink, and counts failures in an atomic that
 * needs no lock.
 */
#include "engine/core/Log.h"

namespace engine {
namespace {

std::mutex s_Mutex;
Log::Sink s_Sink;
std::atomic<int> s_Failures;

}

void Log::Write(LogLevel level, const std::string& message) {
    static constexpr const char* marks[] = {"", "warning: ", "error: "};
    // Copied under the lock but called after it, so a sink may itself log or replace the sink
    // without a deadlock.
    Sink sink;
    {
        std::lock_guard lock(s_Mutex);
        std::fprintf(stderr, "%s%s\n", marks[int(level)], message.c_str());
        sink = s_Sink;
    }
    if (sink) sink(level, message);
}

int Log::Failures() { return s_Failures; }
void Log::CountFailure() { ++s_Failures; }

void Log::SetSink(Sink sink) {
    std::lock_guard lock(s_Mutex);
    s_Sink = std::move(sink);
}

}
