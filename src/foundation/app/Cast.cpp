/*
 * Turns a payload into a number, whole number, bool or text. ToNumber does the reading: numbers
 * and bools are taken directly, the rest as text in the device's format. The other three handle
 * their special cases first and then rely on it.
 */
#include "foundation/app/Cast.h"
#include "engine/core/Culture.h"
#include "engine/core/Error.h"

namespace App {

double Cast::ToNumber(const engine::Payload& input) {
    if (const auto number = input.Value<int>()) return *number;
    if (const auto number = input.Value<float>()) return *number;
    if (const auto isYes = input.Value<bool>()) return *isYes;
    std::string text = input.ValueOr<std::string>({});
    // Goes on behind the inserted text, so a replacement is not searched again. An empty `from` is
    // skipped, as it would be found at every position.
    const auto replace = [&](const std::string& from, const char* to) {
        for (size_t at = 0; !from.empty() && (at = text.find(from, at)) != text.npos; at += std::strlen(to))
            text.replace(at, from.size(), to);
    };
    const auto& culture = engine::detail::DataOf(engine::Culture::Device);
    // Group signs have to go before the point is replaced: "1.234,5" with a comma as the point
    // becomes "1234,5" and then "1234.5". The other way round, both signs would be dots and both
    // would be removed.
    replace(culture.group, "");
    replace(culture.point, ".");
    replace(culture.minus, "-");
    const auto number = engine::ReadNumber<double>(text);
    if (!number) engine::Raise("'" + text + "' is no number");
    return *number;
}

int Cast::ToInt(const engine::Payload& input) {
    const double number = std::nearbyint(ToNumber(input));
    // Halves go to the even neighbour in the default rounding mode: 2.5 gives 2 and 3.5 gives 4.
    // The negated comparison also turns away NaN, for which each comparison is false.
    if (!(std::abs(number) <= std::numeric_limits<int>::max())) engine::Raise("The number is too large");
    return int(number);
}

bool Cast::ToBool(const engine::Payload& input) {
    const std::string text = engine::ToLower(input.ValueOr<std::string>({}), engine::Culture::Fixed);
    // The two words are settled first, so they do not reach ToNumber, which parses text as a
    // number.
    return text == "true" || (text != "false" && ToNumber(input) != 0);
}

std::string Cast::ToText(const engine::Payload& input) {
    if (const auto isYes = input.Value<bool>()) return *isYes ? "True" : "False";
    // Has to come before ToInt, which would round the fraction away: 2.5 would become "2".
    if (const auto number = input.Value<float>()) return engine::Format("{0}", *number);
    return engine::Format("{0}", ToInt(input));
}

}
