/*
 * Turns UTF-8 text with colour tags into glyphs placed on lines. `Build` takes the text through
 * stages: `Read` strips tags into signs, `Shape` has HarfBuzz turn runs of signs into glyphs,
 * `FindBreaks` marks where a wrapped line may begin, and a last loop cuts the glyphs into lines.
 * Each stage refers to signs by index, which is how a glyph finds its source byte and colour.
 * `BuildToFit` repeats `Build` at different sizes and reads `s_HasSplitWord` after each one. The
 * working buffers and that flag are static and shared by every layout, so one build has to finish
 * before the next begins.
 */
#include "engine/ui/TextLayout.h"
#include "engine/ui/Font.h"
#include "engine/ui/FontFace.h"

#include <charconv>
#include <hb.h>
#include <unicode/ubrk.h>
#include <unicode/utext.h>

namespace engine {
namespace {

// Names must be lower case here, since `ParseColor` lowers only the text it compares with them.
// Values are RRGGBB without alpha.
constexpr std::pair<std::string_view, uint32_t> ColorNames[] = {
    {"aqua", 0x00FFFF},      {"black", 0x000000},   {"blue", 0x0000FF},    {"brown", 0xA52A2A},  {"cyan", 0x00FFFF},
    {"darkblue", 0x0000A0},  {"fuchsia", 0xFF00FF}, {"gray", 0x808080},    {"green", 0x008000},  {"grey", 0x808080},
    {"lightblue", 0xADD8E6}, {"lime", 0x00FF00},    {"magenta", 0xFF00FF}, {"maroon", 0x800000}, {"navy", 0x000080},
    {"olive", 0x808000},     {"orange", 0xFFA500},  {"purple", 0x800080},  {"red", 0xFF0000},    {"silver", 0xC0C0C0},
    {"teal", 0x008080},      {"white", 0xFFFFFF},   {"yellow", 0xFFFF00}};

/// Decodes the code point at `at` and advances; bad bytes give a replacement.
char32_t DecodeUtf8(std::string_view text, size_t& at) {
    const uint8_t first = uint8_t(text[at++]);
    if (first < 0x80) return first;
    // How many continuation bytes the lead byte announces; the mask below then keeps its payload
    // bits. E2 82 AC: `more` is 2, E2 leaves 2, then 2 << 6 | 2 is 0x82, and 0x82 << 6 | 0x2C is
    // 0x20AC, the euro sign.
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    char32_t sign = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        // The offending byte is not consumed, so the next call starts with it and a cut-off
        // sequence can't swallow a good letter.
        if (at >= text.size() || (uint8_t(text[at]) & 0xC0) != 0x80) return 0xFFFD;
        sign = sign << 6 | (uint8_t(text[at++]) & 0x3F);
    }
    // A stray continuation byte also ends here, one byte consumed.
    return more ? sign : 0xFFFD;
}

/// The length of the tag that begins here; 0 when this is no tag. "a < b" and "<3" are text.
size_t TagLength(std::string_view text) {
    // The caller has already checked that `text` begins with '<'. The shortest tag has three
    // bytes, like "<b>".
    if (text.size() < 3 || !(std::isalpha(uint8_t(text[1])) || text[1] == '/' || text[1] == '#')) return 0;
    // Another '<' or a line break before the '>' means the first '<' was plain text.
    for (size_t i = 2; i < text.size() && text[i] != '<' && text[i] != '\n'; ++i)
        if (text[i] == '>') return i + 1;
    return 0;
}

/// The text as it is drawn. Each sign remembers its byte in the source and its colour.
struct Signs {
    struct Sign {
        char32_t sign;
        uint32_t letter;
        uint32_t color;
    };
    std::vector<Sign> signs;
    std::u16string units;         ///< for finding line ends
    std::vector<uint32_t> signAt; ///< sign of each unit
    std::vector<bool> canBreak;   ///< a line may begin with this sign
    // Colour indices of the open tags; the bottom entry stays, so `back()` is valid at any time.
    std::vector<uint32_t> stack;
};

void Read(std::string_view text, bool hasTags, Signs& into, std::vector<Color>& colors) {
    into.signs.clear();
    // Index 0 stands for the text's own colour, and the placeholder in `colors` makes parsed
    // colours start at 1.
    into.stack.assign(1, 0);
    colors.assign(1, Color::White);
    for (size_t at = 0; at < text.size();) {
        if (text[at] == '<' && hasTags)
            if (const size_t length = TagLength(text.substr(at))) {
                std::string_view tag = text.substr(at + 1, length - 2);
                at += length;
                if (tag == "/color") {
                    // A surplus closing tag is dropped rather than emptying the stack.
                    if (into.stack.size() > 1) into.stack.pop_back();
                } else if (tag.starts_with("color=")) {
                    const std::optional<Color> color = TextLayout::ParseColor(tag.substr(6));
                    if (color) colors.push_back(*color);
                    // An unreadable colour repeats the current one, so that its closing tag
                    // removes this entry and not that of an outer tag.
                    into.stack.push_back(color ? uint32_t(colors.size() - 1) : into.stack.back());
                }
                continue;
            }
        const uint32_t letter = uint32_t(at);
        const char32_t sign = DecodeUtf8(text, at);
        // Other control characters vanish: "\r\n" gives a single line break.
        if (sign >= 32 || sign == '\n')
            into.signs.push_back({sign, letter, into.stack.back()});
        else if (sign == '\t')
            into.signs.push_back({' ', letter, into.stack.back()});
    }
}

void FindBreaks(Signs& signs) {
    // Indexed by sign, and made anew for each text because the buffer is reused.
    signs.canBreak.assign(signs.signs.size() + 1, false);
    bool isPlain = true;
    for (const Signs::Sign& s : signs.signs) isPlain &= s.sign < 0x2E80;
    if (isPlain) { // most texts: after spaces and hyphens inside words
        for (size_t i = 1; i < signs.signs.size(); ++i) {
            const char32_t before = signs.signs[i - 1].sign, sign = signs.signs[i].sign;
            // A break comes after the last space of a run. In "well-known" a line may begin with
            // the 'k', but "3-4" and " -x" stay whole: the first has a digit after the hyphen, the
            // second a space before it.
            signs.canBreak[i] = (before == ' ' && sign != ' ') ||
                                (before == '-' && i > 1 && signs.signs[i - 2].sign != ' ' && sign > '9');
        }
        return;
    }
    signs.units.clear();
    signs.signAt.clear();
    for (size_t i = 0; i < signs.signs.size(); ++i) {
        const char32_t sign = signs.signs[i].sign;
        if (sign >= 0x10000) {
            // 0xD7C0 is 0xD800 less the 0x40 that taking 0x10000 off the sign would remove.
            // U+1F600 gives 0xD7C0 + 0x7D = 0xD83D, then 0xDE00. Both units get an entry in
            // `signAt`, which keeps it as long as `units`.
            signs.units += char16_t(0xD7C0 + (sign >> 10));
            signs.signAt.push_back(uint32_t(i));
            signs.units += char16_t(0xDC00 + (sign & 0x3FF));
        } else
            signs.units += char16_t(sign);
        signs.signAt.push_back(uint32_t(i));
    }
    UErrorCode status = U_ZERO_ERROR;
    static UBreakIterator* const breaks = ubrk_open(UBRK_LINE, "", nullptr, 0, &status);
    // Without an iterator no break is marked, and lines are cut wherever the width runs out.
    if (!breaks) return;
    ubrk_setText(breaks, signs.units.data(), int32_t(signs.units.size()), &status);
    // ICU reports offsets in UTF-16 units, hence the way through `signAt`. The boundaries at the
    // start and the end of the text begin no new line and are left out.
    for (int32_t at = ubrk_first(breaks); at != UBRK_DONE; at = ubrk_next(breaks))
        if (at > 0 && size_t(at) < signs.signAt.size()) signs.canBreak[signs.signAt[at]] = true;
}

/// A glyph before lines are made.
struct Shaped {
    // Null for a line break, which has no glyph but ends the line.
    FontFace* face;
    // `sign` is HarfBuzz's cluster: several glyphs may share one, and a ligature carries that of
    // one of its signs.
    uint32_t index, sign;
    float x, advance;
};

void Shape(const Signs& signs, Font& font, float size, std::vector<Shaped>& shaped) {
    static hb_buffer_t* const buffer = hb_buffer_create();
    shaped.clear();
    for (size_t begin = 0; begin < signs.signs.size();) {
        if (signs.signs[begin].sign == '\n') {
            shaped.push_back({nullptr, 0, uint32_t(begin), 0, 0});
            ++begin;
            continue;
        }
        // Signs of one face in a row; spaces and combining marks stay with what stands before them.
        FontFace& face = font.FaceFor(signs.signs[begin].sign);
        size_t end = begin;
        hb_buffer_clear_contents(buffer);
        for (; end < signs.signs.size() && signs.signs[end].sign != '\n'; ++end) {
            const char32_t sign = signs.signs[end].sign;
            // The first sign is taken whether or not its face has it, so each run holds at least
            // one sign and the outer loop moves on.
            if (end > begin && !(sign == ' ' && face.Has(' ')) && &font.FaceFor(sign) != &face) break;
            // The cluster value is the sign's index, which HarfBuzz hands back with each glyph.
            hb_buffer_add(buffer, sign, uint32_t(end));
        }
        hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
        // Derives script, direction and language from the signs in the buffer, so it must follow
        // the adding and precede the shaping.
        hb_buffer_guess_segment_properties(buffer);
        hb_shape(face.shaper, buffer, nullptr, 0);
        unsigned count;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, nullptr);
        const float scale = size * face.unit;
        for (unsigned i = 0; i < count; ++i)
            shaped.push_back({&face, infos[i].codepoint, infos[i].cluster, positions[i].x_offset * scale,
                              positions[i].x_advance * scale});
        begin = end;
    }
}

}

std::optional<Color> TextLayout::ParseColor(std::string_view text) {
    if (text.size() >= 2 && (text.front() == '"' || text.front() == '\'')) text = text.substr(1, text.size() - 2);
    uint32_t value = 0;
    if (text.starts_with('#')) {
        text.remove_prefix(1);
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
        // All of the text must be digits: "12345G" stops at the G and is refused, as are other
        // lengths than six and eight.
        if (error != std::errc() || end != text.data() + text.size() || (text.size() != 6 && text.size() != 8))
            return {};
        // Alpha goes into the lowest byte: FF8000 becomes FF8000FF, opaque orange.
        if (text.size() == 6) value = value << 8 | 0xFF;
    } else {
        const auto* name = std::ranges::find_if(ColorNames, [&](const auto& entry) {
            return std::ranges::equal(entry.first, text, [](char a, char b) { return a == std::tolower(uint8_t(b)); });
        });
        if (name == std::end(ColorNames)) return {};
        value = name->second << 8 | 0xFF;
    }
    return Color{float(value >> 24) / 255, float(value >> 16 & 255) / 255, float(value >> 8 & 255) / 255,
                 float(value & 255) / 255};
}

/// The last `Build` had to break a line inside a word, or left one sign of a script without spaces alone on the last.
static bool s_HasSplitWord = false;

void TextLayout::Build(std::string_view text, const Style& style) {
    static Signs signs; // keep their memory from text to text
    static std::vector<Shaped> shaped;
    glyphs.clear();
    lines.clear();
    size = {};
    s_HasSplitWord = false;

    // The main face sets the height of all lines, so a sign from another face doesn't push lines
    // apart.
    FontFace& face = style.font->MainFace();
    const float lineHeight = (face.ascent + face.descent) * style.size;
    Read(text, style.hasTags, signs, colors);
    Shape(signs, *style.font, style.size, shaped);
    const bool isWrapped = style.wrapWidth > 0;
    if (isWrapped) FindBreaks(signs);

    // An index past the last sign gives the text's length, which closes the last line.
    const auto letterAt = [&](size_t sign) {
        return sign < signs.signs.size() ? signs.signs[sign].letter : uint32_t(text.size());
    };
    const auto isSpace = [&](const Shaped& s) { return s.face && signs.signs[s.sign].sign == ' '; };
    constexpr char32_t FirstWide = 0x2E80; // Chinese and Japanese
    bool continues = false;                // the line before it
    // `<=` gives an empty text one line, and "a\n" a second, empty one.
    for (size_t begin = 0; begin <= shaped.size();) {
        // A line ends at a line break, or where the next word would leave the width.
        size_t end = begin, lastBreak = begin;
        float x = 0, width = 0;
        for (; end < shaped.size() && shaped[end].face; ++end) {
            const Shaped& glyph = shaped[end];
            if (isWrapped) {
                // Glyphs that share a sign are never parted.
                if (end > begin && signs.canBreak[glyph.sign] && shaped[end - 1].sign != glyph.sign) lastBreak = end;
                // Spaces may hang over the edge. The first glyph is taken even when it is too
                // wide, or the loop would make empty lines forever.
                if (!isSpace(glyph) && end > begin && x + glyph.advance > style.wrapWidth + 0.01f) {
                    // With a width of 100 and 20 per glyph, "ab cdef" overflows at the 'e' (120).
                    // The line goes back to the 'c' and holds "ab ", with width 40 and advance 60.
                    if (lastBreak > begin) end = lastBreak;
                    s_HasSplitWord |= lastBreak == begin;
                    break;
                }
            }
            x += glyph.advance;
        }
        const bool isAtLineBreak = end < shaped.size() && !shaped[end].face;
        Line line{uint32_t(glyphs.size()),
                  0,
                  letterAt(begin < shaped.size() ? shaped[begin].sign : signs.signs.size()),
                  letterAt(end < shaped.size() ? shaped[end].sign : signs.signs.size()),
                  0,
                  0,
                  0};
        // Measured anew, because the search above may have run past the line's end.
        x = 0;
        for (size_t i = begin; i < end; ++i) {
            const Shaped& glyph = shaped[i];
            const Signs::Sign& sign = signs.signs[glyph.sign];
            glyphs.push_back({glyph.face, glyph.index, x + glyph.x, sign.letter, sign.color});
            x += glyph.advance;
            if (!isSpace(glyph)) width = x;
        }
        line.glyphCount = uint32_t(glyphs.size()) - line.firstGlyph;
        line.width = width;
        line.advance = x;
        // Spacing stretches the distance between lines, not the first line. With size 20, ascent
        // 0.8, descent 0.2 and spacing 1.5 the baselines are 16 and 46, and two lines are 50 high.
        line.baseline = float(lines.size()) * lineHeight * style.lineSpacing + face.ascent * style.size;
        lines.push_back(line);
        size.x = std::max(size.x, width);
        if (end >= shaped.size() && !isAtLineBreak) {
            // `continues` leaves out a lone sign that the text itself put on its own line.
            s_HasSplitWord |= continues && end == begin + 1 && signs.signs[shaped[begin].sign].sign >= FirstWide;
            break;
        }
        continues = !isAtLineBreak;
        // A line break is skipped; after a wrap the glyph that didn't fit begins the next line.
        begin = isAtLineBreak ? end + 1 : end;
    }
    size.y = lineHeight * (1 + float(lines.size() - 1) * style.lineSpacing);
}

float TextLayout::BuildToFit(std::string_view text, Style style, Vector2 box, float smallest) {
    // Each try leaves its layout in place, so the last call decides what the caller sees.
    const auto fits = [&](float candidate) {
        style.size = candidate;
        Build(text, style);
        return size.x <= box.x + 0.5f && size.y <= box.y + 0.5f && !s_HasSplitWord;
    };
    if (fits(style.size)) return style.size;
    // Halves the range of whole sizes. From 10 to 28, if 21 is the largest that fits: 19 fits, 23
    // doesn't, 21 fits, 22 doesn't.
    int low = int(smallest), high = int(std::ceil(style.size)); // low is taken as it comes, high is too large
    while (high - low > 1) (fits(float((low + high) / 2)) ? low : high) = (low + high) / 2;
    // The last try may have been too large, so the chosen size is built again. Its result is
    // ignored: the smallest size stands even if it overflows.
    fits(float(low));
    return float(low);
}

float TextLayout::XOf(const Line& line, uint32_t letter) const {
    // A byte without a glyph of its own, such as one inside a tag, gives the next glyph's place;
    // one past the last glyph gives the line's end, spaces included.
    for (uint32_t i = line.firstGlyph; i < line.firstGlyph + line.glyphCount; ++i)
        if (glyphs[i].letter >= letter) return glyphs[i].x;
    return line.advance;
}

}
