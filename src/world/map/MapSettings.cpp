/*
 * Describes the map settings to the engine field by field and blends cameras for zooming. Values
 * filled in at run time, such as the aspect, the current zoom and the textures, are not described.
 */
#include "world/map/MapSettings.h"

ENGINE_DESCRIBE(Zt::Map::MapCamera) {
    ENGINE_FIELD(angle);
    ENGINE_FIELD(offset);
    ENGINE_FIELD(nearFarClipping);
    ENGINE_FIELD(fov);
}
ENGINE_DESCRIBE_ENUM(Zt::Map::MSAA) { type.values = {{"m_1", 1}, {"m_2", 2}, {"m_4", 4}}; }
ENGINE_DESCRIBE(Zt::Map::MapSettingsBase) {
    ENGINE_FIELD(globalId);
    ENGINE_FIELD(maskMaterial);
    ENGINE_FIELD(worldMesh);
    ENGINE_FIELD(worldMaterial);
    ENGINE_FIELD(worldOffset);
    ENGINE_FIELD(worldScale);
    ENGINE_FIELD(camera);
    ENGINE_FIELD(edgeSnapDistance);
    ENGINE_FIELD(edgeIconsScale);
    ENGINE_FIELD(globalScale);
}
ENGINE_DESCRIBE(Zt::Map::Minimap::MapRendererSettings) {
    ENGINE_FIELD(renderScale);
    ENGINE_FIELD(msaa);
    ENGINE_FIELD(positionClamp_min);
    ENGINE_FIELD(positionClamp_max);
    ENGINE_FIELD(zoomInCamera);
    ENGINE_FIELD(zoomOutCamera);
}
ENGINE_DESCRIBE(Zt::Map::Minimap::MinimapRendererSettings) { ENGINE_FIELD(resolution); }

namespace Zt::Map {

void MapCameraExtensions::Lerp(MapCamera& target, const MapCamera& from, const MapCamera& to, float amount) {
    const float t = engine::Clamp01(amount);
    target.angle = engine::Slerp(from.angle, to.angle, t);
    // Slerp swings the offset around the looked-at point, where a straight blend could cut close
    // past it.
    target.offset = engine::Slerp(from.offset, to.offset, t);
    target.nearFarClipping = from.nearFarClipping + (to.nearFarClipping - from.nearFarClipping) * t;
    // Fields of view of 40 and 60 at 0.25 give 45.
    target.fov = std::lerp(from.fov, to.fov, t);
}

void Minimap::MapRendererSettings::UpdateCamera(float zoom) {
    // Zooming overwrites the angle, offset, clipping and field of view of the shared camera, so
    // direct changes to these last only until the next call.
    MapCameraExtensions::Lerp(camera, zoomInCamera, zoomOutCamera, zoom);
    currentZoom = zoom;
}

}
