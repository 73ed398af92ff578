/*
 * Collects the colliders in a box as geometry for the navigation build and ties the resulting mesh
 * to the life of a scene object. AddColliders chooses the colliders and their area, and
 * AddCollider turns each into a shape or triangles in the world. A surface with a mesh puts it
 * into use when enabled; one without builds it on its first frame, and Build puts it into use
 * then. m_Handle stands for that use. SaveAll bakes the surfaces to files, and CheckAll compares
 * existing meshes with the present colliders.
 */
#include "engine/navigation/NavSurface.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/navigation/NavGeometry.h"
#include "engine/navigation/NavMesh.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

// Joins the height samples into a grid with two triangles per cell. With 3 columns, point 4 closes
// the cell of points 0, 1, 3 and 4 with the triangles 0, 3, 4 and 0, 4, 1.
void AddTerrain(NavGeometry& geometry, const Matrix4& pose, const TerrainCollider& terrain, int area) {
    std::vector<Vector3> points;
    std::vector<int> indices;
    const int columns = terrain.Columns();
    for (int row = 0; row < terrain.Rows(); ++row)
        for (int column = 0; column < columns; ++column) {
            const int at = row * columns + column;
            points.push_back(
                {float(column) * terrain.Spacing(), terrain.Heights()[at], float(row) * terrain.Spacing()});
            if (row > 0 && column > 0)
                indices.insert(indices.end(), {at - columns - 1, at - 1, at, at - columns - 1, at, at - columns});
        }
    geometry.AddMesh(pose, points, indices, area);
}

void AddCollider(NavGeometry& geometry, const Collider& collider, int area) {
    const Ref<Sceneling> object = collider.Sceneling();
    const Matrix4 pose = object->ToWorld() * Matrix4::Pose(collider.Center(), {});
    if (const auto* box = dynamic_cast<const BoxCollider*>(&collider)) return geometry.AddBox(pose, box->Size(), area);
    if (const auto* terrain = dynamic_cast<const TerrainCollider*>(&collider))
        return AddTerrain(geometry, pose, *terrain, area);
    if (const auto* mesh = dynamic_cast<const MeshCollider*>(&collider)) {
        if (!mesh->Mesh()) return;
        const auto& indices = mesh->Mesh()->indices;
        return geometry.AddMesh(pose, mesh->Mesh()->positions,
                                {reinterpret_cast<const int*>(indices.data()), indices.size()}, area, mesh->IsConvex());
    }
    // Round ones stay round: they take the largest scale.
    const Vector3 scale = object->Scale();
    const float factor = std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
    // The scale is left out of this pose, since the factor already holds it: a radius of 0.5 under
    // scale (1, 2, 1) becomes 1.
    const auto place = [&](Quaternion turn) { return Matrix4::Pose(pose.Translation(), object->Rotation() * turn); };
    if (const auto* sphere = dynamic_cast<const SphereCollider*>(&collider))
        geometry.AddSphere(place({}), sphere->Radius() * factor, area);
    else if (const auto* capsule = dynamic_cast<const CapsuleCollider*>(&collider)) {
        const Quaternion along = capsule->Axis() == 0   ? Quaternion::Euler(0, 0, 90)
                                 : capsule->Axis() == 2 ? Quaternion::Euler(90, 0, 0)
                                                        : Quaternion();
        geometry.AddCapsule(place(along), capsule->Radius() * factor, capsule->Height() * factor, area);
    }
}

}

void NavGeometry::AddColliders(const Bounds& box, LayerMask layers, int area) {
    List<Ref<Collider>> colliders;
    Scenes::FindAll(colliders);
    for (const Ref<Collider>& collider : colliders) {
        if (collider->IsTrigger() || !collider->IsActiveAndEnabled() || !layers.Has(collider->Sceneling()->Layer()))
            continue;
        // What physics moves is no lasting ground; a collider without a body or with a kinematic
        // one counts.
        if (collider->Body() && !collider->Body()->IsKinematic()) continue;
        if (!collider->WorldBounds().Touches(box)) continue;
        int own = area;
        if (const Ref<NavGround> ground = collider->FindInParents<NavGround>()) {
            if (ground->m_IsLeftOut) continue;
            // An unknown name gives a negative area, and the collider is still added with it after
            // the error.
            own = ground->m_IsBlocked ? Blocked : Navigation::FindArea(ground->m_Area);
            if (own < 0 && !ground->m_IsBlocked)
                Log::Error("{0}: there is no area '{1}', so nobody walks there", ground->Path(), ground->m_Area);
        }
        AddCollider(*this, *collider, own);
    }
}

void NavSurface::OnFirstFrame() {
    if (!m_Mesh) Build();
}
void NavSurface::OnObjectEnabled() {
    if (m_Mesh) m_Handle = Navigation::Add(m_Mesh);
}
// OnMarkedDestroyed comes here too, so the handle is emptied as it is passed on and is not removed
// twice.
void NavSurface::OnObjectDisabled() { Navigation::Remove(std::exchange(m_Handle, {})); }

void NavSurface::Build() {
    const Bounds box = Bounds::Around(m_Center, m_Size);
    NavGeometry geometry;
    geometry.AddColliders(box, m_Layers);
    if (!m_Mesh) m_Mesh = NewAsset<NavMesh>(Sceneling()->Name(), m_AgentType);
    m_Mesh->Build(geometry, box);
    // An inactive surface gets its mesh too, but OnObjectEnabled puts it into use later.
    if (!Navigation::IsInUse(m_Handle) && IsActiveAndEnabled()) m_Handle = Navigation::Add(m_Mesh);
}

Wait NavSurface::BuildAsync() {
    const Bounds box = Bounds::Around(m_Center, m_Size);
    NavGeometry geometry;
    geometry.AddColliders(box, m_Layers);
    if (!m_Mesh) m_Mesh = NewAsset<NavMesh>(Sceneling()->Name(), m_AgentType);
    // Unlike in Build, the mesh is in use before it is built, so a new one is empty until the
    // background work ends.
    if (!Navigation::IsInUse(m_Handle) && IsActiveAndEnabled()) m_Handle = Navigation::Add(m_Mesh);
    return m_Mesh->BuildAsync(std::move(geometry), box);
}

bool NavSurface::CheckAll() {
    List<Ref<NavSurface>> surfaces;
    Scenes::FindAll(surfaces);
    bool isUpToDate = true;
    for (const Ref<NavSurface>& surface : surfaces) {
        if (!surface->m_Mesh) continue;
        const Bounds box = Bounds::Around(surface->m_Center, surface->m_Size);
        NavGeometry geometry;
        geometry.AddColliders(box, surface->m_Layers);
        const List<Vector3> changed = surface->m_Mesh->ChangedTiles(geometry, box);
        if (changed.IsEmpty()) continue;
        isUpToDate = false;
        std::string places;
        // Five places at most are named, while the count in the message covers all of them.
        for (int i = 0; i < std::min(changed.Count(), 5); ++i)
            places += FormatFixed("{0}{1:0}, {2:0}", i ? "; " : "", changed[i].x, changed[i].z);
        Log::Error("{0}: what is solid has changed at {1} places of the navigation mesh, such as {2}", surface->Path(),
                   changed.Count(), places);
    }
    return isUpToDate;
}

void NavSurface::SaveAll() {
    const std::filesystem::path folder = Assets::Root() / "navigation";
    std::filesystem::create_directories(folder);
    List<Ref<NavSurface>> surfaces;
    Scenes::FindAll(surfaces);
    for (const Ref<NavSurface>& surface : surfaces) {
        surface->Build();
        // Carving follows the build and precedes saving, so that the file holds the carving that
        // belongs to the new tiles.
        surface->m_Mesh->CarveObstacles();
        // Scene and object name make the file name, so the surfaces of one scene need different
        // names to get a file each.
        const std::filesystem::path file =
            folder / (surface->Sceneling()->Scene()->Name() + "_" + surface->Sceneling()->Name() + ".navmesh");
        surface->m_Mesh->Save(file);
        Log::Info("Wrote {0}", file.string());
    }
}

}

ENGINE_DESCRIBE(engine::NavSurface) {
    using engine::NavSurface;
    // The handle is not among the fields, as it has a meaning only while the scene runs.
    ENGINE_FIELD(m_Mesh);
    ENGINE_FIELD(m_AgentType);
    ENGINE_FIELD(m_Center);
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Layers);
}

ENGINE_DESCRIBE(engine::NavGround) {
    using engine::NavGround;
    ENGINE_FIELD(m_Area);
    ENGINE_FIELD(m_IsBlocked);
    ENGINE_FIELD(m_IsLeftOut);
}
