/*
 * Parses JSON into a flat array of nodes, reads it through light handles and writes it back. The
 * document's constructor drives the parser over a text it owns and stores the nodes in reading
 * order, so a container stands directly before its contents. Each node's `next` is the index
 * behind its whole subtree, which is how iteration gets from one sibling to the next. Names, texts
 * and numbers are offsets into the owned text, and numbers are converted only when a getter asks.
 * The writer works apart from this, with a depth and two flags that decide where commas and line
 * breaks go.
 */
#include "engine/core/Json.h"
#include <charconv>

namespace engine {
namespace {

// Indexed by the numeric value of `Json::Kind`, so the order must follow that enum.
constexpr const char* KindNames[] = {"nothing", "null", "true or false", "a number", "text", "a list", "an object"};

// Writes one to four bytes and moves `out` behind them. 0xE9 becomes 0xC3 0xA9: 0xC0 | 3, then
// 0x80 | 41. The result is shorter than the escape it comes from (at most 3 bytes for 6
// characters, 4 for a pair of 12), so writing in place cannot overtake reading.
void AppendUtf8(char*& out, uint32_t code) {
    if (code < 0x80)
        *out++ = char(code);
    else if (code < 0x800)
        *out++ = char(0xC0 | code >> 6), *out++ = char(0x80 | (code & 63));
    else if (code < 0x10000)
        *out++ = char(0xE0 | code >> 12), *out++ = char(0x80 | (code >> 6 & 63)), *out++ = char(0x80 | (code & 63));
    else
        *out++ = char(0xF0 | code >> 18), *out++ = char(0x80 | (code >> 12 & 63)),
        *out++ = char(0x80 | (code >> 6 & 63)), *out++ = char(0x80 | (code & 63));
}

/// Goes once over the text, which ends with a zero. Texts with escapes are shortened where they stand.
struct Parser {
    char* const start;
    char* at;
    const char* const end;
    const std::string& file;
    // Raised only in `Skip`. That is enough because a text may not contain a raw line break.
    uint32_t line = 1;

    [[noreturn]] void Fail(const std::string& message) const {
        Raise(file + ":" + std::to_string(line) + ": " + message);
    }
    [[noreturn]] void Unexpected(const char* wanted) const {
        // Tested first, because at the end `*at` is the closing zero, which has no place in a
        // message.
        if (at >= end) Fail(std::string("the text ends where ") + wanted + " should stand");
        Fail(std::string("'") + *at + "' stands where " + wanted + " should stand");
    }
    // Fits 32 bits because the constructor refuses longer texts before parsing.
    uint32_t Place(const char* p) const { return uint32_t(p - start); }

    // Needs no end test for each character: the closing zero matches no case and returns. Looking
    // at `at[1]` is possible because a slash is never that zero.
    void Skip() {
        while (true) {
            switch (*at) {
            case '\n': ++line; [[fallthrough]];
            case ' ':
            case '\t':
            case '\r': ++at; continue;
            case '/':
                if (at[1] == '/') {
                    while (*at != '\n' && at < end) ++at;
                    continue;
                }
                if (at[1] == '*') {
                    for (at += 2; !(*at == '*' && at[1] == '/'); ++at) {
                        if (at >= end) Fail("a comment does not end");
                        line += *at == '\n';
                    }
                    at += 2;
                    continue;
                }
                // A lone slash stays where it is, and the caller reports it as unexpected.
                return;
            default: return;
            }
        }
    }

    // The closing zero is no hexadecimal digit, so a cut-off escape fails here before reading on.
    // `c | 32` turns capitals into small letters. "00e9" gives 14 * 16 + 9 = 233.
    uint32_t Hex4() {
        uint32_t code = 0;
        for (int i = 0; i < 4; ++i, ++at) {
            const char c = *at;
            if (c >= '0' && c <= '9')
                code = code * 16 + (c - '0');
            else if ((c | 32) >= 'a' && (c | 32) <= 'f')
                code = code * 16 + ((c | 32) - 'a' + 10);
            else
                Fail("\\u needs four hexadecimal digits");
        }
        return code;
    }

    std::pair<uint32_t, uint32_t> Text() { // place and length
        // Expects `at` on the opening quote. The part before the first escape is only passed over,
        // since it already stands where it belongs.
        char* const from = ++at;
        while (*at != '"' && *at != '\\' && *at != '\n' && at < end) ++at;
        // From here `at` reads and `out` writes. They part at the first escape, and every later
        // character moves forward to close the gap.
        char* out = at;
        while (*at != '"') {
            if (*at == '\n' || at >= end) Fail("a text does not end on its line");
            if (*at != '\\') {
                *out++ = *at++;
                continue;
            }
            // For a backslash at the very end this is the closing zero, which ends in the default
            // case.
            const char c = at[1];
            at += 2;
            switch (c) {
            case '"':
            case '\\':
            case '/': *out++ = c; break;
            case 'n': *out++ = '\n'; break;
            case 't': *out++ = '\t'; break;
            case 'r': *out++ = '\r'; break;
            case 'b': *out++ = '\b'; break;
            case 'f': *out++ = '\f'; break;
            case 'u': {
                uint32_t code = Hex4();
                // Characters above 0xFFFF come as two escapes. D83D and DE00 give 0x10000 + (0x3D
                // << 10) + 0x200 = 0x1F600.
                if (code >= 0xD800 && code < 0xDC00 && at[0] == '\\' && at[1] == 'u') {
                    // Kept so that a second escape that is no low half is read again as a
                    // character of its own.
                    char* const second = at;
                    at += 2;
                    const uint32_t low = Hex4();
                    if (low >= 0xDC00 && low < 0xE000)
                        code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
                    else
                        at = second;
                }
                if (code >= 0xD800 && code < 0xE000) code = 0xFFFD; // an unpaired surrogate
                AppendUtf8(out, code);
                break;
            }
            default: Fail("unknown escape in a text");
            }
        }
        ++at;
        // The length runs to `out`, not `at`: the four characters a\nb in the source give a length
        // of 3.
        return {Place(from), uint32_t(out - from)};
    }

    // Demands at least one digit, which is what refuses "-", "1." and "1e".
    void Digits() {
        if (*at < '0' || *at > '9') Unexpected("a digit");
        while (*at >= '0' && *at <= '9') ++at;
    }

    // Checks only the form and returns the place of the digits. The value is left to the getters,
    // which know the wanted type, so no precision is lost here.
    std::pair<uint32_t, uint32_t> Number() {
        char* const from = at;
        if (*at == '-') ++at;
        // A leading zero stands alone. Of "012" only the 0 is taken, and the caller then stumbles
        // over the 1.
        if (*at == '0')
            ++at;
        else
            Digits();
        if (*at == '.') {
            ++at;
            Digits();
        }
        if (*at == 'e' || *at == 'E') {
            ++at;
            if (*at == '+' || *at == '-') ++at;
            Digits();
        }
        return {Place(from), uint32_t(at - from)};
    }

    // Moves on only after a full match, so the caller can try one word after another. The length
    // is compared first to stay inside the text.
    bool Word(std::string_view word) {
        if (size_t(end - at) < word.size() || std::string_view(at, word.size()) != word) return false;
        at += word.size();
        return true;
    }
};

}

// Keeps its own stack of open containers instead of recursing. Each round either closes the
// innermost container or reads one value, with its name when inside an object.
JsonDocument::JsonDocument(std::string text, std::string file)
    : m_Data(new Json::Data{std::move(text), {std::move(file)}}) {
    using Kind = Json::Kind;
    std::string& all = m_Data->text;
    if (all.size() > 0x7fffffff) Raise(m_Data->files[0] + ": too long");
    Parser in{all.data(), all.data(), all.data() + all.size(), m_Data->files[0]};
    // A UTF-8 byte order mark is passed over, but offsets still count it, as they start at the
    // first byte.
    if (all.starts_with("\xEF\xBB\xBF")) in.at += 3;
    auto& nodes = m_Data->nodes;
    // Only an estimate. The array may still grow and move, which is why `open` holds indexes, not
    // pointers.
    nodes.reserve(all.size() / 16 + 1);
    uint32_t open[MaxDepth]; // the containers around the present place
    int depth = 0;

    while (true) {
        in.Skip();
        Json::Node node;
        if (depth) {
            // This reference holds only until the next `push_back`, so `count` is raised before
            // the child is stored.
            Json::Node& parent = nodes[open[depth - 1]];
            const bool isObject = parent.kind == Kind::Object;
            // Looked for before a value is read, which admits both an empty container and a
            // trailing comma.
            if (*in.at == (isObject ? '}' : ']')) {
                ++in.at;
                // All descendants are stored by now. In [1,[2],3] the inner list is node 2 and
                // gets 4, the node of the 3; the outer list gets 5, the end.
                parent.next = uint32_t(nodes.size());
                if (--depth) {
                    in.Skip();
                    if (*in.at == ',')
                        ++in.at;
                    else if (*in.at != '}' && *in.at != ']')
                        in.Unexpected("a comma");
                    continue;
                }
                break;
            }
            if (isObject) {
                if (*in.at != '"') in.Unexpected("a name in quotes or '}'");
                std::tie(node.key, node.keyLength) = in.Text();
                in.Skip();
                if (*in.at != ':') in.Unexpected("a colon");
                ++in.at;
                in.Skip();
            }
            ++parent.count;
        }

        // Taken after the name and colon, so messages point to the line of the value itself.
        node.line = in.line;
        if (const char c = *in.at; c == '{' || c == '[') {
            // `open` has `MaxDepth` places, so this must come before the new container is entered
            // there.
            if (depth == MaxDepth) in.Fail("nested too deeply");
            ++in.at;
            node.kind = c == '{' ? Kind::Object : Kind::List;
            // The size before `push_back` is the index the node is about to get.
            open[depth++] = uint32_t(nodes.size());
            nodes.push_back(node);
            continue;
        } else if (c == '"') {
            node.kind = Kind::Text;
            std::tie(node.text, node.count) = in.Text();
        } else if (c == '-' || (c >= '0' && c <= '9')) {
            node.kind = Kind::Number;
            std::tie(node.text, node.count) = in.Number();
        } else if (in.Word("true")) {
            node.kind = Kind::Bool, node.isTrue = true;
        } else if (in.Word("false")) {
            node.kind = Kind::Bool;
        } else if (!in.Word("null")) {
            in.Unexpected("a value");
        }
        // A plain value has no subtree, so its next sibling comes directly after it.
        node.next = uint32_t(nodes.size()) + 1;
        nodes.push_back(node);
        if (!depth) break;
        // A closing bracket is left for the next round. One of the wrong sort passes here but is
        // refused there, where a value or a name is expected.
        in.Skip();
        if (*in.at == ',')
            ++in.at;
        else if (*in.at != '}' && *in.at != ']')
            in.Unexpected("a comma");
    }
    in.Skip();
    if (in.at < in.end) in.Unexpected("the end");
}

std::string ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    // Opened at its end, so the position is the size. A failed open gives -1 and takes the same
    // error path as a bad size.
    const std::streamoff size = file ? std::streamoff(file.tellg()) : -1;
    std::string text;
    // A folder opens too, with a size that cannot be.
    if (size < 0 || size > std::streamoff(1) << 40) Raise(path.string() + ": cannot be read");
    text.resize(size_t(size));
    file.seekg(0);
    if (!file.read(text.data(), size)) Raise(path.string() + ": cannot be read");
    return text;
}

JsonDocument JsonDocument::Read(const std::filesystem::path& path, std::string name) {
    return JsonDocument(ReadFile(path), name.empty() ? path.string() : std::move(name));
}

const std::string& Json::File() const {
    // A reference is returned, so a handle without a document needs a string that outlives the
    // call.
    static const std::string none;
    return m_Data ? m_Data->files[m_Node ? m_Node->file : 0] : none;
}

void Json::Fail(const std::string& message) const { Raise(File() + ":" + std::to_string(Line()) + ": " + message); }

// The gate before the getters: a missing value gives false and leads to the caller's default,
// another kind throws. An explicit null is another kind, not a missing value.
bool Json::Expect(Kind kind, const char* name) const {
    if (!m_Node) return false;
    if (m_Node->kind != kind) Fail(std::string(name) + " should stand here, not " + KindNames[int(m_Node->kind)]);
    return true;
}

bool Json::Bool(bool other) const { return Expect(Kind::Bool, "true or false") ? m_Node->isTrue : other; }
std::string_view Json::Text(std::string_view other) const { return Expect(Kind::Text, "text") ? Raw() : other; }

template <class T>
T Json::ReadInteger(T other) const {
    if (!Expect(Kind::Number, "a whole number")) return other;
    const std::string_view raw = Raw();
    T value{};
    auto [end, error] = std::from_chars(raw.data(), raw.data() + raw.size(), value);
    // The whole number must be used up: for "1e3" the conversion succeeds but stops behind the 1,
    // and the slower way below takes over.
    if (error == std::errc() && end == raw.data() + raw.size()) return value;
    // 1e3 and 2.0 are whole too
    const double number = Number();
    if (number != std::floor(number)) Fail("a whole number should stand here, not " + std::string(raw));
    // The largest 64-bit integers have no exact double, so the bound is the power of two above
    // them and is itself excluded.
    constexpr double limit = std::is_signed_v<T> ? 0x1p63 : 0x1p64;
    // Plain digits that failed above are out of range even if the double looks fine:
    // -9223372036854775809 rounds to exactly -0x1p63 and would pass the comparisons.
    if (number >= limit || number < (std::is_signed_v<T> ? -limit : 0) ||
        raw.find_first_of(".eE") == std::string_view::npos)
        Fail(std::string(raw) + " lies outside the range");
    return T(number);
}

int64_t Json::Integer(int64_t other) const { return ReadInteger(other); }
uint64_t Json::Unsigned(uint64_t other) const { return ReadInteger(other); }

template <class T>
T Json::ReadFloat(T other) const {
    if (IsText()) { // how the writer puts what JSON has no number for
        if (Raw() == "Infinity") return std::numeric_limits<T>::infinity();
        if (Raw() == "-Infinity") return -std::numeric_limits<T>::infinity();
        if (Raw() == "NaN") return std::numeric_limits<T>::quiet_NaN();
    }
    if (!Expect(Kind::Number, "a number")) return other;
    const std::string_view raw = Raw();
    T value{};
    if (std::from_chars(raw.data(), raw.data() + raw.size(), value).ec == std::errc()) return value;
    // Too small to be told from zero, or too large.
    const size_t exponent = raw.find_first_of("eE");
    // The conversion reports both cases with one error, so the spelling decides: 1e-400 becomes 0,
    // 1e400 throws. Without an exponent, a leading zero means tiny.
    if (exponent == std::string_view::npos ? raw.starts_with("0") || raw.starts_with("-0") : raw[exponent + 1] == '-')
        return 0;
    Fail(std::string(raw.substr(0, 40)) + " lies outside the range");
}

double Json::Number(double other) const { return ReadFloat(other); }
float Json::Float(float other) const { return ReadFloat(other); }

std::string_view Json::Key() const {
    return m_Node ? std::string_view(m_Data->text).substr(m_Node->key, m_Node->keyLength) : std::string_view();
}

// An empty container's `next` is the node right behind it, so both ends meet. Plain and missing
// values give an empty range too, so looping over them does nothing.
Json::Walker Json::begin() const {
    if (!IsList() && !IsObject()) return end();
    return {m_Data, m_Node + 1};
}

Json::Walker Json::end() const { return {m_Data, m_Node ? m_Data->nodes.data() + m_Node->next : nullptr}; }

// Compares names one by one. A missing member gives an empty handle, on which a further lookup is
// again missing, so chains of lookups need no checks between.
Json Json::operator[](std::string_view member) const {
    if (Expect(Kind::Object, "an object"))
        for (Json item : *this)
            if (item.Key() == member) return item;
    return {};
}

// Counts `index` down to zero while walking. A negative or too large index gives a missing value.
Json Json::operator[](int index) const {
    if (Expect(Kind::List, "a list") && index >= 0)
        for (Json item : *this)
            if (index-- == 0) return item;
    return {};
}

// Writing

void JsonWriter::NewLine() {
    if (!m_IsPretty) return;
    if (m_OnOneLine) {
        // A space follows a comma but not an opening bracket, giving [1, 2].
        if (m_Text.back() == ',') m_Text += ' ';
        return;
    }
    m_Text += '\n';
    m_Text.append(size_t(m_Depth) * 2, ' ');
}

// Runs before every name and value. A value behind its name needs nothing, as `Key` has already
// placed the comma; nor does the outermost value. The exchanges read and clear each flag in one
// step.
void JsonWriter::Separate() {
    if (std::exchange(m_HasKey, false) || m_Depth == 0) return;
    if (!std::exchange(m_IsFirst, false)) m_Text += ',';
    NewLine();
}

JsonWriter& JsonWriter::Key(std::string_view key) {
    Separate();
    Quote(key);
    m_Text += m_IsPretty ? ": " : ":";
    m_HasKey = true;
    return *this;
}

void JsonWriter::Begin(char bracket, bool isOnOneLine) {
    // Must come before the depth and flags change, as the comma and indent belong to the parent.
    Separate();
    m_Text += bracket;
    ++m_Depth;
    // Once above zero, this grows with each nested container too, so everything inside stays on
    // the line until the outermost one ends.
    if (m_OnOneLine || isOnOneLine) ++m_OnOneLine;
    m_IsFirst = true;
}

void JsonWriter::End(char bracket) {
    // Lowered first, so that the closing bracket is indented like the line that opened it.
    --m_Depth;
    // Still first means empty, which is written as [] without a break. Clearing the flag makes the
    // parent put a comma before its next item.
    if (!std::exchange(m_IsFirst, false)) NewLine();
    if (m_OnOneLine) --m_OnOneLine;
    m_Text += bracket;
}

void JsonWriter::Raw(std::string_view json) {
    Separate();
    m_Text += json;
}

void JsonWriter::Text(std::string_view text) {
    Separate();
    Quote(text);
}

// Copies unescaped stretches in one go: for a"b it appends a, then the escaped quote, then b as
// the rest after the loop.
void JsonWriter::Quote(std::string_view text) {
    m_Text += '"';
    size_t from = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        // Unsigned, so that UTF-8 bytes from 0x80 up are not taken for negative control
        // characters.
        const unsigned char c = text[i];
        if (c >= 0x20 && c != '"' && c != '\\') continue;
        m_Text.append(text, from, i - from);
        from = i + 1;
        if (c == '"' || c == '\\') {
            m_Text += '\\';
            m_Text += char(c);
        } else if (c == '\n')
            m_Text += "\\n";
        else if (c == '\t')
            m_Text += "\\t";
        else if (c == '\r')
            m_Text += "\\r";
        else {
            static constexpr char digits[] = "0123456789abcdef";
            m_Text += "\\u00";
            m_Text += digits[c >> 4];
            m_Text += digits[c & 15];
        }
    }
    m_Text.append(text, from);
    m_Text += '"';
}

// Numbers are copied digit by digit from the source, while texts, held without escapes, are quoted
// anew. A missing value is written as null, so a name already written still gets a value.
void JsonWriter::Value(Json value) {
    switch (value.Is()) {
    case Json::Kind::Missing:
    case Json::Kind::Null: return Null();
    case Json::Kind::Bool: return Bool(value.Bool());
    case Json::Kind::Number: return Raw(value.Raw());
    case Json::Kind::Text: return Text(value.Text());
    case Json::Kind::List:
        BeginList();
        for (const Json item : value) Value(item);
        return EndList();
    case Json::Kind::Object:
        BeginObject();
        for (const Json item : value) Key(item.Key()), Value(item);
        return EndObject();
    }
}

template <class T>
void JsonWriter::Number(T value) {
    // JSON has no such numbers, so they go out as the words that `ReadFloat` turns back.
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(value)) return Text(std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity");
    char digits[32];
    Raw({digits, size_t(std::to_chars(digits, std::end(digits), value).ptr - digits)});
}

void JsonWriter::Integer(int64_t value) { Number(value); }
void JsonWriter::Unsigned(uint64_t value) { Number(value); }
void JsonWriter::Float(float value) { Number(value); }
void JsonWriter::Float(double value) { Number(value); }

}
