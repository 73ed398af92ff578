/*
 * Builds text layouts without a canvas or a scene and checks glyph counts, colours, line breaks,
 * font fallback and shrinking. Widths are measured from the default font first or follow from the
 * font size, so the expectations do not hang on one font's exact metrics. Line borders are byte
 * offsets into the source text, which lets a test cut the lines out of the string it passed in.
 */
#include "engine/ui/Font.h"
#include "engine/ui/FontFace.h"
#include "engine/ui/TextLayout.h"

using engine::TextLayout;

namespace {

// The default wrapWidth of 0 sets no limit, which gives a text's natural size.
TextLayout Lay(std::string_view text, float wrapWidth = 0, float size = 20) {
    TextLayout layout;
    layout.Build(text, {.font = engine::Font::Default().Get(), .size = size, .wrapWidth = wrapWidth});
    return layout;
}

/// The text that is drawn, a line after the other.
std::string Lines(std::string_view text, const TextLayout& layout) {
    // The text has to be the one the layout was built from, as the offsets point into it. An empty
    // line shows as a lone bar.
    std::string lines;
    for (const TextLayout::Line& line : layout.lines)
        lines += "|" + std::string(text.substr(line.firstLetter, line.endLetter - line.firstLetter));
    return lines;
}

}

TEST(Texts, DoNotDrawTags) {
    // Line ends make no glyph, but spaces do: "a<b <3 x>y" counts ten. An unknown colour name and
    // a closing tag too many are swallowed without adding a colour.
    const struct {
        const char* text;
        size_t glyphs;
        int colors;
    } cases[] = {{"abc\n\rdef", 6, 0},
                 {"<color=red>ab</color>c", 3, 1},
                 {"<color=#00FF00>a<color=#FF8000FF>b</color>c</color>d", 4, 2},
                 {"<b>a</b><size=30>b", 2, 0},
                 {"a<b <3 x>y", 10, 0}, // no tags
                 {"<color=nosuch>a</color>b</color>c", 3, 0},
                 {"a\xFF\xC3", 3, 0}, // damaged bytes show as such
                 {"", 0, 0}};
    for (const auto& c : cases) {
        const TextLayout layout = Lay(c.text);
        EXPECT_EQ(layout.glyphs.size(), c.glyphs) << c.text;
        // The first entry is the text's own colour, so it is taken off. The cast keeps the
        // subtraction signed.
        EXPECT_EQ(int(layout.colors.size()) - 1, c.colors) << c.text;
        EXPECT_GE(layout.lines.size(), 1u);
    }
    const TextLayout nested = Lay("<color=#00FF00>a<color=red>b</color>c</color>d");
    // Closing the inner tag returns to the outer colour's own index rather than adding it a second
    // time.
    EXPECT_EQ(nested.glyphs[2].color, nested.glyphs[0].color);
    EXPECT_EQ(nested.glyphs[3].color, 0u);
    EXPECT_EQ(nested.colors[nested.glyphs[1].color], engine::Color::Red);
}

TEST(Texts, BreakLinesWhereWordsEnd) {
    const float word = Lay("wordy").size.x;
    // The space at a break stays with the line before it. A word wider than the line is cut
    // between letters: 1.1 words hold just five. Chinese may break between signs, four to a line
    // at 4.5 times the size. A final line end opens an empty line.
    const struct {
        const char* text;
        float width;
        const char* lines;
    } cases[] = {{"wordy wordy wordy", word * 2.3f, "|wordy wordy |wordy"},
                 {"wordy\n\nwordy", word * 9, "|wordy||wordy"},
                 {"wordywordy", word * 1.1f, "|wordy|wordy"},
                 {"你好世界你好世界", 20 * 4.5f, "|你好世界|你好世界"},
                 {"wordy\n", word * 9, "|wordy|"}};
    for (const auto& c : cases) EXPECT_EQ(Lines(c.text, Lay(c.text, c.width)), c.lines);
}

TEST(Texts, FindEveryCodePointInAFallbackFont) {
    // Index 0 is a font's sign for a missing glyph. The loop may take the member straight from the
    // temporary layout: binding to it keeps the whole layout alive until the loop ends.
    for (const char* text : {"Привет", "你好", "こんにちは", "안녕", "€¥£ÄÖß"})
        for (const TextLayout::Glyph& glyph : Lay(text).glyphs) EXPECT_NE(glyph.index, 0u) << text;
    // An unknown name must still yield a usable font, not null.
    EXPECT_GT(engine::Font::Find("No such font")->MainFace().ascent, 0.5f);
}

TEST(Texts, ShrinkToFit) {
    const engine::Vector2 natural = Lay("A long title for a small button", 0, 40).size;
    TextLayout layout;
    const TextLayout::Style style{.font = engine::Font::Default().Get(), .size = 40};
    // Half the room in both directions needs half the size, 40 / 2 = 20.
    EXPECT_NEAR(layout.BuildToFit("A long title for a small button", style, natural * 0.5f, 8), 20, 1);
    EXPECT_LE(layout.size.x, natural.x * 0.5f + 1);
    // Size 8 is the floor: it is returned even where the text does not fit.
    EXPECT_EQ(layout.BuildToFit("A long title for a small button", style, {10, 10}, 8), 8);
    const TextLayout::Style wrapped{.font = engine::Font::Default().Get(), .size = 20, .wrapWidth = 150};
    // Eight full-width signs at size 20 take about 160, more than the 150 there are. Two lines
    // would fit the height, but the size has to drop towards 150 / 8 = 18.75 so that one line is
    // enough.
    EXPECT_GT(layout.BuildToFit("幸運のルーレット", wrapped, {150, 60}, 8), 16);
    EXPECT_EQ(layout.lines.size(), 1u) << "no sign alone on a second line";
}
