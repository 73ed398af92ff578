#pragma once
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace Zt::VoxelRendering {

struct SdfBox;
struct SdfCapsule;
struct SdfSphere;
struct SdfTriangle;

enum class StaticShadowCasterType : int32_t { mesh, sphere, capsule, box };

/// Stands in for solid geometry in the signed-distance volumes that sky occlusion is computed from. All values are in
/// the object's local space; they are read in the first drawn frame after it is enabled, and by `OnUpdate`.
class StaticShadowCaster final : public engine::Component {
    ENGINE_TYPE(StaticShadowCaster)
public:
    /// Registers a changed sphere, capsule or box again.
    void OnUpdate();

    std::vector<SdfTriangle> AsTriangles() const;
    SdfSphere AsSphere() const;
    SdfCapsule AsCapsule() const;
    SdfBox AsBox() const;

    StaticShadowCasterType shadowType = StaticShadowCasterType::mesh;
    engine::Held<engine::Mesh> sdfMesh;
    engine::Vector4 sphere_center_halfSize{0, 0, 0, 1};      ///< w: radius
    engine::Vector4 capsule_center_halfSize{0, -0.5f, 0, 1}; ///< start of the axis; w: radius
    engine::Vector4 capsule_end{0, 0.5f, 0, 0};
    engine::Vector4 box_center;
    engine::Vector4 box_size{0.5f, 0.5f, 0.5f, 0}; ///< half the edges
    engine::Vector4 box_rotation;                  ///< replaced by the object's rotation on upload

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
};

}
