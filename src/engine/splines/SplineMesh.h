#pragma once
#include "engine/render/Mesh.h"
#include "engine/splines/Spline.h"

namespace engine {

/// Sweeps a cross-section along the spline of its object: rails, kerbs, pipes. The result goes to the `MeshRenderer`
/// and the `MeshCollider` beside it, and is made anew whenever the spline changes.
class SplineMesh final : public Component {
    ENGINE_TYPE(SplineMesh)
public:
    /// In the spline's space. Each edge of the profile is shaded flat across and smooth along the path.
    static MeshData Sweep(const Spline& spline, std::span<const Vector2> profile, float spacing, Color color);

private:
    void OnObjectCreated() override;
    void Rebuild();

    List<Vector2> m_Profile; ///< metres right of and above the path; from left to right for a face that looks up
    float m_Spacing = 1;     ///< most metres between two cross-sections
    Color m_Color = Color::White;
};

}
