#pragma once
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace Zt::Map {

/// Pose and lens of a map's camera, relative to the point it looks at and in the map's orientation.
struct MapCamera {
    ENGINE_RECORD(MapCamera)
    void SetAspect(float value) { aspect = value; }
    engine::Matrix4 Projection() const {
        return engine::Matrix4::Perspective(fov, aspect, nearFarClipping.x, nearFarClipping.y);
    }

    engine::Quaternion angle = engine::Quaternion::Euler(50, 0, 0);
    engine::Vector3 offset{0, 200, -100};        ///< metres
    engine::Vector2 nearFarClipping{0.5f, 1000}; ///< metres
    float fov = 60;                              ///< vertical, degrees
    float aspect = 1;
};

namespace MapCameraExtensions {
/// Leaves the target's aspect alone; `amount` is clamped to 0..1.
void Lerp(MapCamera& target, const MapCamera& from, const MapCamera& to, float amount);
}

enum class MSAA : int32_t { m_1 = 1, m_2 = 2, m_4 = 4 };

/// What the settings of the full map and of the minimap share.
class MapSettingsBase : public engine::Asset {
    ENGINE_TYPE(MapSettingsBase)
public:
    engine::Matrix4 projectionMatrix() const { return camera.Projection(); }

    uint32_t globalId = 0; ///< under which the texture is published
    engine::Held<engine::Material> maskMaterial;
    engine::Held<engine::Mesh>
        worldMesh; ///< a `MapWorldMesh` in the scene supplies it; submeshes are culled one by one
    engine::Held<engine::Material> worldMaterial;
    engine::Vector3 worldOffset, worldScale = engine::Vector3::One;
    MapCamera camera;
    float edgeSnapDistance = 0.9f; ///< of edge icons from the centre; the texture spans -1..1
    float edgeIconsScale = 1;
    float globalScale = 0.0025f; ///< icon scale per metre of camera distance
};

namespace Minimap {

class MapRendererSettings final : public MapSettingsBase {
    ENGINE_TYPE(MapRendererSettings)
public:
    /// 0 is closest, 1 farthest.
    void UpdateCamera(float zoom);

    float renderScale = 0.8f; ///< of the screen's size
    MSAA msaa = MSAA::m_4;
    engine::Held<engine::Texture> mapRT;
    engine::Vector2 positionClamp_min{-1500, -1500}, positionClamp_max{1500, 1500}; ///< x and z of the centre
    MapCamera zoomInCamera, zoomOutCamera;
    float currentZoom = 0.5f;
};

class MinimapRendererSettings final : public MapSettingsBase {
    ENGINE_TYPE(MinimapRendererSettings)
public:
    engine::Vector2 resolution{256, 256}; ///< pixels
    engine::Held<engine::Texture> minimapRT;
};

}

}
