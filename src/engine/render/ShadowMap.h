#pragma once
#include "engine/render/FrameBlock.h"
#include "engine/render/Texture.h"
#include "engine/render/View.h"

namespace engine {

/// What the sun sees: up to three squares side by side, each around a part of what the camera sees. They move in whole
/// texels, so edges stand still while the camera moves. The far ones are drawn anew only every few frames.
class ShadowMap {
public:
    static constexpr int MostCascades = 3;

    /// Makes room for that many.
    void Reserve(int cascades, int resolution);
    void Fit(const View& eye, Quaternion sun, float distance);
    const View& ViewFor(int cascade) const { return m_Views[cascade]; }
    bool IsDue(int cascade) const { return m_Age[cascade] == 0; }
    /// Everything is drawn anew next time.
    void Forget() { m_Age.fill(1 << 20); }
    /// Empties it; draws go there from now on.
    void Use(int cascade);
    /// Tells shaders where everything lies in the map.
    void Fill(FrameBlock& block) const;
    int Count() const { return m_Cascades; }
    const Held<Texture>& Map() const { return m_Map; }

private:
    Held<Texture> m_Map;
    std::array<View, MostCascades> m_Views;
    Vector4 m_Ends, m_Texels; ///< distance where each ends and, last, where shadows have faded; metres across a texel
    Quaternion m_Sun;
    std::array<Vector3, MostCascades> m_Centers;
    std::array<int, MostCascades> m_Age{}; ///< frames since it was drawn
    int m_Cascades = 1, m_Resolution = 0;
};

}
