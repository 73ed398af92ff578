/*
 * Converts a payload to the type that the caller names. Nothing gives the default, a value that
 * already has the type comes back unchanged, and the rest goes to the converter that T selects at
 * compile time.
 */
#pragma once
#include "engine/core/Payload.h"

namespace App {

/// Converts between numbers, texts and bools. Texts use the player's format; what cannot be converted
/// raises an error.
struct Cast {
    template <class T>
    static T To(const engine::Payload& input, T defaultValue = {}) {
        if (input.IsNothing()) return defaultValue;
        if (const std::optional<T> same = input.Value<T>()) return *same;
        // An enumeration takes the number as it is, without a check that a value with that number
        // exists. A type without a branch of its own ends in ToText and so has to accept a
        // std::string.
        if constexpr (std::is_enum_v<T>)
            return T(ToInt(input));
        else if constexpr (std::is_same_v<T, int>)
            return ToInt(input);
        else if constexpr (std::is_same_v<T, float>)
            return float(ToNumber(input));
        else if constexpr (std::is_same_v<T, bool>)
            return ToBool(input);
        else
            return ToText(input);
    }

private:
    static int ToInt(const engine::Payload& input);
    static double ToNumber(const engine::Payload& input);
    static bool ToBool(const engine::Payload& input);
    static std::string ToText(const engine::Payload& input);
};

}
