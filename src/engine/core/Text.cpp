/*
 * Fills numbers, times, dates and strings into text patterns and reads numbers back from text.
 * FormatText finds the placeholders, and AppendArgument sends each argument to the code for its
 * kind. A number goes on to AppendNumber, which picks the shortest form, a letter format such as
 * "N2" or a pattern such as "#,0.##". Rounding is separate from layout: ToDigits yields bare
 * digits, and AppendDigits or AppendByPlaces adds signs, separators and padding from the culture.
 * Reading stands apart and uses no culture.
 */
#include "engine/core/Culture.h"
#include "engine/core/Error.h"
#include <charconv>

namespace engine {
namespace {

using detail::CultureData;

/// A number as digits without leading zeros, ready to be laid out.
struct Digits {
    // Stays false for a value that rounds to zero, so that no "-0.00" appears.
    bool isNegative = false;
    // `whole` is empty for a value below one; whoever lays it out pads it to the least number of
    // digits. ToDigits gives `fraction` exactly the requested number of decimals.
    std::string whole, fraction;

    bool IsZero() const { return whole.empty() && fraction.find_first_not_of('0') == std::string::npos; }
};

// Rounds through std::to_chars, then cuts the text at the point. 0.5 with two decimals becomes
// "0.50", so `whole` is empty and `fraction` is "50". The number must not be a string, time span
// or date; AppendArgument has sorted those out before.
Digits ToDigits(const TextArgument& number, int decimals, bool isPercent) {
    Digits digits;
    // The largest double has 309 whole digits. With sign, point and at most 99 decimals, which a
    // letter format can ask for, that makes 410 characters. Whoever allows more decimals must
    // enlarge this buffer.
    char buffer[512];
    char* end = buffer;
    const bool isReal = std::holds_alternative<double>(number) || std::holds_alternative<float>(number);
    // Percentages of integers go through double as well, because of the factor 100. Other integers
    // keep their own type, as a double is exact only up to 2^53.
    if (isReal || isPercent) {
        const double value = std::visit(
            []<class T>(const T& v) {
                if constexpr (std::is_arithmetic_v<T>)
                    return double(v);
                else
                    return 0.0;
            },
            number);
        end =
            std::to_chars(buffer, std::end(buffer), isPercent ? value * 100 : value, std::chars_format::fixed, decimals)
                .ptr;
    } else if (const int64_t* whole = std::get_if<int64_t>(&number)) {
        end = std::to_chars(buffer, std::end(buffer), *whole).ptr;
    } else {
        end = std::to_chars(buffer, std::end(buffer), std::get<uint64_t>(number)).ptr;
    }
    std::string_view text(buffer, size_t(end - buffer));
    if (text.starts_with('-')) digits.isNegative = true, text.remove_prefix(1);
    const size_t point = std::min(text.find('.'), text.size());
    // For zero no other digit is found, and the limit at the point leaves `whole` empty.
    digits.whole =
        text.substr(std::min(text.find_first_not_of('0'), point), point - std::min(text.find_first_not_of('0'), point));
    if (point < text.size()) digits.fraction = text.substr(point + 1);
    // Integers have no fraction yet and get their zeros here: 5 with two decimals has the fraction
    // "00".
    digits.fraction.resize(size_t(decimals), '0');
    // Must follow the rounding: -0.001 with two decimals arrives as "-0.00" and loses its sign.
    if (digits.IsZero()) digits.isNegative = false;
    return digits;
}

/// A separator stands behind the digit that has `right` more to its right.
bool IsGroupEnd(int right, const CultureData& culture) {
    // With a first group of 3 and further groups of 2, 1234567 becomes 12,34,567: the separators
    // follow the digits that have 5 and 3 to their right.
    return right >= culture.groupSize && (right - culture.groupSize) % culture.nextGroupSize == 0;
}

// Lays out digits for the letter formats. Zeros are added before the sign is written, so -42 with
// at least five digits becomes -00042, and with grouping the added zeros are grouped too.
void AppendDigits(std::string& text, Digits digits, int least, bool isGrouped, const CultureData& culture) {
    if (int(digits.whole.size()) < least) digits.whole.insert(0, size_t(least) - digits.whole.size(), '0');
    if (digits.isNegative) text += culture.minus;
    for (int right = int(digits.whole.size()); right-- > 0;) {
        text += digits.whole[digits.whole.size() - 1 - size_t(right)];
        if (isGrouped && IsGroupEnd(right, culture)) text += culture.group;
    }
    if (!digits.fraction.empty()) text += culture.point + digits.fraction;
}

/// A number without a format: the shortest text that reads back as the same number.
void AppendPlain(std::string& text, const TextArgument& number, const CultureData& culture) {
    std::visit(
        [&]<class T>(const T& value) {
            // Alternatives that are not numbers write nothing.
            if constexpr (std::is_arithmetic_v<T>) {
                char buffer[64];
                char* end;
                if constexpr (std::is_floating_point_v<T>) {
                    // Works in the argument's own type: as a float 0.1 prints "0.1", while widened
                    // to double it would show the digits of its rounding error.
                    const T size = std::abs(value);
                    // Zero and sizes from 0.00001 to below 1e15 are written without an exponent;
                    // 1e15 itself becomes "1E+15".
                    const bool isShort = size == 0 || (size >= T(1e-5) && size < T(1e15));
                    end = std::to_chars(buffer, std::end(buffer), value,
                                        isShort ? std::chars_format::fixed : std::chars_format::scientific)
                              .ptr;
                } else {
                    end = std::to_chars(buffer, std::end(buffer), value).ptr;
                }
                // Only a leading minus is replaced by that of the culture; the one in an exponent,
                // as in "1E-06", stays plain.
                for (const char* c = buffer; c < end; ++c) {
                    if (*c == '.')
                        text += culture.point;
                    else if (*c == '-' && c == buffer)
                        text += culture.minus;
                    else
                        text += *c == 'e' ? 'E' : *c;
                }
            }
        },
        number);
}

/// "0.##", "#,0", "00": one digit for each place, everything else as it stands.
void AppendByPlaces(std::string& text, const TextArgument& number, std::string_view pattern,
                    const CultureData& culture) {
    // `places` and `decimals` count the places before and behind the point. `least` and
    // `leastDecimals` say how many digits must appear even when they are zeros.
    int places = 0, least = 0, decimals = 0, leastDecimals = 0;
    bool hasPoint = false, isGrouped = false, isPercent = false;
    // Runs over the pattern twice, first to count the places and then to write, so both passes
    // split it in the same way. Quoted and escaped text reaches `other` with false, which keeps a
    // quoted comma or percent sign from having a meaning.
    const auto walk = [&](auto&& place, auto&& other) {
        bool isBehindPoint = false;
        for (size_t i = 0; i < pattern.size(); ++i) {
            const char c = pattern[i];
            if (c == '\\' && i + 1 < pattern.size())
                other(pattern.substr(++i, 1), false);
            else if (c == '\'' || c == '"') {
                // An unclosed quote runs to the end of the pattern.
                const size_t end = std::min(pattern.find(c, i + 1), pattern.size());
                other(pattern.substr(i + 1, end - i - 1), false);
                i = end;
            } else if (c == '0' || c == '#')
                place(c, isBehindPoint);
            else if (c == '.' && !isBehindPoint)
                isBehindPoint = true;
            else
                other(pattern.substr(i, 1), true);
        }
    };
    walk(
        [&](char c, bool isDecimal) {
            if (isDecimal) {
                ++decimals;
                // The last '0' decides, even behind a '#': "0.#0" needs two decimals.
                if (c == '0') leastDecimals = decimals;
            } else {
                ++places;
                // From the first '0' on, each further place counts, so "#,0" needs one digit and
                // "0##" three.
                if (c == '0' || least) ++least;
            }
        },
        [&](std::string_view other, bool isSign) {
            // A comma groups only when a place stands before it. The second pass leaves out
            // unquoted commas wherever they are.
            if (isSign && other == ",") isGrouped |= places > 0;
            if (isSign && other == "%") isPercent = true;
        });

    // Needs the complete first pass, as the percent sign usually comes last. Trailing zeros are
    // then dropped down to the required decimals: 1.5 in "0.##" has the digits "50" and keeps "5".
    Digits digits = ToDigits(number, std::min(decimals, 30), isPercent);
    while (int(digits.fraction.size()) > leastDecimals && digits.fraction.back() == '0') digits.fraction.pop_back();
    if (int(digits.whole.size()) < least) digits.whole.insert(0, size_t(least) - digits.whole.size(), '0');
    hasPoint = !digits.fraction.empty();
    // The minus precedes the pattern's literal text too: -5 in "$0" gives "-$5".
    if (digits.isNegative) text += culture.minus;

    const int count = int(digits.whole.size());
    int left = places, written = 0;
    size_t decimal = 0;
    walk(
        [&](char, bool isDecimal) {
            if (isDecimal) {
                // The point waits for the first decimal place and is written once, and not at all
                // when no decimals are left: 2 in "0.##" gives "2".
                if (std::exchange(hasPoint, false)) text += culture.point;
                if (decimal < digits.fraction.size()) text += digits.fraction[decimal++];
                return;
            }
            --left; // the first place takes all digits that have none of their own
            // `left` is the number of digits reserved for later places. For 1234 in "#,0" the
            // first place leaves one digit and writes "1,23", the second adds "4". With fewer
            // digits than places, the early places write nothing.
            while (written < count && count - written > left) {
                text += digits.whole[size_t(written++)];
                if (isGrouped && IsGroupEnd(count - written, culture)) text += culture.group;
            }
        },
        [&](std::string_view other, bool isSign) {
            if (!isSign || other != ",") text += other;
        });
}

// Chooses the layout. Integers leave `value` at 0 and so pass the check for infinity; their sign
// and zero tests use the integer itself.
void AppendNumber(std::string& text, const TextArgument& number, std::string_view format, const CultureData& culture) {
    const double* real = std::get_if<double>(&number);
    const float* single = std::get_if<float>(&number);
    const double value = real ? *real : single ? double(*single) : 0;
    if (!std::isfinite(value)) return void(text += std::isnan(value) ? "NaN" : value > 0 ? "∞" : "-∞");
    if (format.empty()) return AppendPlain(text, number, culture);

    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    // One letter with up to two digits, such as "N2" or "D10". Longer formats are read as
    // patterns. The limit also bounds the decimals that ToDigits must fit in its buffer.
    const bool isLetter = std::isalpha(uint8_t(format[0])) && format.size() <= 3 &&
                          std::all_of(format.begin() + 1, format.end(), isDigit);
    if (!isLetter) {
        // Up to three patterns: above, below and at zero.
        std::array<std::string_view, 3> parts{format};
        size_t count = 1;
        // Semicolons that are escaped or quoted do not split. The third part takes all the rest,
        // including further semicolons.
        for (size_t i = 0, start = 0; i < format.size() && count < 3; ++i) {
            if (format[i] == '\\')
                ++i;
            else if (format[i] == '\'' || format[i] == '"')
                i = std::min(format.find(format[i], i + 1), format.size() - 1);
            else if (format[i] == ';') {
                parts[count - 1] = format.substr(start, i - start);
                // The new part reaches to the end for now; the next semicolon shortens it.
                parts[count++] = format.substr(start = i + 1);
            }
        }
        if (count == 1) return AppendByPlaces(text, number, format, culture);
        const int64_t* whole = std::get_if<int64_t>(&number);
        if ((whole && *whole < 0) || value < 0) {
            // A pattern of its own for negative numbers gets the size without a sign: -5 in
            // "0;(0)" gives "(5)". Subtracting as unsigned also works for the lowest int64_t,
            // whose size does not fit in an int64_t. If that pattern is empty, the first one is
            // used with the signed number.
            const TextArgument turned = whole ? TextArgument(uint64_t(0) - uint64_t(*whole)) : TextArgument(-value);
            return AppendByPlaces(text, parts[1].empty() ? number : turned, parts[1].empty() ? parts[0] : parts[1],
                                  culture);
        }
        // Tests the number before rounding, so 0.001 in "0;-0;none" gives "0", not "none".
        const bool isZero = real || single ? value == 0 : whole ? *whole == 0 : std::get<uint64_t>(number) == 0;
        return AppendByPlaces(text, number, isZero && !parts[2].empty() ? parts[2] : parts[0], culture);
    }

    // -1 stands for no digits given: two decimals for N, F and P, one digit for D and no padding
    // for X.
    int digits = -1;
    if (format.size() > 1) std::from_chars(format.data() + 1, format.data() + format.size(), digits);
    const int decimals = digits < 0 ? 2 : digits;
    switch (format[0]) {
    case 'N':
    case 'n': return AppendDigits(text, ToDigits(number, decimals, false), 1, true, culture);
    case 'F':
    case 'f': return AppendDigits(text, ToDigits(number, decimals, false), 1, false, culture);
    case 'D':
    case 'd': return AppendDigits(text, ToDigits(number, 0, false), std::max(digits, 1), false, culture);
    case 'P':
    case 'p': {
        Digits percent = ToDigits(number, decimals, true);
        // Takes the sign away from the digits, so that it comes before the culture's leading
        // percent text and AppendDigits does not write it again.
        if (std::exchange(percent.isNegative, false)) text += culture.minus;
        text += culture.beforePercent;
        AppendDigits(text, std::move(percent), 1, true, culture);
        text += culture.behindPercent;
        return;
    }
    case 'X':
    case 'x': {
        // A signed value that fits in 32 bits is shown as 32 bits, so -1 gives eight F's rather
        // than sixteen. Fractional types have no hexadecimal form here and are written plainly.
        uint64_t bits = 0;
        if (const int64_t* whole = std::get_if<int64_t>(&number))
            bits = *whole == int32_t(*whole) ? uint32_t(*whole) : uint64_t(*whole);
        else if (const uint64_t* plain = std::get_if<uint64_t>(&number))
            bits = *plain;
        else
            return AppendPlain(text, number, culture);
        char buffer[20];
        const std::string_view hex(buffer, size_t(std::to_chars(buffer, std::end(buffer), bits, 16).ptr - buffer));
        if (int(hex.size()) < digits) text.append(size_t(digits) - hex.size(), '0');
        for (char c : hex) text += format[0] == 'X' ? char(std::toupper(c)) : c;
        return;
    }
    default: return AppendPlain(text, number, culture);
    }
}

// Strings ignore the format, and time spans do not depend on the culture. What remains must be a
// number.
void AppendArgument(std::string& text, const TextArgument& argument, std::string_view format,
                    const CultureData& culture) {
    if (const auto* own = std::get_if<std::string_view>(&argument))
        text += *own;
    else if (const auto* span = std::get_if<TimeSpan>(&argument))
        detail::AppendTimeSpan(text, *span, format);
    else if (const auto* date = std::get_if<DateTime>(&argument))
        detail::AppendDate(text, *date, format, culture);
    else
        AppendNumber(text, argument, format, culture);
}

}

// A placeholder that cannot be filled raises no error: its brace is copied and the scan goes on
// behind it, so "{name}" or an index beyond the arguments stays visible in the result.
std::string FormatText(std::string_view pattern, std::span<const TextArgument> arguments, Culture culture) {
    const CultureData& data = detail::DataOf(culture);
    std::string text;
    if (pattern.size() > text.capacity()) text.reserve(pattern.size() + 16); // a short one needs no allocation
    for (size_t i = 0; i < pattern.size(); ++i) {
        const char c = pattern[i];
        // A doubled brace yields one and skips the other. This is checked before a placeholder is
        // looked for.
        const bool isDoubled = i + 1 < pattern.size() && pattern[i + 1] == c;
        if ((c != '{' && c != '}') || isDoubled) {
            text += c;
            i += c == '{' || c == '}';
            continue;
        }
        // {index[,width][:format]}; anything else is copied as it is
        const size_t end = c == '{' ? pattern.find('}', i) : std::string_view::npos;
        if (end == std::string_view::npos) {
            text += c;
            continue;
        }
        const char *at = pattern.data() + i + 1, *const last = pattern.data() + end;
        size_t index = 0;
        int width = 0;
        const auto [next, error] = std::from_chars(at, last, index);
        at = next;
        if (error != std::errc() || index >= arguments.size()) {
            text += c;
            continue;
        }
        if (at < last && *at == ',') {
            // Steps over the comma and the spaces behind it, which std::from_chars would not skip.
            while (++at < last && *at == ' ') {
            }
            at = std::from_chars(at, last, width).ptr;
        }
        if (at < last && *at != ':') {
            text += c;
            continue;
        }
        const size_t start = text.size();
        AppendArgument(text, arguments[index],
                       at < last ? std::string_view(at + 1, size_t(last - at - 1)) : std::string_view(), data);
        if (width != 0) {
            // Counts UTF-8 characters by leaving out continuation bytes, so "∞" counts as one and
            // not three. A positive width pads in front, a negative one behind: 42 in "{0,6}" gets
            // four leading spaces.
            const auto letters = std::count_if(text.begin() + ptrdiff_t(start), text.end(),
                                               [](char byte) { return (byte & 0xC0) != 0x80; });
            const ptrdiff_t missing = std::min(std::abs(width), 1000) - letters;
            if (missing > 0) text.insert(width > 0 ? start : text.size(), size_t(missing), ' ');
        }
        i = end;
    }
    return text;
}

// Accepts a number with blanks around it, and nothing else: "12px", blank text and values out of
// range give an empty result. The decimal point is '.' in every culture.
template <class T>
std::optional<T> ReadNumber(std::string_view text) {
    const size_t start = text.find_first_not_of(" \t\r\n");
    if (start == std::string_view::npos) return {};
    text = text.substr(start, text.find_last_not_of(" \t\r\n") - start + 1);
    // std::from_chars knows no plus sign, so one is removed here. "+-5" keeps it and is therefore
    // rejected.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    // std::from_chars also reads "inf" and "nan", which do not count as numbers here.
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(value)) return {};
    return value;
}

// For callers that cannot go on without the number: failure raises an error that quotes the text.
template <class T>
T NeedNumber(std::string_view text) {
    if (const std::optional<T> number = ReadNumber<T>(text)) return *number;
    Raise("'" + std::string(text) + "' is no number that fits");
}
// The template bodies are in this source file, so other sources can link only to the types
// instantiated here. A new number type needs a line in both lists.
template int NeedNumber(std::string_view);
template int64_t NeedNumber(std::string_view);
template float NeedNumber(std::string_view);
template double NeedNumber(std::string_view);

template std::optional<int> ReadNumber(std::string_view);
template std::optional<int64_t> ReadNumber(std::string_view);
template std::optional<float> ReadNumber(std::string_view);
template std::optional<double> ReadNumber(std::string_view);

}
