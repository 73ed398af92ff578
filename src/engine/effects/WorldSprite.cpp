/*
 * Draws a picture as flat quads in the world, whole, repeated or cut into nine cells. The placed
 * rectangle, measured from the pivot, feeds both the bounds and the drawing, so the two follow the
 * same size. Drawing picks texture, material and pose first, then passes each piece through one
 * helper into a Quads batch, which is submitted when it goes out of scope, on early returns too.
 */
#include "engine/effects/WorldSprite.h"
#include "engine/effects/EffectMaterial.h"
#include "engine/effects/Quads.h"

namespace engine {

void WorldSprite::SetPicture(const Held<Sprite>& picture) {
    m_Picture = picture;
    // A whole picture takes its size from the sprite, so a new one can change the extent.
    BoundsChanged();
}

// Needs a picture; callers check first. A size of 2 by 1 with its pivot at 0.5, 0.5 starts at -1,
// -0.5.
Rect WorldSprite::Place() const {
    const Vector2 size = m_Fill == Fill::Whole ? m_Picture->Size() : m_Size;
    return {-size.x * m_Picture->Pivot().x, -size.y * m_Picture->Pivot().y, size.x, size.y};
}

Bounds WorldSprite::LocalBounds() const {
    Bounds bounds;
    if (!m_Picture) return bounds;
    const Rect place = Place();
    bounds.Add(Vector3{place.x, place.y, 0});
    bounds.Add(Vector3{place.x + place.width, place.y + place.height, 0});
    // The quad turns with each view, so its flat extent in local space is not enough.
    if (m_FacesCamera) bounds.Grow(std::max(place.width, place.height));
    return bounds;
}

void WorldSprite::Collect(DrawList& list, const View& view) {
    if (!m_Picture || view.isShadow) return;
    const Sprite::Source source = m_Picture->SourceFor(1);
    if (!source.texture) return;
    // Must come before the batch is built, as Quads drops values that are empty at that moment.
    Values().SetTexture("_MainTex", source.texture);
    const Held<Material> own = SharedMaterial();
    const Material& material = own ? *own : *MaterialFor({.shape = EffectShape::Full, .lit = m_Lit, .isPicture = true});
    const Matrix4 pose = m_FacesCamera ? Matrix4::Pose(Sceneling()->Position(), view.rotation, Sceneling()->Scale())
                                       : Sceneling()->ToWorld();
    const std::array<uint8_t, 4> color = Quads::Pack(m_Color);
    Quads quads(list, material, Sceneling()->Position(), &Values(), SortingOrder());
    const auto add = [&](const Rect& at, const Rect& part) { // `part` of the picture, 0..1
        // Mirrors about the pivot by swapping positions while the uv stays: x -0.5 and width 2 run
        // from 0.5 to -1.5.
        const float left = m_IsMirrored ? -at.x : at.x, right = m_IsMirrored ? -at.x - at.width : at.x + at.width;
        const Rect uv{source.uv.x + part.x * source.uv.width, source.uv.y + part.y * source.uv.height,
                      part.width * source.uv.width, part.height * source.uv.height};
        quads.Add({pose.Point({left, at.y, 0}), pose.Point({right, at.y, 0}), pose.Point({right, at.y + at.height, 0}),
                   pose.Point({left, at.y + at.height, 0})},
                  color, uv);
    };

    const Rect place = Place();
    if (m_Fill == Fill::Whole) return add(place, {0, 0, 1, 1});
    const Vector2 pixels = m_Picture->Part().Size(), whole = m_Picture->Size();
    if (m_Fill == Fill::Tiled) {
        // A tile without size would never advance the loops; a huge count draws nothing.
        if (whole.x <= 0 || whole.y <= 0 || place.width / whole.x * place.height / whole.y > 10000) return;
        for (float y = 0; y < place.height; y += whole.y)
            for (float x = 0; x < place.width; x += whole.x) {
                // The last tile is cut, not squeezed: width 2.5 with tiles of 1 ends in a 0.5
                // piece showing half the picture.
                const float width = std::min(whole.x, place.width - x), height = std::min(whole.y, place.height - y);
                add({place.x + x, place.y + y, width, height}, {0, 0, width / whole.x, height / whole.y});
            }
        return;
    }
    const Vector4 border = m_Picture->Border();
    const float unit = 1 / m_Picture->PixelsPerUnit();
    // Borders are in pixels and keep their size while the middle stretches. With 16 pixels each
    // side at 100 a unit and width 2, the cuts are 0, 0.16, 1.84, 2; in a picture 64 wide they
    // fall at 0, 0.25, 0.75, 1.
    const float xs[]{0, border.x * unit, place.width - border.z * unit, place.width},
        ys[]{0, border.y * unit, place.height - border.w * unit, place.height};
    const float us[]{0, border.x / pixels.x, 1 - border.z / pixels.x, 1},
        vs[]{0, border.y / pixels.y, 1 - border.w / pixels.y, 1};
    // Cells without area are skipped, as with a zero border or a width smaller than both borders.
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x)
            if (xs[x + 1] > xs[x] && ys[y + 1] > ys[y])
                add({place.x + xs[x], place.y + ys[y], xs[x + 1] - xs[x], ys[y + 1] - ys[y]},
                    {us[x], vs[y], us[x + 1] - us[x], vs[y + 1] - vs[y]});
}

}

ENGINE_DESCRIBE_ENUM(engine::WorldSprite::Fill) { type.values = {{"Whole", 0}, {"Sliced", 1}, {"Tiled", 2}}; }

ENGINE_DESCRIBE(engine::WorldSprite) {
    using engine::WorldSprite;
    ENGINE_FIELD(m_Picture);
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Color);
    ENGINE_FIELD(m_Fill);
    ENGINE_FIELD(m_IsMirrored);
    ENGINE_FIELD(m_FacesCamera);
    ENGINE_FIELD(m_Lit);
}
