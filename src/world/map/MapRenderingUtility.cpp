/*
 * Computes the matrices and visibility tests for map icons and draws icons, world mesh and mask.
 * The matrix functions keep no state and depend on their arguments alone, while the drawing
 * functions come in two forms. Those ending in Cmd record into a command buffer that runs later,
 * and the others draw at once. Both mask draws share one triangle, handed to the shader through a
 * global array.
 */
#include "world/map/MapRenderingUtility.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/Drawing.h"

namespace Zt::Map::MapRenderingUtility {

using engine::Matrix4, engine::Quaternion, engine::Vector3, engine::Vector4;

namespace {

// One triangle that covers the whole target: its long side runs from (-1, 3) to (3, -1) through
// the corner (1, 1), so the square from -1 to 1 lies inside it.
constexpr std::array<Vector4, 3> SCREEN_TRI{{{-1, 3, 0, 1}, {-1, -1, 0, 1}, {3, -1, 0, 1}}};
const engine::Name s_ScreenTriangle = "SCREEN_TRI";

/// The matrices stay unchanged until the buffer has run, so the command refers to them without a copy.
void DrawInstances(engine::CommandBuffer& cmd, MapIconMeshData& mesh, const engine::Held<engine::Material>& material,
                   const std::vector<Matrix4>& matrices) {
    if (matrices.empty() || !material || mesh.indices.IsEmpty()) return;
    cmd.Add([mesh = mesh.Mesh(), material, &matrices] {
        engine::Drawing::DrawNow(*mesh, 0, *material, 0, matrices, nullptr);
    });
}

}

// The offset turns with the map's orientation, so a rotated map swings its camera around the point
// instead of shifting it.
Matrix4 ViewMatrix(Vector3 position, Quaternion rotation, const MapCamera& camera) {
    return Matrix4::View(position + rotation * camera.offset, rotation * camera.angle);
}

bool CheckIfOnScreenVorn(const Matrix4& viewProjection, Vector3 point, float edge) {
    return CheckIfOnScreenPos(viewProjection, point, {edge, edge}).isInside;
}

ScreenPosition CheckIfOnScreenPos(const Matrix4& viewProjection, Vector3 point, engine::Vector2 edge) {
    const Vector3 projected = viewProjection.Project(point);
    return {std::abs(projected.x) < edge.x && std::abs(projected.y) < edge.y, {projected.x, projected.y}};
}

Vector3 WorldToScreenPointProjected(Vector3 forward, Vector3 cameraPosition, Vector3 point) {
    const float depth = Dot(forward, point - cameraPosition);
    // Depth is the signed distance along `forward`, which must have unit length. At depth -10 the
    // point moves 10.1 forward and ends 0.1 in front of the camera, its sideways offset unchanged.
    // Projected from behind, it would appear mirrored on the opposite side.
    return depth > 0 ? point : point - forward * (depth * 1.01f);
}

Quaternion RotateQuat(Quaternion rotation, RotationOptions option, RotateAxis lockedAxis, Quaternion keep, Vector3 up,
                      Vector3 right) {
    if (option == RotationOptions::LookUp) rotation = Quaternion::Look(up, right);
    if (option == RotationOptions::Keep) rotation = keep;
    if (lockedAxis == RotateAxis::None) return rotation;
    // X gives component 0, so the axes after it must follow in component order.
    const int axis = int(lockedAxis) - int(RotateAxis::X);
    Vector3 forward = rotation * Vector3::Forward, lockedUp;
    forward[axis] = 0;
    lockedUp[axis] = 1;
    // Locking Y turns a forward of (0.6, -0.8, 0) into (0.6, 0, 0), and the icon then turns about
    // Y only. A forward along the locked axis leaves nothing to look along, so the rotation stays
    // as it was.
    return forward == Vector3::Zero ? rotation : Quaternion::Look(forward, lockedUp);
}

Matrix4 IconMatrix(Vector3 position, const IconTransform& icon, Quaternion baseRotation,
                   const MapIconTransformData& kind, float scaling) {
    Quaternion rotation;
    if (kind.rotationOptions == RotationOptions::Velocity) rotation = Quaternion::Look(icon.velocity);
    if (kind.rotationOptions == RotationOptions::Override) rotation = kind.rotation;
    if (kind.rotationOptions == RotationOptions::Billboard) rotation = baseRotation;
    // LookUp and Keep are resolved in this call from the icon's own rotation, and the axis lock
    // applies last, whichever option chose the rotation.
    rotation = RotateQuat(rotation, kind.rotationOptions, kind.lockRotationAxis, icon.rotation,
                          icon.rotation * Vector3::Up, icon.rotation * Vector3::Right);
    // The upper limit applies first: size 20 at scaling 0.5 gives 10, which a maximum of 8 cuts to
    // 8. If the limits cross, the minimum wins.
    const float size = std::fmax(kind.minSize, std::fmin(kind.maxSize, kind.size * scaling));
    return Matrix4::Pose(position, rotation, Vector3::One * size);
}

Matrix4 EdgeIconMatrix(engine::Vector2 screenPosition, const MapIconTransformData& kind, const engine::Bounds& box,
                       float edgeScale, float aspect) {
    const Vector3 outward = Vector3{screenPosition.x, screenPosition.y, 0}.Unit();
    // The ray starts outside the box and points at the centre, so it meets the outer face. For a
    // box reaching 0.9 and a position of (2, 0), it starts at (3, 0) and hits at distance 2.1,
    // giving (0.9, 0). The box must stay within 3 of the centre.
    const engine::Ray inward{outward * 3, -outward};
    const std::optional<float> distance = box.Hit(inward);
    if (!distance) return {};
    const Vector3 point = inward.At(*distance);
    // Only x is stretched by the aspect, as the edge space is wider than high: 0.9 at aspect 1.6
    // becomes 1.44. With `lookAt` the icon's up side points away from the centre.
    return Matrix4::Pose({aspect * point.x, point.y, kind.sortingDepth},
                         kind.lookAt ? Quaternion::Look(Vector3::Forward, outward) : Quaternion::Identity,
                         Vector3::One * (kind.edgeIconSize * edgeScale));
}

void LoadProjectionMatrixSafe(const Matrix4& projection) { engine::Drawing::UseMatrices({}, projection); }

void DrawNativeMesh(Vector3 position, Vector3 scale, const engine::Mesh& mesh, const engine::Material& material,
                    const std::optional<Matrix4>& projection) {
    if (projection) LoadProjectionMatrixSafe(*projection);
    const Matrix4 matrix = Matrix4::Pose(position, {}, scale);
    engine::Drawing::DrawNow(mesh, -1, material, 0, {&matrix, 1});
}

void DrawMask(const engine::Material& material) {
    engine::ShaderValues::Global().SetVectorArray(s_ScreenTriangle, SCREEN_TRI);
    engine::Device::Fill(material);
}

void DrawMaskCmd(engine::CommandBuffer& cmd, const engine::Held<engine::Material>& material, int pass) {
    if (!material) return;
    // The array is set by a recorded command, so it is in place when the draw after it runs. That
    // draw has no mesh, only three vertices.
    cmd.SetGlobal([](engine::ShaderValues& global) { global.SetVectorArray(s_ScreenTriangle, SCREEN_TRI); });
    cmd.DrawProcedural({}, material, pass, engine::Topology::Triangles, 3);
}

void DrawNativeIconBatchInstancedCmd(engine::CommandBuffer& cmd, const std::vector<Matrix4>& matrices,
                                     const IconCollection& kind) {
    if (kind.icons.empty()) return;
    // Icons are grouped by settings id, so the first one's mesh and material serve the whole
    // batch.
    MapIconDataform& settings = *kind.icons[0].Settings();
    DrawInstances(cmd, settings.meshCached, settings.material, matrices);
}

void DrawNativeEdgeIconBatchInstancedCmd(engine::CommandBuffer& cmd, const std::vector<Matrix4>& matrices,
                                         const IconCollection& kind) {
    if (kind.icons.empty()) return;
    EdgeIcon& edge = kind.icons[0].Settings()->edgeIcon;
    if (edge.enabled) DrawInstances(cmd, edge.meshCached, edge.material, matrices);
}

}
