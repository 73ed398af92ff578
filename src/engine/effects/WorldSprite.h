#pragma once
#include "engine/render/Renderer.h"
#include "engine/ui/Sprite.h"

namespace engine {

/// A sprite that stands in the world, upright in its object's x and y.
class WorldSprite final : public Renderer {
    ENGINE_TYPE(WorldSprite)
public:
    enum class Fill : uint8_t {
        Whole,  ///< in its own size
        Sliced, ///< to `m_Size`, its borders unstretched
        Tiled   ///< repeated over `m_Size`
    };

    WorldSprite() { SetCastsShadows(false); }
    const Held<Sprite>& Picture() const { return m_Picture; }
    void SetPicture(const Held<Sprite>& picture);
    void SetSize(Vector2 metres) {
        m_Size = metres;
        BoundsChanged();
    }

    Color m_Color = Color::White;
    Fill m_Fill = Fill::Whole;
    bool m_IsMirrored = false;
    bool m_FacesCamera = false;
    float m_Lit = 0; ///< 0: unlit, 1: fully lit

    Bounds LocalBounds() const override;
    void Collect(DrawList& list, const View& view) override;

private:
    Rect Place() const;

    Held<Sprite> m_Picture;
    Vector2 m_Size{1, 1}; ///< metres, sliced or tiled
};

}
