/*
 * Converts icon meshes between plain arrays and a renderable mesh, and flattens an icon's settings
 * into a struct for the icon jobs. A mesh is read into arrays once by the constructor; the way
 * back is built on demand and cached.
 */
#include "foundation/records/MapIconDataform.h"
#include "engine/core/Describe.h"

// The enum numbers its values implicitly, so an enumerator inserted in the middle would no longer
// match these pairs.
ENGINE_DESCRIBE_ENUM(Zt::Map::RotationOptions) {
    type.values = {{"Keep", 0}, {"Billboard", 1}, {"Override", 2}, {"LookUp", 3}, {"Velocity", 4}};
}
ENGINE_DESCRIBE_ENUM(Zt::Map::RotateAxis) { type.values = {{"None", 0}, {"X", 1}, {"Y", 2}, {"Z", 3}}; }
ENGINE_DESCRIBE(Zt::Map::MapIconMeshData) {
    ENGINE_FIELD(vertices);
    ENGINE_FIELD(uv0);
    ENGINE_FIELD(indices);
    ENGINE_FIELD(colors);
}
ENGINE_DESCRIBE(Zt::Map::EdgeIcon) {
    ENGINE_FIELD(enabled);
    ENGINE_FIELD(lookAt);
    ENGINE_FIELD(material);
    ENGINE_FIELD(meshCached);
    ENGINE_FIELD(size);
    ENGINE_FIELD(sortingDepth);
}
ENGINE_DESCRIBE(Zt::Map::MapIconDataform) {
    ENGINE_FIELD(id);
    ENGINE_FIELD(meshCached);
    ENGINE_FIELD(material);
    ENGINE_FIELD(size);
    ENGINE_FIELD(minSize);
    ENGINE_FIELD(maxSize);
    ENGINE_FIELD(edgeIcon);
    ENGINE_FIELD(offset);
    ENGINE_FIELD(rotationOptions);
    ENGINE_FIELD(rotation);
    ENGINE_FIELD(lockRotationAxis);
    ENGINE_FIELD(mapSnapping);
    ENGINE_FIELD(sprite);
}

namespace Zt::Map {

MapIconMeshData::MapIconMeshData(const engine::Held<engine::Mesh>& mesh) {
    // Without a mesh all the arrays stay empty.
    if (!mesh) return;
    vertices = {mesh->positions.begin(), mesh->positions.end()};
    uv0 = {mesh->uvs.begin(), mesh->uvs.end()};
    colors = {mesh->colors.begin(), mesh->colors.end()};
    if (mesh->submeshes.empty()) return;
    // Only the first submesh is taken: a firstIndex of 6 and an indexCount of 3 copy the indices
    // at 6, 7 and 8.
    const auto first = mesh->indices.begin() + mesh->submeshes[0].firstIndex;
    indices = {first, first + mesh->submeshes[0].indexCount};
}

const engine::Held<engine::Mesh>& MapIconMeshData::Mesh() {
    // Changed arrays do not show up by themselves; UpdateMesh has to be called once a mesh exists.
    if (!runtimeMesh) UpdateMesh();
    return runtimeMesh;
}

void MapIconMeshData::UpdateMesh() {
    engine::MeshData data;
    data.positions.assign(vertices.begin(), vertices.end());
    data.uvs.assign(uv0.begin(), uv0.end());
    data.colors.assign(colors.begin(), colors.end());
    data.indices.assign(indices.begin(), indices.end());
    // A single submesh covers all the indices.
    data.submeshes.push_back({0, uint32_t(data.indices.size()), {}});
    // Has to run before the data is moved into the asset.
    data.RecomputeBounds();
    runtimeMesh = engine::NewAsset<engine::Mesh>("Map icon", std::move(data));
}

MapIconTransformData MapIconDataform::GetTransformData() const {
    // Filled by position, so the order must follow the members of MapIconTransformData.
    // Neighbouring floats or bools that were swapped would still compile.
    return {offset,           rotation,   rotationOptions, lockRotationAxis,      size,
            minSize,          maxSize,    edgeIcon.size,   edgeIcon.sortingDepth, edgeIcon.lookAt,
            edgeIcon.enabled, mapSnapping};
}

}
