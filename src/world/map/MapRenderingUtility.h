#pragma once
#include "world/map/MapSettings.h"
#include "world/map/MapUtility.h"

namespace engine {
class CommandBuffer;
}

/// The matrices, visibility tests and draws of map renderers and their icon jobs.
namespace Zt::Map::MapRenderingUtility {

engine::Matrix4 ViewMatrix(engine::Vector3 position, engine::Quaternion rotation, const MapCamera& camera);
/// Whether a projected point lies strictly within `edge` of the centre on both axes.
bool CheckIfOnScreenVorn(const engine::Matrix4& viewProjection, engine::Vector3 point, float edge);
struct ScreenPosition {
    bool isInside;
    engine::Vector2 position; ///< projected
};
/// The same test with an edge for each axis.
ScreenPosition CheckIfOnScreenPos(const engine::Matrix4& viewProjection, engine::Vector3 point, engine::Vector2 edge);
/// Moves a point behind the camera to just in front of it, so that its projection keeps its direction.
engine::Vector3 WorldToScreenPointProjected(engine::Vector3 forward, engine::Vector3 cameraPosition,
                                            engine::Vector3 point);
engine::Quaternion RotateQuat(engine::Quaternion rotation, RotationOptions option, RotateAxis lockedAxis,
                              engine::Quaternion keep, engine::Vector3 up, engine::Vector3 right);
engine::Matrix4 IconMatrix(engine::Vector3 position, const IconTransform& icon, engine::Quaternion baseRotation,
                           const MapIconTransformData& kind, float scaling);
/// Where the line from the centre to `screenPosition` crosses the box; the identity when it misses.
engine::Matrix4 EdgeIconMatrix(engine::Vector2 screenPosition, const MapIconTransformData& kind,
                               const engine::Bounds& box, float edgeScale, float aspect);

// These draw into the current target at once.
/// Later draws go through `projection` alone, without a camera's view.
void LoadProjectionMatrixSafe(const engine::Matrix4& projection);
void DrawNativeMesh(engine::Vector3 position, engine::Vector3 scale, const engine::Mesh& mesh,
                    const engine::Material& material, const std::optional<engine::Matrix4>& projection = {});
void DrawMask(const engine::Material& material);

void DrawMaskCmd(engine::CommandBuffer& cmd, const engine::Held<engine::Material>& material, int pass);
void DrawNativeIconBatchInstancedCmd(engine::CommandBuffer& cmd, const std::vector<engine::Matrix4>& matrices,
                                     const IconCollection& kind);
void DrawNativeEdgeIconBatchInstancedCmd(engine::CommandBuffer& cmd, const std::vector<engine::Matrix4>& matrices,
                                         const IconCollection& kind);

}
