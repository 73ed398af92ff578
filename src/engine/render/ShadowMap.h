#pragma once
#include "engine/render/FrameBlock.h"
#include "engine/render/Texture.h"
#include "engine/render/View.h"

namespace engine {

/// The sun's shadow map, an array texture. One layer lies around what the camera sees up to the shadow distance and is
/// drawn anew in each frame. Another covers the ground ahead up to the horizon; it outlasts many frames, and when
/// camera or sun have moved on, its successor is drawn over several frames into a third layer.
class ShadowMap {
public:
    static constexpr int FarParts = 4; ///< frames over which the far layer's casters are spread

    /// The one that the world is drawn with.
    static ShadowMap& Shared();
    /// Allocates the layers in the present quality, and hands them to the shaders.
    void Reserve();
    /// Filter taps per pixel.
    static float Taps();
    /// Places the near layer, and starts a new far one when it is due.
    void Fit(const View& eye, Quaternion sun, float distance, float groundHeight);
    const View& NearView() const { return m_Near; }
    const View& FarView() const { return m_NextFar; }
    /// Planes around all that can shade a point which the camera sees in the near layer.
    std::span<const Plane> CasterPlanes() const { return m_CasterPlanes; }
    /// Invalidates the far layer.
    void Forget() {
        m_HasFar = false;
        m_Oldest = 10;
    }
    /// Clears the near layer and makes it the render target.
    void UseNear() const;
    /// Makes the next far layer the render target and returns the part of its casters that is due, or -1 when none is
    /// in this frame. Call it until then: without an old layer all parts are due at once.
    int BeginFarPart();
    /// Writes the uniforms.
    void Fill(FrameBlock& block) const;
    const Held<Texture>& Map() const { return m_Map; }

private:
    void Allocate(int resolution);
    /// The corners of the camera's slice: bit 0 of the index is right, bit 1 up, bit 2 far.
    void FindCasterPlanes(const std::array<Vector3, 8>& corners, Vector3 lightDirection);
    void FitFar(const View& eye, Quaternion sun, float groundHeight);
    /// A view along the sunlight that moves in whole texels, so edges do not shimmer.
    View Place(const View& eye, Quaternion sun, Vector3 center, float radius, float towardsSun, float away) const;

    std::vector<Plane> m_CasterPlanes;
    Held<Texture> m_Map;
    View m_Near, m_Far, m_NextFar;
    Quaternion m_NearSun;
    Vector3 m_FarCenter;   ///< of the newest far layer, begun or finished
    float m_NearEnd = 0;   ///< depth in metres
    int m_FarLayer = 1;    ///< the finished one: 1 or 2
    int m_Part = FarParts; ///< next one to draw
    int m_Age = 0;         ///< frames since the newest far layer was begun
    int m_Oldest = 10;     ///< frames until the next; grows, as much appears right after a scene was entered
    bool m_HasFar = false, m_IsDrawingFar = false;
    bool m_HasDrawnPart = false; ///< in this frame
    int m_Resolution = 0;
};

}
