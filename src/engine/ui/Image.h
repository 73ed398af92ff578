#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutPart.h"
#include "engine/ui/Sprite.h"

namespace engine {

/// A sprite in a rectangle: stretched, sliced, tiled or partly filled. Without a sprite it is a solid colour.
class Image : public Graphic, public ILayoutPart {
    ENGINE_TYPE(Image)
public:
    enum class Kind : uint8_t { Simple, Sliced, Filled };
    enum class FillMethod : uint8_t { Horizontal, Vertical, Radial };
    enum class FillOrigin : uint8_t {
        Bottom,
        Right,
        Top,
        Left
    }; ///< linear fills begin at Left or Right, Bottom or Top

    const Held<engine::Sprite>& GetSprite() const { return m_Sprite; }
    void SetSprite(const Held<engine::Sprite>& sprite) { m_Sprite = sprite; }
    Kind GetKind() const { return m_Kind; }
    void SetKind(Kind kind) { m_Kind = kind; }
    /// Of a filled image, 0..1.
    float FillAmount() const { return m_FillAmount; }
    void SetFillAmount(float amount) { m_FillAmount = std::isfinite(amount) ? Clamp01(amount) : 0; }
    void SetFill(FillMethod method, FillOrigin origin, bool isClockwise = true);
    void SetKeepAspect(bool keepsAspect) { m_KeepsAspect = keepsAspect; }
    /// Less opaque places let pointers through; 0 meets them everywhere.
    void SetAlphaThreshold(float threshold) { m_AlphaThreshold = threshold; }

    /// Where the sprite is, with what hangs over.
    Rect DrawnRect() const;
    bool IsHit(Vector2 local) const override;
    void Draw(CanvasPainter& painter) const override;
    LayoutSize Measure(int axis) const override;

private:
    void DrawSliced(CanvasPainter& painter, const Rect& rect, const Sprite::Source& source) const;
    void DrawRadial(CanvasPainter& painter, const Rect& rect, const Rect& uv) const;

    Held<engine::Sprite> m_Sprite;
    Kind m_Kind = Kind::Sliced; ///< the same as simple for sprites without borders
    FillMethod m_FillMethod = FillMethod::Horizontal;
    FillOrigin m_FillOrigin = FillOrigin::Left;
    bool m_IsFillClockwise = true;
    bool m_KeepsAspect = false;
    float m_FillAmount = 1;     ///< 0..1
    float m_AlphaThreshold = 0; ///< 0..1
};

/// Any texture, also one that is being drawn or filled, or a part of it.
class RawImage final : public Graphic {
    ENGINE_TYPE(RawImage)
public:
    const Held<engine::Texture>& GetTexture() const { return m_Texture; }
    void SetTexture(const Held<engine::Texture>& texture) { m_Texture = texture; }
    void SetPart(const Rect& part) { m_Part = part; }
    void Draw(CanvasPainter& painter) const override;

private:
    Held<engine::Texture> m_Texture;
    Rect m_Part{0, 0, 1, 1}; ///< 0..1; more repeats a repeating texture
};

}
