#pragma once
#include "engine/math/Shapes.h"
#include "engine/render/Texture.h"
#include "engine/ui/Atlas.h"

namespace engine {

/// A texture or a region of one, for canvases and world sprites.
class Sprite final : public Asset {
    ENGINE_TYPE(Sprite)
public:
    /// All of a texture that may go on changing: a drawn target, an image from the net.
    static Held<Sprite> Of(const Held<Texture>& texture);
    static Held<Sprite> Of(const Held<Texture>& texture, const Rect& part, Vector4 border = {},
                           float pixelsPerUnit = 1);

    const Held<engine::Texture>& Texture() const { return m_Texture; }
    Rect Part() const;                                               ///< pixels
    Vector2 Size() const { return Part().Size() / m_PixelsPerUnit; } ///< canvas units
    /// Left, bottom, right, top: pixels that keep their size when the sprite is stretched.
    Vector4 Border() const { return m_Border; }
    bool HasBorder() const { return m_Border.x > 0 || m_Border.y > 0 || m_Border.z > 0 || m_Border.w > 0; }
    /// The same for what hangs over the rectangle it is shown in: soft shadows and glows.
    Vector4 Overhang() const { return m_Overhang; }
    Vector2 Pivot() const { return m_Pivot; }
    void SetPivot(Vector2 pivot) { m_Pivot = pivot; }
    float PixelsPerUnit() const { return m_PixelsPerUnit; }

    /// Where it lies, as texture and part of it (0..1), for a drawing `scale` screen pixels per own pixel.
    struct Source {
        engine::Texture* texture;
        Rect uv;
    };
    Source SourceFor(float scale) const;
    /// A white texel of the atlas, for solid colours without an extra draw call.
    static Source White();
    /// Opacity at a place, 0..1 from the lower left.
    float AlphaAt(Vector2 place) const;

private:
    static const struct AssetLoader s_Loader;
    static constexpr int MaxPacked = 256; ///< pixels; larger ones are drawn from their own texture

    Held<engine::Texture> m_Texture;
    Rect m_Part;                  ///< pixels from the lower left; all of the texture when it is empty
    Vector4 m_Border, m_Overhang; ///< left, bottom, right, top: pixels
    Vector2 m_Pivot{0.5f, 0.5f};
    float m_PixelsPerUnit = 1; ///< pixels in one canvas unit
    bool m_IsPacked = true;    ///< small ones share the atlas, so their texture must stay as it is

    struct Packed {
        Atlas::Place place;
        uint32_t version = 0;
    };
    mutable std::array<Packed, 4> m_Packed; ///< by how often it was halved
    mutable std::vector<uint8_t> m_Alpha;   ///< of the part, read when first asked
};

}
