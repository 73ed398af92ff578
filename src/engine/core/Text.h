#pragma once
#include "engine/core/TimeSpan.h"

namespace engine {

/// One argument of a pattern.
using TextArgument = std::variant<int64_t, uint64_t, double, std::string_view, TimeSpan>;

/// Positional patterns as translated texts use them: "{0}", "{0:N0}", "{0:00}", "{0:0.##}", "P0", "{0:D2}:{1:D2}",
/// time spans by "mm\:ss". Too few arguments or a broken pattern never fail: the text then shows what it can.
std::string FormatText(std::string_view pattern, std::span<const TextArgument> arguments);

namespace detail {
template <class T>
TextArgument ToArgument(const T& value, std::string& kept) {
    if constexpr (std::is_same_v<T, TimeSpan>) return value;
    else if constexpr (std::is_same_v<T, bool>) return std::string_view(value ? "True" : "False");
    else if constexpr (std::is_same_v<T, char>) return std::string_view(&value, 1);
    else if constexpr (std::is_enum_v<T>) return int64_t(value);
    else if constexpr (std::is_integral_v<T> && std::is_unsigned_v<T>) return uint64_t(value);
    else if constexpr (std::is_integral_v<T>) return int64_t(value);
    else if constexpr (std::is_floating_point_v<T>) return double(value);
    else if constexpr (std::is_convertible_v<const T&, std::string_view>) return std::string_view(value);
    else if constexpr (requires { std::string_view(value.Text()); }) return std::string_view(kept = value.Text());
    else return std::string_view(kept = value.ToText());
}
}

template <class... A>
std::string Format(std::string_view pattern, const A&... args) {
    if constexpr (sizeof...(A) == 0) return FormatText(pattern, {});
    else {
        std::array<std::string, sizeof...(A)> kept;
        size_t i = 0;
        const std::array<TextArgument, sizeof...(A)> arguments{detail::ToArgument(args, kept[i++])...};
        return FormatText(pattern, arguments);
    }
}

}
