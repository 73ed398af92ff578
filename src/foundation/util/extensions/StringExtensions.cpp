/*
 * Puts a space before every capital except at the start, walking the UTF-8 text one whole letter
 * at a time.
 */
#include "foundation/util/extensions/StringExtensions.h"

namespace App {

std::string StringExtensions::SplitOnCapitalLetters(std::string_view inputString) {
    std::string text;
    for (size_t i = 0, next; i < inputString.size(); i = next) {
        for (next = i + 1; next < inputString.size() && (inputString[next] & 0xC0) == 0x80;)
            ++next; // one letter of UTF-8
        const std::string_view letter = inputString.substr(i, next - i);
        // A capital is a letter that lowering changes, so neighbouring capitals are parted too:
        // "ABTest" becomes "A B Test".
        if (!text.empty() && engine::ToLower(letter, engine::Culture::Fixed) != letter) text += ' ';
        text += letter;
    }
    return text;
}

}
