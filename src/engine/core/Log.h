#pragma once
#include "engine/core/Text.h"

namespace engine {

enum class LogLevel : uint8_t { Info, Warning, Error };

/// Messages for developers, with positional patterns: Log::Warning("Settings [{0}] Path [{1}] Is invalid", id, path).
class Log {
public:
    template <class... A>
    static void Info(std::string_view pattern, const A&... args) {
        Write(LogLevel::Info, FormatFixed(pattern, args...));
    }
    template <class... A>
    static void Warning(std::string_view pattern, const A&... args) {
        Write(LogLevel::Warning, FormatFixed(pattern, args...));
    }
    template <class... A>
    static void Error(std::string_view pattern, const A&... args) {
        Write(LogLevel::Error, FormatFixed(pattern, args...));
    }
    /// From any thread.
    static void Write(LogLevel level, const std::string& message);

    /// The number of callbacks ended by an error; headless runs fail when it is not 0.
    static int Failures();
    static void CountFailure();

    using Sink = std::function<void(LogLevel, const std::string&)>;
    /// Also sends every line to `sink`, for consoles and tests; null removes it.
    static void SetSink(Sink sink);
};

}
