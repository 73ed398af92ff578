/*
 * Reads and writes the small JSON subset of Row: one list whose items are words or lists of
 * numbers. Reader consumes the text from the front, and ReadRows nests its List calls to fill the
 * rows; malformed text raises an error that quotes what is left. WriteRows is the way back.
 */
#include "engine/math/Authored.h"
#include "engine/core/Error.h"
#include <charconv>

namespace engine::detail {
namespace {

struct Reader {
    std::string_view left;

    // Text of nothing but space gives npos, which the min turns into the whole rest.
    void SkipSpace() { left.remove_prefix(std::min(left.find_first_not_of(" \t\r\n"), left.size())); }
    // Consumes the character only on a match, so callers can use it to test for alternatives.
    bool Take(char c) {
        SkipSpace();
        if (left.empty() || left.front() != c) return false;
        left.remove_prefix(1);
        return true;
    }
    void Expect(char c) { if (!Take(c)) Raise(std::string("expected '") + c + "' before '" + std::string(left.substr(0, 20)) + "'"); }
    float Number() {
        SkipSpace();
        if (left.starts_with("null")) { left.remove_prefix(4); return INFINITY; }
        float number = 0;
        const auto [end, error] = std::from_chars(left.data(), left.data() + left.size(), number);
        // from_chars also accepts words such as inf and nan, which the finite test turns down.
        if (error != std::errc() || !std::isfinite(number)) Raise("expected a number before '" + std::string(left.substr(0, 20)) + "'");
        left.remove_prefix(size_t(end - left.data()));
        return number;
    }
    template <class F>
    void List(F item) {
        Expect('[');
        if (Take(']')) return;
        // An item must follow each comma, so a trailing one as in [1,] raises an error in
        // Number().
        do item(); while (Take(','));
        Expect(']');
    }
};

}

std::vector<Row> ReadRows(std::string_view json) {
    Reader reader{json};
    std::vector<Row> rows;
    reader.List([&] {
        Row& row = rows.emplace_back();
        if (reader.Take('"')) {
            // Words are taken as they stand, without escapes. If the closing quote is missing, the
            // word runs to the end and Expect() raises the error.
            const size_t end = std::min(reader.left.find('"'), reader.left.size());
            row.word = reader.left.substr(0, end);
            reader.left.remove_prefix(end);
            reader.Expect('"');
        } else {
            reader.List([&] { row.numbers.push_back(reader.Number()); });
        }
    });
    reader.SkipSpace();
    if (!reader.left.empty()) Raise("nothing may follow the list: '" + std::string(reader.left.substr(0, 20)) + "'");
    return rows;
}

// The word Loop followed by the numbers 0 and infinity becomes ["Loop",[0,null]]. Words are
// written unescaped, just as they are read.
std::string WriteRows(const std::vector<Row>& rows) {
    std::string json = "[";
    for (const Row& row : rows) {
        if (json.size() > 1) json += ',';
        if (!row.word.empty()) { json += '"' + row.word + '"'; continue; }
        char separator = '[';
        for (float number : row.numbers) {
            char digits[32];
            json += separator;
            // Gives the shortest digits that read back as the same float.
            if (std::isfinite(number)) json.append(digits, std::to_chars(digits, std::end(digits), number).ptr);
            else json += "null";
            separator = ',';
        }
        json += ']';
    }
    return json + ']';
}

}
