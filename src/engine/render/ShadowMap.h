#pragma once
#include "engine/render/FrameBlock.h"
#include "engine/render/Texture.h"
#include "engine/render/View.h"

namespace engine {

/// The sun's shadow map: up to three cascades side by side. They snap to texels, so edges do not shimmer as the camera
/// moves. Far cascades are redrawn only every few frames.
class ShadowMap {
public:
    static constexpr int MaxCascades = 3;

    /// Allocates the cascades.
    void Reserve(int cascades, int resolution);
    void Fit(const View& eye, Quaternion sun, float distance);
    const View& ViewFor(int cascade) const { return m_Views[cascade]; }
    /// Planes around all that can shade a point which the camera sees. Only the first cascade has them: the others
    /// outlast a turn of the camera.
    std::span<const Plane> CasterPlanes(int cascade) const {
        return cascade == 0 ? std::span(m_CasterPlanes) : std::span<const Plane>();
    }
    bool IsDue(int cascade) const { return m_Age[cascade] == 0; }
    /// Invalidates all cascades.
    void Forget() { m_Age.fill(1 << 20); }
    /// Clears a cascade and makes it the render target.
    void Use(int cascade);
    /// Writes the cascades' uniforms.
    void Fill(FrameBlock& block) const;
    int Count() const { return m_Cascades; }
    const Held<Texture>& Map() const { return m_Map; }

private:
    /// The corners of the camera's slice: bit 0 of the index is right, bit 1 up, bit 2 far.
    void FindCasterPlanes(const std::array<Vector3, 8>& corners, Vector3 lightDirection);

    std::vector<Plane> m_CasterPlanes;
    Held<Texture> m_Map;
    std::array<View, MaxCascades> m_Views;
    Vector4 m_Ends, m_Texels; ///< each cascade's far distance and, last, the fade distance; texel sizes in metres
    Quaternion m_Sun;
    std::array<Vector3, MaxCascades> m_Centers;
    std::array<int, MaxCascades> m_Age{}; ///< frames since it was drawn
    int m_Cascades = 1, m_Resolution = 0;
};

}
