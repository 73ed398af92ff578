/*
 * Reads the number and date formats of the device's language from ICU and changes the case of text
 * by its rules. SetDeviceCulture fills a whole CultureData first and then publishes it through an
 * atomic pointer, so DataOf hands out finished data only. Before the first call, and after a tag
 * that ICU rejects, the device culture is the fixed one.
 */
#include "engine/core/Culture.h"
#include <unicode/bytestream.h>
#include <unicode/casemap.h>
#include <unicode/dcfmtsym.h>
#include <unicode/decimfmt.h>
#include <unicode/dtfmtsym.h>
#include <unicode/stringpiece.h>

namespace engine {
namespace {

using detail::CultureData;

const CultureData Fixed;
std::atomic<const CultureData*> s_Device = &Fixed;

std::string Utf8(const icu::UnicodeString& text) {
    std::string result;
    text.toUTF8String(result);
    // Compares the whole text, as it comes for a group separator that is this one character.
    if (result == "\u202F") return "\u00A0"; // the game's fonts lack the narrow one
    return result;
}

template <size_t N>
void Take(std::array<std::string, N>& names, const icu::UnicodeString* from, int count) {
    // Surplus names are dropped, and missing ones leave the English defaults in place.
    for (int i = 0; i < int(N) && i < count; ++i) names[i] = Utf8(from[i]);
}

}

const CultureData& detail::DataOf(Culture culture) { return culture == Culture::Fixed ? Fixed : *s_Device; }

void SetDeviceCulture(const std::string& languageTag) {
    UErrorCode error = U_ZERO_ERROR;
    icu::Locale locale = icu::Locale::forLanguageTag(languageTag, error);
    if (U_FAILURE(error) || locale.isBogus() || !*locale.getLanguage()) return void(s_Device = &Fixed);
    auto data = std::make_unique<CultureData>();
    // Taken before the keyword is added below, so that the name used for casing does not carry it.
    data->locale = locale.getName();
    // Asks for the symbols that go with the digits 0 to 9, since numbers are written with those in
    // any language.
    locale.setKeywordValue("numbers", "latn", error);

    std::unique_ptr<icu::NumberFormat> format(icu::NumberFormat::createPercentInstance(locale, error));
    // Null if ICU could not make the format; the defaults of CultureData stay then.
    if (const auto* numbers = dynamic_cast<icu::DecimalFormat*>(format.get())) {
        using Symbols = icu::DecimalFormatSymbols;
        const Symbols& symbols = *numbers->getDecimalFormatSymbols();
        data->point = Utf8(symbols.getConstSymbol(Symbols::kDecimalSeparatorSymbol));
        data->group = Utf8(symbols.getConstSymbol(Symbols::kGroupingSeparatorSymbol));
        data->minus = Utf8(symbols.getConstSymbol(Symbols::kMinusSignSymbol));
        icu::UnicodeString affix;
        data->beforePercent = Utf8(numbers->getPositivePrefix(affix));
        data->behindPercent = Utf8(numbers->getPositiveSuffix(affix));
        if (numbers->getGroupingSize() > 0) data->groupSize = data->nextGroupSize = numbers->getGroupingSize();
        // Differs from the first size in some languages: with 3 and 2, 1234567 is grouped as
        // 12,34,567. Without a secondary size both stay equal.
        if (numbers->getSecondaryGroupingSize() > 0) data->nextGroupSize = numbers->getSecondaryGroupingSize();
    }
    using Dates = icu::DateFormatSymbols;
    const Dates dates(locale, error);
    if (U_SUCCESS(error)) {
        int count = 0;
        const icu::UnicodeString* names = dates.getMonths(count, Dates::FORMAT, Dates::WIDE);
        Take(data->months, names, count);
        names = dates.getMonths(count, Dates::FORMAT, Dates::ABBREVIATED);
        Take(data->shortMonths, names, count);
        names = dates.getWeekdays(count, Dates::FORMAT, Dates::WIDE); // the first is empty
        // ICU counts weekdays from 1 for Sunday; the shift puts Sunday at 0, as in `days`.
        Take(data->days, names + 1, count - 1);
        names = dates.getWeekdays(count, Dates::FORMAT, Dates::ABBREVIATED);
        Take(data->shortDays, names + 1, count - 1);
        names = dates.getAmPmStrings(count);
        Take(data->halves, names, count);
    }
    // Entries are never removed, so references from DataOf outlive a change of culture. The list
    // has no lock: calls of this function must not overlap.
    static auto& all =
        *new std::vector<std::unique_ptr<CultureData>>; // another thread may still write with an older one
    s_Device = all.emplace_back(std::move(data)).get();
}

static std::string Mapped(std::string_view text, Culture culture, bool isUpper) {
    std::string result;
    icu::StringByteSink<std::string> sink(&result, int(text.size()));
    UErrorCode error = U_ZERO_ERROR;
    const icu::StringPiece source(text.data(), int(text.size()));
    // The language matters for casing: in Turkish, a small i becomes a dotted capital I.
    const char* locale = detail::DataOf(culture).locale.c_str();
    if (isUpper)
        icu::CaseMap::utf8ToUpper(locale, 0, source, sink, nullptr, error);
    else
        icu::CaseMap::utf8ToLower(locale, 0, source, sink, nullptr, error);
    // Text that ICU fails to convert comes back unchanged.
    return U_SUCCESS(error) ? result : std::string(text);
}
std::string ToUpper(std::string_view text, Culture culture) { return Mapped(text, culture, true); }
std::string ToLower(std::string_view text, Culture culture) { return Mapped(text, culture, false); }

}
