/*
 * Describes the scene components and assets to the engine, by field and by named operation, and
 * holds the larger method bodies. The align components share `AlignFrom`, which casts a ray down
 * and turns an object to the ground it hits; the multiple one first puts each object at a position
 * stored by `SavePoses`. The others spawn a blueprint for a limited time and swap the shader of
 * shared materials, which `Clear` undoes from the shader remembered by `Override`.
 */
#include "world/rendering/voxel/support/SceneComponents.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"

ENGINE_DESCRIBE(Zt::VoxelRendering::AlignData) { ENGINE_FIELD(basePoses); }
ENGINE_DESCRIBE(Zt::VoxelRendering::SurfaceAligner) {
    ENGINE_FIELD(layerMask);
    ENGINE_FIELD(rotationOffset);
    ENGINE_FIELD(positionOntoSurface);
    ENGINE_FIELD(offset);
}
ENGINE_DESCRIBE(Zt::VoxelRendering::AlignWithSurface) {
    ENGINE_FIELD(transformToAlign);
    type.Operation("Align", &AlignWithSurface::Align);
}
ENGINE_DESCRIBE(Zt::VoxelRendering::AlignWithSurfaceMultiple) {
    ENGINE_FIELD(transformsToAlign);
    ENGINE_FIELD(alignData);
    type.Operation("Align", &AlignWithSurfaceMultiple::Align);
    type.Operation("SavePoses", &AlignWithSurfaceMultiple::SavePoses);
}
ENGINE_DESCRIBE(Zt::VoxelRendering::InstantiateWithDestroy) {
    ENGINE_FIELD(blueprint);
    ENGINE_FIELD(destroyTime);
    ENGINE_FIELD(voxelLight);
    // `Instantiate` is overloaded, so the cast picks the one without arguments.
    type.Operation("Instantiate",
                   static_cast<void (InstantiateWithDestroy::*)()>(&InstantiateWithDestroy::Instantiate));
}
ENGINE_DESCRIBE(Zt::VoxelRendering::OverrideMaterialShaderLate) {
    ENGINE_FIELD(renderers);
    ENGINE_FIELD(shader);
    ENGINE_FIELD(previous);
    ENGINE_FIELD(enableWeather);
    type.Operation("Override", &OverrideMaterialShaderLate::Override);
    type.Operation("Clear", &OverrideMaterialShaderLate::Clear);
}
ENGINE_DESCRIBE_ENUM(engine::TextureWrap) { type.values = {{"Clamp", 0}, {"Repeat", 1}, {"Mirror", 2}}; }
ENGINE_DESCRIBE_ENUM(engine::TextureFilter) { type.values = {{"Point", 0}, {"Smooth", 1}, {"SmoothMips", 2}}; }
ENGINE_DESCRIBE(Zt::VoxelRendering::TextureArraySO) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(path);
    ENGINE_FIELD(wrapMode);
    ENGINE_FIELD(filterMode);
    ENGINE_FIELD(anisoLevel);
    ENGINE_FIELD(array);
    ENGINE_FIELD(textures);
}

namespace Zt::VoxelRendering {

using engine::Ref, engine::Vector3;

void SurfaceAligner::PositionOntoSurface(const Ref<engine::Sceneling>& object, float height,
                                         const engine::RayHit& hit) {
    Vector3 position = object->Position();
    // Ground at 12 with a height of 0.5 gives a y between 12.5 and 12.52. The random part is drawn
    // anew on each call, so aligning again shifts the object slightly.
    position.y = hit.point.y + height + engine::Random::Range(0.0f, 0.02f); // against z-fighting between neighbours
    object->SetPosition(position);
}

bool SurfaceAligner::AlignFrom(const Ref<engine::Sceneling>& object, Vector3 origin) const {
    const engine::RayHit hit = engine::Physics::CastRay(origin + Vector3::Up, Vector3::Down, 10, {.layers = layerMask});
    if (hit) {
        // Read before `SetUp`, which replaces the rotation; the turn about the new up axis then
        // brings the heading back.
        const float yaw = object->EulerAngles().y;
        object->SetUp(hit.normal);
        object->RotateAround(object->Position(), object->Up(), yaw);
        object->SetEulerAngles(object->EulerAngles() + rotationOffset);
    }
    if (positionOntoSurface) PositionOntoSurface(object, offset, hit);
    return bool(hit);
}

void AlignWithSurfaceMultiple::Align() {
    if (!alignData || alignData->basePoses.Count() != transformsToAlign.Count()) return;
    for (int i = 0; i < transformsToAlign.Count(); ++i) AlignWithSurface(transformsToAlign[i], i);
}

// The ray starts from this component's height, not the object's, so the ground must lie within
// reach of the component. The stored position is set first and remains if the object is not moved
// onto the surface. `index` must be valid in `basePoses`; `Align` checks the counts beforehand.
void AlignWithSurfaceMultiple::AlignWithSurface(const Ref<engine::Sceneling>& object, int index) {
    const Vector3 position = Sceneling()->PointToWorld(alignData->basePoses[index]);
    object->SetPosition(position);
    if (AlignFrom(object, {position.x, Sceneling()->Position().y, position.z})) engine::Log::Info("hit");
}

void AlignWithSurfaceMultiple::SavePoses() {
    alignData->basePoses.Clear();
    // `LocalPosition` is relative to the object's parent, while `AlignWithSurface` reads it as
    // relative to this component, so the objects must be its direct children. The positions follow
    // the list's order; after reordering the list, save again.
    for (const auto& object : transformsToAlign) alignData->basePoses.Add(object->LocalPosition());
    engine::Log::Info("{0}", alignData->basePoses.Count());
}

void InstantiateWithDestroy::Instantiate(Vector3 position) {
    engine::Log::Info("({0}, {1}, {2})", position.x, position.y, position.z);
    blueprint->Instantiate(position, {})->Destroy(destroyTime);
}

void OverrideMaterialShaderLate::Override() {
    if (!shader) return;
    static const engine::Name weatherOn = "_WeatherSystemOn";
    for (const auto& renderer : renderers) {
        const auto material = renderer ? renderer->SharedMaterial() : nullptr;
        if (!material) continue;
        // A material that already has the new shader is not recorded, or `Clear` would restore the
        // override itself.
        if (material->Shader() != shader) previous = material->Shader();
        // The value also marks a material as done, so one that several renderers share is changed
        // once.
        if (material->Values().Has(weatherOn)) continue;
        material->SetShader(shader);
        material->Values().SetFloat(weatherOn, enableWeather ? 1 : 0);
    }
}

// One shader is remembered for the whole list, so the materials should have started with the same
// one. Forgetting it makes a second call do nothing.
void OverrideMaterialShaderLate::Clear() {
    if (!previous || !shader) return;
    for (const auto& renderer : renderers)
        if (renderer && renderer->SharedMaterial()) renderer->SharedMaterial()->SetShader(previous);
    previous = {};
}

}
