/*
 * Turns a string with colour tags into textured quads in world space. The setters for text and
 * size only mark the cached layout as stale, and the next call that needs it rebuilds it. Bounds
 * and drawing both take their origin from the same layout and anchor, so the box matches the
 * letters. Drawing then makes one pass over the glyphs for each atlas page.
 */
#include "engine/effects/WorldText.h"
#include "engine/effects/EffectMaterial.h"
#include "engine/effects/Quads.h"
#include "engine/ui/FontFace.h"

namespace engine {

constexpr int Pixels = 64; ///< letters are drawn once in this size and scaled

void WorldText::SetText(std::string text) {
    if (text == m_Text) return;
    m_Text = std::move(text);
    m_IsLaidOut = false;
    BoundsChanged();
}

void WorldText::SetSize(float metres) {
    m_Size = metres;
    m_IsLaidOut = false;
    BoundsChanged();
}

const TextLayout& WorldText::Layout() const {
    // The exchange returns the old flag and sets it, so only the first call after a setter builds.
    // Anchor and colour are not part of the layout and need no rebuild.
    if (!std::exchange(m_IsLaidOut, true))
        m_Layout.Build(m_Text, {.font = (m_Font ? m_Font : Font::Default()).Get(), .size = m_Size});
    return m_Layout;
}

Vector2 WorldText::Start() const {
    const Vector2 size = Layout().size;
    // The anchor's number is a cell in a grid of three columns and rows. For value 4 and a size of
    // 2 by 1 the start is (-1, 0.5), which centres the text.
    return {-size.x * float(int(m_Anchor) % 3) / 2, size.y * float(int(m_Anchor) / 3) / 2};
}

Bounds WorldText::LocalBounds() const {
    Bounds bounds;
    if (m_Text.empty()) return bounds;
    const Vector2 start = Start(), size = Layout().size;
    bounds.Add(Vector3{start.x, start.y, 0});
    bounds.Add(Vector3{start.x + size.x, start.y - size.y, 0});
    // Turning towards the camera carries letters out of the flat box, also in depth.
    if (m_FacesCamera) bounds.Grow(std::max(size.x, size.y));
    return bounds;
}

void WorldText::Collect(DrawList& list, const View& view) {
    if (m_Text.empty() || view.isShadow) return;
    const TextLayout& layout = Layout();
    const Matrix4 pose = m_FacesCamera ? Matrix4::Pose(Sceneling()->Position(), view.rotation, Sceneling()->Scale())
                                       : Sceneling()->ToWorld();
    const Vector2 start = Start();
    const float unit = m_Size / Pixels;
    static std::array<ShaderValues, Atlas::MaxPages> pages;
    const Held<Material>& material = MaterialFor({.shape = EffectShape::Full, .isPicture = true});
    int last = -1;
    // Finds the highest page in use; it stays -1 when no glyph has a picture, and nothing is
    // drawn.
    for (const TextLayout::Glyph& glyph : layout.glyphs)
        if (const Atlas::Place& place = glyph.face->Picture(glyph.index, Pixels, 0).place; !place.IsEmpty())
            last = std::max(last, int(place.page));
    // The letters of one page of the atlas are one draw; nearly always there is only one.
    for (int page = 0; page <= last; ++page) {
        Texture& texture = Atlas::Page(page);
        const float pageWidth = float(texture.Width()), pageHeight = float(texture.Height());
        pages[page].SetTexture("_MainTex", &texture);
        Quads quads(list, *material, Sceneling()->Position(), &pages[page], SortingOrder());
        for (const TextLayout::Line& line : layout.lines) {
            const float x0 = start.x + (layout.size.x - line.width) * float(int(m_Anchor) % 3) / 2;
            for (uint32_t i = line.firstGlyph; i < line.firstGlyph + line.glyphCount; ++i) {
                const TextLayout::Glyph& glyph = layout.glyphs[i];
                const GlyphPicture& picture = glyph.face->Picture(glyph.index, Pixels, 0);
                const Atlas::Place& place = picture.place;
                if (place.IsEmpty() || place.page != page) continue;
                const float x = x0 + glyph.x + picture.left * unit, top = start.y - line.baseline + picture.top * unit;
                const float width = place.width * unit, height = place.height * unit;
                // Colour 0 means untagged. A tagged letter keeps its own colour but still fades
                // with the alpha of m_Color.
                const Color color = glyph.color ? layout.colors[glyph.color] * Color{1, 1, 1, m_Color.a} : m_Color;
                // Corners run from lower left to upper left around the letter. The texture
                // rectangle starts at the picture's lower edge, hence the negative height.
                quads.Add({pose.Point({x, top - height, 0}), pose.Point({x + width, top - height, 0}),
                           pose.Point({x + width, top, 0}), pose.Point({x, top, 0})},
                          Quads::Pack(color),
                          {place.x / pageWidth, (place.y + place.height) / pageHeight, place.width / pageWidth,
                           -place.height / pageHeight});
            }
        }
    }
}

}

ENGINE_DESCRIBE(engine::WorldText) {
    using engine::WorldText;
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_Font);
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Color);
    ENGINE_FIELD(m_Anchor);
    ENGINE_FIELD(m_FacesCamera);
}
