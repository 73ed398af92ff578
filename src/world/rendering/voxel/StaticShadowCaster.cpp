/*
 * Registers an object's simple shape or mesh with the static shadows while it is enabled, and
 * converts its fields into the matching primitive on request.
 */
#include "world/rendering/voxel/StaticShadowCaster.h"
#include "world/rendering/voxel/occlusion/StaticShadows.h"

ENGINE_DESCRIBE_ENUM(Zt::VoxelRendering::StaticShadowCasterType) {
    type.values = {{"mesh", 0}, {"sphere", 1}, {"capsule", 2}, {"box", 3}};
}
ENGINE_DESCRIBE(Zt::VoxelRendering::StaticShadowCaster) {
    ENGINE_FIELD(shadowType);
    ENGINE_FIELD(sdfMesh);
    ENGINE_FIELD(sphere_center_halfSize);
    ENGINE_FIELD(capsule_center_halfSize);
    ENGINE_FIELD(capsule_end);
    ENGINE_FIELD(box_center);
    ENGINE_FIELD(box_size);
    ENGINE_FIELD(box_rotation);
}

namespace Zt::VoxelRendering {

void StaticShadowCaster::OnObjectEnabled() { StaticShadows::Register(*this); }
void StaticShadowCaster::OnObjectDisabled() { StaticShadows::Unregister(*this); }

void StaticShadowCaster::OnUpdate() {
    // A mesh keeps its first registration. The check for being active stops a disabled caster from
    // being registered again.
    if (shadowType == StaticShadowCasterType::mesh || !IsActiveAndEnabled()) return;
    // Taking the old entry out first keeps the caster from being listed twice.
    StaticShadows::Unregister(*this);
    StaticShadows::Register(*this);
}

std::vector<SdfTriangle> StaticShadowCaster::AsTriangles() const {
    // Needs `sdfMesh` to be set, as it is dereferenced without a check; the object's world matrix
    // goes along with it.
    return SdfTriangle::FromMesh(*sdfMesh, Sceneling()->ToWorld());
}
SdfSphere StaticShadowCaster::AsSphere() const { return {sphere_center_halfSize}; }
SdfCapsule StaticShadowCaster::AsCapsule() const { return {capsule_center_halfSize, capsule_end}; }
SdfBox StaticShadowCaster::AsBox() const { return {box_center, box_size, box_rotation, {}}; }

}
