/*
 * Dents a mesh by moving its vertices, measures how bent it has become and takes the dents out
 * again. A contact is split into its points, each handed to the CrumpleMesh on the collider that
 * was struck, and one that is hard enough becomes a force for Deform. Deform edits a private copy
 * and leaves bounds, normals, collider and the OnDeform event to Apply, which runs once at the end
 * of the frame for all its dents while the object is active. The undeformed mesh and the copy must
 * keep the same vertex order, since damage, colours and repair compare them index by index.
 */
#include "world/vehicles/damage/CrumpleMesh.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/Tags.h"

ENGINE_DESCRIBE(App::CrumpleMesh) {
    ENGINE_FIELD(Hardness);
    ENGINE_FIELD(MaxDeformationRadius);
    ENGINE_FIELD(MaxVertexMov);
    ENGINE_FIELD(RandomFactorDeformation);
    ENGINE_FIELD(DeformationsScale);
    ENGINE_FIELD(DeformMeshCollider);
    ENGINE_FIELD(LimitDeformationToMeshBounds);
    ENGINE_FIELD(RecalculateNormals);
    ENGINE_FIELD(DeformedColor);
    ENGINE_FIELD(ColorDeformationDistance);
    ENGINE_FIELD(OverrideMaster);
    ENGINE_FIELD(MeshFilter);
}

namespace App {

using engine::Color, engine::Ref, engine::Vector3;

// Keeps a Hardness of 0 from dividing by zero; at this floor a force is multiplied by 100.
constexpr float MinHardness = 0.01f;
constexpr float MinDentRadius = 0.025f; ///< metres

// An axis with a scale of 0 is left as it is, so a flattened object yields no infinities.
static Vector3 DividedByScale(Vector3 value, Vector3 scale) {
    for (int axis = 0; axis < 3; ++axis)
        if (scale[axis] != 0) value[axis] /= scale[axis];
    return value;
}

/// 0..1. Vertices that a hard edge or a colour has doubled get the same value, so dents do not tear the mesh open.
static float NoiseAt(Vector3 position, float seed) {
    return engine::Repeat(std::sin(Dot(position, Vector3{12.9898f, 78.233f, 37.719f}) + seed) * 437.5453f, 1);
}

void CrumpleMesh::Initialize(const Ref<VehicleComponents>&) {
    if (isInitialized) return;
    Master = {};
    // A mesh on the body's own object has no master. Otherwise the search climbs until one object
    // has both a body and a CrumpleMesh, passing over a body without one.
    if (!FindComponent<engine::Body>())
        for (auto above = Sceneling()->Parent(); above && !Master; above = above->Parent())
            if (above->FindComponent<engine::Body>()) Master = above->FindComponent<CrumpleMesh>();
    if (Master && !OverrideMaster) {
        Hardness = Master->Hardness;
        MaxVertexMov = Master->MaxVertexMov;
        RandomFactorDeformation = Master->RandomFactorDeformation;
        DeformationsScale = Master->DeformationsScale;
        DeformMeshCollider = Master->DeformMeshCollider;
        DeformedColor = Master->DeformedColor;
        ColorDeformationDistance = Master->ColorDeformationDistance;
    }
    // Recorded after the master's values were copied, so Repair returns to the inherited settings.
    hardnessOrg = Hardness;
    deformationScaleOrg = DeformationsScale;
    randomFactorDeformationOrg = RandomFactorDeformation;
    parentScaleFactor = Sceneling()->LocalScale();
    for (auto object = Sceneling(); object; object = object->Parent())
        parentScaleFactor = parentScaleFactor * object->LocalScale();
    PrepareMesh();
    m_MeshCollider = FindComponent<engine::MeshCollider>();
    Sceneling()->FindAllInChildren(allDeformables);
    isInitialized = true;
}

void CrumpleMesh::Deinitialize() {
    applyingChanges.Stop();
    // The shared mesh has to be back on the renderer before m_Source is dropped: the next
    // PrepareMesh reads the renderer's mesh and would otherwise take the dented one for
    // undeformed.
    if (m_Deformed && MeshFilter) MeshFilter->SetMesh(m_Source);
    m_Source = m_Deformed = nullptr;
    structuralDamage = 0;
    Master = {};
    LastContact = {};
    allDeformables.Clear();
    m_OnDeform.Clear();
    isInitialized = false;
}

bool CrumpleMesh::PrepareMesh() {
    if (m_Source) return bool(MeshFilter);
    if (!MeshFilter) MeshFilter = FindComponent<engine::MeshRenderer>();
    if (MeshFilter) m_Source = MeshFilter->SharedMesh();
    if (!m_Source)
        engine::Log::Error("Shared Mesh is null. [{0}] parent [{1}]", Sceneling()->Name(), Sceneling()->Root()->Name());
    return bool(m_Source);
}

// --- Denting

void CrumpleMesh::OnContactEnter(const engine::Contact& contact) {
    if (!isInitialized || !contact.object || contact.object->Tag() == Tags::FragmentableObject) return;
    Vector3 velocity = contact.relativeVelocity;
    if (const auto other = contact.collider ? contact.collider->Sceneling() : contact.object;
        other->Tag() == Tags::Impactor)
        if (const auto impactor = other->FindComponent<IImpactor>()) velocity = impactor->Force();
    velocity = ClampLength(velocity, IMPACT_MAX_VELOCITY);
    // One contact can touch several colliders, so each point goes to the mesh on its own collider,
    // or to this one if that has none.
    for (const engine::ContactPoint& point : contact.points) {
        const auto own = point.own ? point.own->FindComponent<CrumpleMesh>() : nullptr;
        (own ? *own : *this).Collide(contact, point, velocity);
    }
}

void CrumpleMesh::Collide(const engine::Contact& contact, const engine::ContactPoint& point, Vector3 velocity) {
    // With a hardness of 1 this drops speeds below 0.5 m/s, with a hardness of 4 those below 1
    // m/s.
    if (velocity.LengthSquared() / std::max(Hardness, MinHardness) < 0.25f) return;
    const float speedAlongNormal = Dot(point.normal, velocity);
    if (speedAlongNormal <= 0) return;
    LastContact = contact;
    LastContact.points = {};
    // At hardness 1 and without scaling, 10 m/s straight on gives 10 * 0.02 = 0.2 m of radius and
    // depth; the cap of 50 m/s gives 1 m.
    Deform(point.point, point.normal * (speedAlongNormal * 0.02f));
}

void CrumpleMesh::Deform(Vector3 point, Vector3 force) {
    if (!PrepareMesh()) return;
    Hardness = std::max(Hardness, MinHardness);
    RandomFactorDeformation = engine::Clamp01(RandomFactorDeformation);
    const engine::Sceneling& space = *MeshFilter->Sceneling();
    const Vector3 center = space.PointToLocal(point);
    Vector3 push = space.DirectionToLocal(force) / Hardness;
    if (const auto parent = Sceneling()->Parent()) push = DividedByScale(push, parent->LocalScale());
    push = DividedByScale(push, space.LocalScale());
    // Only the radius is capped here, not the push. It is also settled before DeformationsScale is
    // applied, which therefore changes a dent's depth and direction but not its reach.
    const float radius = MaxDeformationRadius > 0 ? std::min(push.Length(), MaxDeformationRadius) : push.Length();
    // Negated so that a NaN radius is turned away too.
    if (!(radius >= MinDentRadius)) return;
    if (DeformationsScale != Vector3::One)
        push = space.DirectionToLocal(space.DirectionToWorld(push) * DeformationsScale);

    const auto isInside = [&](Vector3 vertex) { return (vertex - center).LengthSquared() <= radius * radius; };
    // Checked before OwnMesh, so a dent that reaches no vertex neither makes a copy nor raises
    // OnDeform.
    if (std::ranges::none_of((m_Deformed ? m_Deformed : m_Source)->positions, isInside)) return;
    if (!m_Deformed) m_Deformed = MeshFilter->OwnMesh();
    const bool isColouring = ColorDeformationDistance > 0;
    if (isColouring) m_Deformed->colors.resize(m_Deformed->positions.size());

    const float seed = engine::Random::Value() * 100;
    for (size_t i = 0; i < m_Deformed->positions.size(); ++i) {
        Vector3& vertex = m_Deformed->positions[i];
        if (!isInside(vertex)) continue;
        const Vector3 original = m_Source->positions[i];
        // 1 at the centre and 0 at the rim; halfway out it is 1 - 0.25 = 0.75.
        const float falloff = 1 - (vertex - center).LengthSquared() / (radius * radius);
        vertex += push * (falloff * (1 - RandomFactorDeformation * NoiseAt(original, seed)));
        if (LimitDeformationToMeshBounds) vertex = m_Source->bounds.ClosestPoint(vertex);
        const Vector3 moved = vertex - original;
        // Measured from the undeformed position, so dents do not add up past the limit: with 0.3,
        // a vertex already 0.25 out and pushed 0.2 further ends at 0.3.
        if (MaxVertexMov > 0) vertex = original + ClampLength(moved, MaxVertexMov);
        if (!isColouring) continue;
        // Grows with the square: a move of half the distance gives 0.25, and a DeformedColor alpha
        // of 0.8 then blends in 0.2 of that colour. Blending starts from the undeformed colour, so
        // repeated dents do not compound.
        const float depth =
            std::min(moved.LengthSquared() / (ColorDeformationDistance * ColorDeformationDistance), 1.0f);
        const Color base = BaseColor(i);
        Color dented = Lerp(base, DeformedColor, DeformedColor.a * depth);
        dented.a = base.a;
        m_Deformed->colors[i] = dented;
    }
    // An active object waits, and further dents in the frame find the runlet pending and share its
    // one Apply.
    if (!Sceneling()->IsActive())
        Apply();
    else if (!applyingChanges)
        applyingChanges = StartRunlet(ApplyAtEndOfFrame());
}

Color CrumpleMesh::BaseColor(size_t vertex) const {
    return m_Source->colors.empty() ? Color::White : Color(m_Source->colors[vertex]);
}

engine::Runlet CrumpleMesh::ApplyAtEndOfFrame() {
    co_await engine::EndOfFrame();
    Apply();
}

void CrumpleMesh::Apply() {
    // Has to be stale before the event is raised, because listeners such as Deformation::OnDeform
    // ask for the damage at once.
    structuralDamage = -1;
    if (m_Deformed) {
        m_Deformed->RecomputeBounds();
        if (RecalculateNormals) RecalculateDentedNormals();
        m_Deformed->Changed();
    }
    if (DeformMeshCollider && m_MeshCollider) m_MeshCollider->SetMesh(m_Deformed ? m_Deformed : m_Source);
    m_OnDeform.Raise(this);
}

/// The rest of the mesh keeps its authored normals.
void CrumpleMesh::RecalculateDentedNormals() {
    m_Deformed->RecomputeNormals();
    // Exact comparison finds the untouched vertices, since Deform does not write to those outside
    // its radius.
    if (m_Source->normals.empty()) return;
    for (size_t i = 0; i < m_Deformed->positions.size(); ++i)
        if (m_Deformed->positions[i] == m_Source->positions[i]) m_Deformed->normals[i] = m_Source->normals[i];
}

// --- Measuring and repairing

float CrumpleMesh::StructuralDamage() const {
    if (structuralDamage >= 0) return structuralDamage;
    if (!m_Deformed) return structuralDamage = 0;
    Vector3 bending, size;
    for (size_t i = 0; i < m_Source->positions.size(); ++i)
        for (int axis = 0; axis < 3; ++axis)
            bending[axis] += std::abs(m_Deformed->positions[i][axis] - m_Source->positions[i][axis]);
    // The floor of 0.1 keeps a flat mesh from dividing by zero. The longest axis then weighs 1 and
    // the others more: in a mesh 4 long and 1 high, bending along the height counts four times.
    for (int axis = 0; axis < 3; ++axis)
        size[axis] = std::abs(parentScaleFactor[axis]) * std::max(m_Source->bounds.Size()[axis], 0.1f);
    const Vector3 sizeFactor = DividedByScale(Vector3::One * std::max({size.x, size.y, size.z}), size);
    // The vertex count cannot be 0 here, as a deformed copy exists only once a dent has found a
    // vertex.
    return structuralDamage = (bending / float(m_Source->positions.size()) * sizeFactor * parentScaleFactor).Length();
}

// Each mesh counts the same whatever its size; those that are gone or have no renderer are left
// out of the count as well as the sum.
float CrumpleMesh::AverageStructuralDamage() const {
    float sum = 0;
    int count = 0;
    for (const auto& mesh : allDeformables) {
        if (!mesh || !mesh->MeshFilter) continue;
        sum += mesh->StructuralDamage();
        ++count;
    }
    return count > 0 ? sum / float(count) : 0;
}

void CrumpleMesh::Repair() {
    if (Sceneling()->Parent()) Sceneling()->SetActive(true); // the vehicle itself is its spawner's to activate
    Repair(1);
}

void CrumpleMesh::Repair(float share, std::optional<Vector3> point, float radius) {
    // A tank contact in Deformation overwrites these three, and even a partial repair puts them
    // back. Before initialisation the recorded values are mere defaults, hence the check.
    if (isInitialized) {
        Hardness = hardnessOrg;
        DeformationsScale = deformationScaleOrg;
        RandomFactorDeformation = randomFactorDeformationOrg;
    }
    if (!m_Deformed) return;
    applyingChanges.Stop();
    // The copy is dropped before Apply, so the collider gets the shared mesh back and listeners
    // read a damage of 0.
    if (share >= 1 && !point) {
        m_Deformed = nullptr;
        MeshFilter->SetMesh(m_Source);
        return Apply();
    }
    const Vector3 center = point ? MeshFilter->Sceneling()->PointToLocal(*point) : Vector3();
    for (size_t i = 0; i < m_Deformed->positions.size(); ++i) {
        Vector3& vertex = m_Deformed->positions[i];
        if (point && Distance(vertex, center) >= radius) continue;
        // A share of 0.25 brings a vertex that is 0.2 out back to 0.15. The copy stays in use
        // after such a repair.
        vertex = Lerp(vertex, m_Source->positions[i], share);
        if (ColorDeformationDistance > 0) m_Deformed->colors[i] = Lerp(m_Deformed->colors[i], BaseColor(i), share);
    }
    Apply();
}

}
