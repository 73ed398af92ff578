/*
 * Builds a decal's mesh by cutting visible triangles to the decal's box, and draws it just above
 * the surface. Project works in the decal's local space, where the box is centred on the origin
 * and the decal looks along +z. Physics finds nearby colliders, their mesh renderers supply the
 * triangles, and Clip trims each one to the six sides.
 */
#include "engine/effects/Decal.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/DrawList.h"
#include "engine/render/MeshRenderer.h"

namespace engine {

namespace {

constexpr float Above = 0.01f; ///< metres over the surface

/// Cuts a polygon off where `axis * sign` exceeds `limit`.
void Clip(std::vector<Vector3>& polygon, int axis, float sign, float limit) {
    // Kept between calls and swapped with the polygon to reuse its memory, so Clip must not run on
    // two threads at once.
    static std::vector<Vector3> kept;
    kept.clear();
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vector3 a = polygon[i], b = polygon[(i + 1) % polygon.size()];
        // How far each end lies inside the limit; negative is outside.
        const float da = limit - a[axis] * sign, db = limit - b[axis] * sign;
        if (da >= 0) kept.push_back(a);
        // The edge crosses the limit, so the crossing point is added. With a limit of 0.5 and ends
        // at 0.2 and 0.8, that is 0.3 / 0.6, halfway.
        if ((da >= 0) != (db >= 0)) kept.push_back(LerpUnclamped(a, b, da / (da - db)));
    }
    polygon.swap(kept);
}

}

void Decal::OnObjectEnabled() {
    // A projected decal is rebuilt on each enabling, as its surroundings may have changed; a flat
    // one keeps its mesh.
    if (m_IsProjected || !m_Mesh) Project();
    Renderer::OnObjectEnabled();
}

void Decal::SetTint(Color color) {
    m_Color = color;
    Values().SetColor("_Color", color);
}

void Decal::Project() {
    m_Mesh = NewAsset<engine::Mesh>("Decal");
    const Vector3 half = m_Size * 0.5f;
    const Matrix4 fromWorld = Sceneling()->FromWorld();
    const auto add = [&](std::span<const Vector3> polygon) {
        const uint32_t first = uint32_t(m_Mesh->positions.size());
        for (const Vector3 corner : polygon) {
            m_Mesh->positions.push_back(corner - Vector3{0, 0, Above});
            // Local -size/2 to size/2 becomes 0 to 1: with a width of 2, a corner at x = 0.5 gets
            // 0.75.
            m_Mesh->uvs.push_back({corner.x / m_Size.x + 0.5f, corner.y / m_Size.y + 0.5f});
        }
        // A fan around the first corner, which works because a clipped triangle stays convex. Four
        // corners give 0 1 2 and 0 2 3.
        for (uint32_t i = 2; i < polygon.size(); ++i)
            m_Mesh->indices.insert(m_Mesh->indices.end(), {first, first + i - 1, first + i});
    };

    // Colliders tell what is there; the visible meshes there get the decal.
    std::array<Ref<Collider>, 16> near;
    const int count = !m_IsProjected ? 0
                                     : Physics::FindInBox(near, Sceneling()->Position(), half, Sceneling()->Rotation(),
                                                          {.hitsTriggers = false});
    std::vector<Ref<MeshRenderer>> surfaces;
    for (int i = 0; i < count; ++i) {
        List<Ref<MeshRenderer>> found;
        near[i]->Sceneling()->FindAllInChildren(found);
        // Several colliders can lead to the same renderer, which would put the decal on it twice.
        for (const Ref<MeshRenderer>& surface : found)
            if (std::ranges::find(surfaces, surface) == surfaces.end()) surfaces.push_back(surface);
    }
    std::vector<Vector3> polygon;
    for (const Ref<MeshRenderer>& surface : surfaces) {
        const Held<engine::Mesh>& mesh = surface->SharedMesh();
        if (!mesh) continue;
        const Matrix4 toHere = fromWorld * surface->Sceneling()->ToWorld();
        // A cheap test of the whole mesh before its triangles are gone through one by one.
        if (!mesh->bounds.Transformed(toHere).Touches(Bounds::Around({}, m_Size))) continue;
        for (size_t i = 0; i + 2 < mesh->indices.size(); i += 3) {
            if (std::max({mesh->indices[i], mesh->indices[i + 1], mesh->indices[i + 2]}) >= mesh->positions.size())
                continue;
            polygon.clear();
            for (int corner = 0; corner < 3; ++corner)
                polygon.push_back(toHere.Point(mesh->positions[mesh->indices[i + corner]]));
            // Surfaces facing the decal have a normal near -z. The limit drops those tilted by
            // more than about 72 degrees, where the picture would smear.
            if (Cross(polygon[1] - polygon[0], polygon[2] - polygon[0]).Unit().z > -0.3f)
                continue; // turned away, or seen too flat
            for (int axis = 0; axis < 3 && !polygon.empty(); ++axis)
                for (const float sign : {-1.0f, 1.0f}) Clip(polygon, axis, sign, half[axis]);
            if (polygon.size() > 2) add(polygon);
        }
    }
    // A flat quad stands in when nothing was hit or projection is off, unless the decal needs a
    // surface; then the mesh stays empty and Collect skips it.
    if (m_Mesh->positions.empty() && !m_NeedsSurface)
        add(std::array{Vector3{-half.x, -half.y, 0}, Vector3{-half.x, half.y, 0}, Vector3{half.x, half.y, 0},
                       Vector3{half.x, -half.y, 0}});
    m_Mesh->RecomputeBounds();
    // Gives the box of a flat decal some thickness.
    m_Mesh->bounds.Grow(Above);
    m_Mesh->Changed();
    SetTint(m_Color);
    BoundsChanged();
}

Bounds Decal::LocalBounds() const { return m_Mesh ? m_Mesh->bounds : Bounds(); }

void Decal::Collect(DrawList& list, const View& view) {
    if (!m_Mesh || m_Mesh->indices.empty() || view.isShadow) return;
    const Held<Material> own = SharedMaterial();
    list.Add({.mesh = m_Mesh.Get(),
              .material = own ? own.Get() : MaterialFor(m_Look).Get(),
              .values = &Values(),
              .matrix = Sceneling()->ToWorld(),
              .box = WorldBounds(),
              .order = SortingOrder() - 100}); // below everything else that lies over the world
}

}

ENGINE_DESCRIBE(engine::Decal) {
    using engine::Decal;
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Look);
    ENGINE_FIELD(m_IsProjected);
    ENGINE_FIELD(m_NeedsSurface);
    ENGINE_FIELD(m_Color);
}
