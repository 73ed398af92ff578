#pragma once
#include "engine/core/DateTime.h"

namespace engine {

/// The culture for numbers, dates and casing: the player's for display, an invariant one for storage and logs.
enum class Culture : uint8_t { Device, Fixed };
/// "de-DE"; English until the start sets it.
void SetDeviceCulture(const std::string& languageTag);

/// One argument of a pattern.
using TextArgument = std::variant<int64_t, uint64_t, double, float, std::string_view, TimeSpan, DateTime>;

/// Positional formats as used by translated texts: "{0}", "{0:N0}", "{0:00}", "{0:0.##}", "P0", "{0:D2}:{1:D2}", time
/// spans by "mm\:ss", dates by "dd.MM.yyyy", "{{" for a brace. Rounds half to even. Never throws: missing arguments and
/// malformed patterns are formatted as far as possible.
std::string FormatText(std::string_view pattern, std::span<const TextArgument> arguments,
                       Culture culture = Culture::Device);

/// Case conversion for any language.
std::string ToUpper(std::string_view text, Culture culture = Culture::Device);
std::string ToLower(std::string_view text, Culture culture = Culture::Device);

/// Reads a number as `FormatFixed` writes it, spaces around it allowed. Null when the text is anything else or the
/// number does not fit. T: int, int64_t, float or double.
template <class T>
std::optional<T> ReadNumber(std::string_view text);
/// Like `ReadNumber`, but throws on failure.
template <class T>
T NeedNumber(std::string_view text);

namespace detail {
template <class T>
TextArgument ToArgument(const T& value, std::string& kept) {
    if constexpr (std::is_same_v<T, TimeSpan> || std::is_same_v<T, DateTime> || std::is_same_v<T, float>)
        return value;
    else if constexpr (std::is_same_v<T, bool>)
        return std::string_view(value ? "True" : "False");
    else if constexpr (std::is_same_v<T, char>)
        return std::string_view(&value, 1);
    else if constexpr (std::is_enum_v<T>)
        return int64_t(value);
    else if constexpr (std::is_integral_v<T> && std::is_unsigned_v<T>)
        return uint64_t(value);
    else if constexpr (std::is_integral_v<T>)
        return int64_t(value);
    else if constexpr (std::is_floating_point_v<T>)
        return double(value);
    else if constexpr (std::is_convertible_v<const T&, std::string_view>)
        return std::string_view(value);
    else if constexpr (requires { std::string_view(value.Text()); })
        return std::string_view(kept = value.Text());
    else
        return std::string_view(kept = value.ToText());
}

template <class... A>
std::string Format(Culture culture, std::string_view pattern, const A&... args) {
    if constexpr (sizeof...(A) == 0)
        return FormatText(pattern, {}, culture);
    else {
        std::array<std::string, sizeof...(A)> kept;
        size_t i = 0;
        const std::array<TextArgument, sizeof...(A)> arguments{ToArgument(args, kept[i++])...};
        return FormatText(pattern, arguments, culture);
    }
}
}

/// For the player.
template <class... A>
std::string Format(std::string_view pattern, const A&... args) {
    return detail::Format(Culture::Device, pattern, args...);
}
/// For storage, ids and logs.
template <class... A>
std::string FormatFixed(std::string_view pattern, const A&... args) {
    return detail::Format(Culture::Fixed, pattern, args...);
}

}
