#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/ui/Sprite.h"

namespace Zt::Map {

enum class RotationOptions : int32_t { Keep, Billboard, Override, LookUp, Velocity };
/// The axis whose component is removed from an icon's facing.
enum class RotateAxis : int32_t { None, X, Y, Z };

/// An icon's mesh as plain arrays, so that it can be authored inside the icon's asset.
struct MapIconMeshData {
    ENGINE_RECORD(MapIconMeshData)
    MapIconMeshData() = default;
    explicit MapIconMeshData(const engine::Held<engine::Mesh>& mesh);

    /// Built at the first call.
    const engine::Held<engine::Mesh>& Mesh();
    void UpdateMesh();

    engine::List<engine::Vector3> vertices;
    engine::List<engine::Vector2> uv0;
    engine::List<int> indices; ///< triangle list
    engine::List<engine::Color> colors;
    engine::Held<engine::Mesh> runtimeMesh;
};

/// The look of an off-screen icon that is pinned to the map's border.
struct EdgeIcon {
    ENGINE_RECORD(EdgeIcon)
    bool enabled = false;
    bool lookAt = false; ///< its up axis points outward
    engine::Held<engine::Material> material;
    MapIconMeshData meshCached;
    float size = 0.2f; ///< the map is 2 high
    float sortingDepth = -10;
};

/// What the icon jobs need of a kind, without references.
struct MapIconTransformData {
    engine::Vector3 offset;
    engine::Quaternion rotation;
    RotationOptions rotationOptions = RotationOptions::Keep;
    RotateAxis lockRotationAxis = RotateAxis::None;
    float size = 1, minSize = 1, maxSize = 1, edgeIconSize = 0, sortingDepth = 0;
    bool lookAt = false, edgeIconEnabled = false, mapSnapping = false;
};

/// A kind of icon on the map and the minimap.
class MapIconDataform final : public engine::Asset {
    ENGINE_TYPE(MapIconDataform)
public:
    int GetNextIndex() { return ++indexBase; }
    MapIconTransformData GetTransformData() const;

    int id = 0; ///< unique; higher ids are drawn on top
    MapIconMeshData meshCached;
    engine::Held<engine::Material> material;
    float size = 1;                 ///< multiplied by the camera's distance and the renderer's global scale
    float minSize = 1, maxSize = 1; ///< metres
    EdgeIcon edgeIcon;
    engine::Vector3 offset; ///< metres from the followed object
    RotationOptions rotationOptions = RotationOptions::Keep;
    engine::Quaternion rotation; ///< for `Override`
    RotateAxis lockRotationAxis = RotateAxis::None;
    bool mapSnapping = true;             ///< drop it onto the map's surface
    engine::Held<engine::Sprite> sprite; ///< for screens; the map does not use it
    int indexBase = -1;                  ///< the last index issued
};

}
