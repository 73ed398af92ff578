#pragma once
#include "engine/effects/EffectMaterial.h"
#include "engine/render/Renderer.h"

namespace engine {

/// A decal: bullet holes, scorch, blood, skid marks. It is projected along the object's forward axis on activation, and
/// then moves with the object.
class Decal final : public Renderer {
    ENGINE_TYPE(Decal)
public:
    Decal() { SetCastsShadows(false); }

    Vector3 m_Size{0.5f, 0.5f, 0.5f}; ///< width, height and projection depth to each side; metres
    EffectLook m_Look{EffectShape::Disc, false, 1, 1};

    bool m_IsProjected = true;   ///< off, it is one flat quad and costs nothing to show again: for small marks
    bool m_NeedsSurface = false; ///< hidden where it hits no surface, instead of a flat quad

    Color Tint() const { return m_Color; }
    void SetTint(Color color);
    /// Projects again, after the object or the surface has moved.
    void Project();

    Bounds LocalBounds() const override;
    void Collect(DrawList& list, const View& view) override;

private:
    void OnObjectEnabled() override;

    Color m_Color{0.1f, 0.1f, 0.12f, 0.85f};
    Held<engine::Mesh> m_Mesh;
};

}
