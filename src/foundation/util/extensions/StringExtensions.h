/*
 * Small helpers for text: tests for emptiness, formatting that is passed on to the engine, and the
 * splitting of joined words.
 */
#pragma once
#include "engine/core/Text.h"

namespace App {

inline namespace StringExtensions {

// A default view has size 0 and so counts as empty too.
inline bool IsNullOrEmpty(std::string_view text) { return text.empty(); }
inline bool HasValue(std::string_view text) { return !text.empty(); }
/// For the player: "{0} of {1}".
template <class... Args>
std::string FormatWith(std::string_view format, const Args&... args) {
    return engine::Format(format, args...);
}
/// "FastCar" becomes "Fast Car".
std::string SplitOnCapitalLetters(std::string_view inputString);

}
}
