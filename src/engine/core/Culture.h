#pragma once
#include "engine/core/Text.h"

namespace engine::detail {

/// Number and date formats of one culture; internal to the text sources.
struct CultureData {
    std::string locale; ///< empty for language-neutral casing
    std::string point = ".", group = ",", minus = "-", beforePercent, behindPercent = "%";
    int groupSize = 3, nextGroupSize = 3; ///< digits of the first group left of the point, and of the others
    std::array<std::string, 12> months{"January", "February", "March",     "April",   "May",      "June",
                                       "July",    "August",   "September", "October", "November", "December"};
    std::array<std::string, 12> shortMonths{"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                            "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    std::array<std::string, 7> days{"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    std::array<std::string, 7> shortDays{"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    std::array<std::string, 2> halves{"AM", "PM"};
};
const CultureData& DataOf(Culture culture);

void AppendDate(std::string& text, DateTime date, std::string_view pattern, const CultureData& culture);
void AppendTimeSpan(std::string& text, TimeSpan span, std::string_view pattern);

}
