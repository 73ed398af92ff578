#pragma once
#include "engine/render/View.h"

namespace engine {

/// A small depth buffer of a camera's occluders, drawn on the CPU. It is conservative: a cell counts only when one
/// occluder covers all of it, and holds that occluder's farthest depth there.
class OcclusionBuffer {
public:
    /// Parallel and obliquely clipped views get an empty buffer, and so do those from inside a building.
    void Draw(const View& view);
    /// Whether this world-space box lies wholly behind occluders.
    bool Hides(const Bounds& box) const;

private:
    static constexpr int Width = 256, Height = 144;

    /// A linear function of the cell coordinates.
    struct Gradient {
        float x, y, constant;
    };
    void DrawBox(const Matrix4& toWorld, const Bounds& box, Vector3 eye);
    /// Fills the cells in which all `edges` are positive with the least of the `depths`.
    void Fill(std::span<const Gradient> edges, const std::array<Gradient, 3>& depths);

    std::vector<float> m_Cells; ///< 1 / depth, 0 where nothing is
    Matrix4 m_ToCells;          ///< from the world; w is the depth
    /// The ray through (x, y) is m_RayX * x + m_RayY * y + m_RayOrigin, and advances one metre in depth.
    Vector3 m_RayX, m_RayY, m_RayOrigin;
    bool m_IsEmpty = true;
};

}
