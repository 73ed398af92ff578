/*
 * Lays out a string for its rectangle and paints it as one quad per letter from the atlas pages.
 * Layout, PreferredSize and Measure each keep their last result, and SetText marks all of them
 * stale with a width of -1. Draw first calls Layout, then works out one tint per colour of the
 * layout, and finally runs DrawLetters for the shadow and the letters. DrawLetters and LineStart
 * read m_Layout directly, so they depend on that earlier call.
 */
#include "engine/ui/Text.h"
#include "engine/core/Describe.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasPainter.h"
#include "engine/ui/FontFace.h"
#include "engine/ui/LegibleText.h"

// LineStart computes with these numbers: the remainder by three is the column and the quotient is
// the row, so the order must stay.
ENGINE_DESCRIBE_ENUM(engine::TextAnchor) {
    type.values = {{"UpperLeft", 0},   {"UpperCenter", 1}, {"UpperRight", 2},  {"MiddleLeft", 3}, {"MiddleCenter", 4},
                   {"MiddleRight", 5}, {"LowerLeft", 6},   {"LowerCenter", 7}, {"LowerRight", 8}};
}
ENGINE_DESCRIBE(engine::Text) {
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_Font);
    ENGINE_FIELD(m_FontSize);
    ENGINE_FIELD(m_SmallestSize);
    ENGINE_FIELD(m_LineSpacing);
    ENGINE_FIELD(m_Shadow);
    ENGINE_FIELD(m_Alignment);
    ENGINE_FIELD(m_IsWrapped);
    ENGINE_FIELD(m_HasTags);
    type.Operation("SetText", &Text::SetText);
}

namespace engine {
namespace {

constexpr float LargestPicture = 160; ///< pixels; letters beyond it are stretched

/// A size to draw letters at while they grow and shrink: few steps, none too small.
float Stepped(float pixels) { return std::exp2(std::ceil(std::log2(std::max(pixels, 4.0f)) * 3 - 0.01f) / 3); }

}

void Text::SetText(std::string text) {
    if (text == m_Text) return;
    m_Text = std::move(text);
    // No rectangle is -1 wide, so each stored result fails its next comparison and is built again.
    m_Width = m_Preferred.x = m_Full.x = -1;
}

static float s_LegibleSize = 0; ///< canvas units

void SetLegibleTextSize(float size) { s_LegibleSize = size; }

/// Before it shrinks to fit.
static float WantedSize(const Text& text) {
    // Raises small text to the legible size, except on World canvases or without a canvas: with a
    // legible size of 14, a 10 becomes 14 on a screen canvas and stays 10 in the world.
    if (text.FontSize() >= s_LegibleSize) return text.FontSize();
    const Ref<Canvas> canvas = Canvas::Of(text.Sceneling());
    return canvas && canvas->Mode() != CanvasMode::World ? s_LegibleSize : text.FontSize();
}

TextLayout::Style Text::Style(float wrapWidth) const {
    static const Held<engine::Font> standard = engine::Font::Default();
    return {m_Font ? m_Font.Get() : standard.Get(), WantedSize(*this), m_LineSpacing, m_HasTags, wrapWidth};
}

const TextLayout& Text::Layout() const {
    const Vector2 size = Rectangle().Size();
    // The height counts only once m_SmallestSize allows shrinking.
    if (m_Width == size.x && (m_Height == size.y || m_SmallestSize <= 0)) return m_Layout;
    // A wrap width of zero stands for no wrapping, so a collapsed rectangle asks for 1 instead.
    const TextLayout::Style style = Style(m_IsWrapped ? std::max(size.x, 1.0f) : 0);
    // Text that was raised to the legible size may shrink too, but not below the font size it was
    // given.
    if (m_SmallestSize > 0 || style.size > m_FontSize)
        m_DrawnSize = m_Layout.BuildToFit(m_Text, style, size, m_SmallestSize > 0 ? m_SmallestSize : m_FontSize);
    else {
        // Here style.size equals m_FontSize, because WantedSize never returns less and a larger
        // one took the branch above.
        m_Layout.Build(m_Text, style);
        m_DrawnSize = m_FontSize;
    }
    m_Width = size.x;
    m_Height = size.y;
    return m_Layout;
}

Vector2 Text::PreferredSize() const {
    if (m_Preferred.x < 0) {
        static TextLayout layout; // only for its size
        layout.Build(m_Text, Style(0));
        m_Preferred = layout.size;
    }
    return m_Preferred;
}

LayoutSize Text::Measure(int axis) const {
    // The width is that of the unwrapped text. The height below depends on the current width of
    // the rectangle, so the width has to be settled before the height is measured.
    if (axis == 0) return {.preferred = std::ceil(PreferredSize().x)};
    if (m_SmallestSize <= 0) return {.preferred = std::ceil(Layout().size.y)};
    // What shrinks to fit still wants the room for its full size.
    const float width = Rectangle().Width();
    // m_Full.x is the width that the height in m_Full.y was measured for.
    if (m_Full.x != width) {
        static TextLayout layout;
        layout.Build(m_Text, Style(m_IsWrapped ? std::max(width, 1.0f) : 0));
        m_Full = {width, layout.size.y};
    }
    return {.preferred = std::ceil(m_Full.y)};
}

Vector2 Text::LineStart(const TextLayout::Line& line) const {
    const Rect rect = Rectangle().LocalRect();
    // LowerCenter is 7, which gives column 0.5 and row 1. In a rectangle 100 high, a text 40 high
    // then has its top 40 above the lower edge, so its bottom rests on that edge.
    const float column = float(int(m_Alignment) % 3) / 2, row = float(int(m_Alignment) / 3) / 2;
    return {rect.x + (rect.width - line.width) * column,
            rect.y + rect.height - (rect.height - m_Layout.size.y) * row - line.baseline};
}

void Text::Draw(CanvasPainter& painter) const {
    if (m_Text.empty()) return;
    const TextLayout& layout = Layout();
    if (layout.glyphs.empty()) return;
    const Color color = DrawnColor();
    static std::vector<uint32_t> tints;
    tints.resize(layout.colors.size());
    for (size_t i = 0; i < tints.size(); ++i) {
        const Color& own = layout.colors[i];
        // Entry 0 is the widget's own colour. The others come from the layout and keep their hue,
        // but take over the widget's opacity so that the whole text fades together.
        tints[i] = painter.Tint(i ? Color{own.r, own.g, own.b, own.a * color.a} * Tint() : color);
    }
    // The top byte is the opacity.
    if (!(tints[0] >> 24)) return;
    if (m_Shadow > 0) {
        static std::vector<uint32_t> shadow;
        // It fades faster than the letters, which would darken over it.
        shadow.resize(tints.size());
        // Opacity enters squared: at 0.5 the shadow is down to 0.25 of its strength.
        for (size_t i = 0; i < tints.size(); ++i)
            shadow[i] = painter.Tint({0, 0, 0, m_Shadow * color.a * color.a * Tint().a * (i ? layout.colors[i].a : 1)});
        const float far = std::max(m_DrawnSize * 0.05f, 1.2f);
        // Three faint copies, straight below and to both sides, go down before the letters so that
        // they lie beneath them.
        for (const Vector2 offset : {Vector2{0, -far}, {far * 0.7f, -far * 0.7f}, {-far * 0.7f, -far * 0.7f}})
            DrawLetters(painter, offset, shadow);
    }
    DrawLetters(painter, {}, tints);
}

void Text::DrawLetters(CanvasPainter& painter, Vector2 offset, std::span<const uint32_t> tints) const {
    const TextLayout& layout = m_Layout;
    const float pixels = m_DrawnSize * painter.PixelsPerUnit();
    const bool isExact = painter.IsAligned() && pixels <= LargestPicture;
    // Scaled letters use three sizes per doubling, so an animation reuses pictures: 17 and 20
    // pixels both take the one of size 20, stretched to fit by toUnits.
    const int size = std::max(1, int(std::round(std::min(LargestPicture, isExact ? pixels : Stepped(pixels)))));
    const float scale = painter.PixelsPerUnit(), toUnits = m_DrawnSize / float(size);

    for (const TextLayout::Line& line : layout.lines) {
        const Vector2 start = LineStart(line) + offset;
        // The box is widened by a letter size, since letters may reach beyond the start, end and
        // baseline of their line.
        if (painter.IsHidden(
                {start.x - m_DrawnSize, start.y - m_DrawnSize, line.width + 2 * m_DrawnSize, 2.5f * m_DrawnSize}))
            continue;
        const Vector3 origin = painter.Place().Point({start.x, start.y, 0});
        const float baseline = std::round(origin.y);
        for (uint32_t i = line.firstGlyph; i < line.firstGlyph + line.glyphCount; ++i) {
            const TextLayout::Glyph& glyph = layout.glyphs[i];
            // Letters begin at quarters of a pixel, lines at whole ones: crisp, and evenly spaced.
            const float x = isExact ? std::floor((origin.x + glyph.x * scale) * 4 + 0.5f) / 4 : 0;
            // An x of 10.30 was rounded to 10.25, which gives shift 1. The shift is already part
            // of the picture, so its quad can start at the whole pixel 10.
            const int shift = isExact ? int((x - std::floor(x)) * 4) : 0;
            const GlyphPicture& picture = glyph.face->Picture(glyph.index, size, shift);
            const Atlas::Place& p = picture.place;
            // A glyph without a picture draws nothing; its room is already in the positions of the
            // others.
            if (p.IsEmpty()) continue;
            // A scaled picture ends in the middle of its empty border, or filtering would mix in its neighbours.
            const float inset = isExact ? 0 : 0.5f, width = p.width - 2 * inset, height = p.height - 2 * inset;
            engine::Texture& page = Atlas::Page(p.page);
            const float unitX = 1.0f / float(page.Width()), unitY = 1.0f / float(page.Height());
            // The negative height turns the picture over, as its rows run opposite to the upward
            // axis of the quad.
            const Rect uv{(p.x + inset) * unitX, (p.y + inset + height) * unitY, width * unitX, -height * unitY};
            const uint32_t tint = tints[glyph.color];
            // Chosen for each letter, because neighbours in a line may lie on different atlas
            // pages.
            painter.Use(page, DrawnMaterial());
            if (isExact)
                painter.PixelQuad({std::floor(x) + picture.left, baseline + picture.top - height, width, height}, uv,
                                  tint);
            else
                painter.Quad({start.x + glyph.x + (picture.left + inset) * toUnits,
                              start.y + (picture.top - inset - height) * toUnits, width * toUnits, height * toUnits},
                             uv, tint);
        }
    }
}

}
