#include "engine/render/SkinnedRenderer.h"

#include "engine/render/Bones.h"
#include "engine/render/DrawList.h"

ENGINE_DESCRIBE(engine::SkinnedRenderer) {
    ENGINE_FIELD(m_Mesh);
    ENGINE_FIELD(m_RootBone);
    ENGINE_FIELD(m_BlendWeights);
}

namespace engine {

void SkinnedRenderer::SetMesh(const Held<engine::Mesh>& mesh) {
    m_Mesh = mesh;
    // Bones and blended copy belong to the old mesh. The blend weights stay and count by index for
    // the new one.
    m_HasBones = false;
    m_Blended = nullptr;
    m_IsBlendStale = true;
    BoundsChanged();
}

void SkinnedRenderer::SetRootBone(const Ref<engine::Sceneling>& root) {
    m_RootBone = root;
    m_HasBones = false;
    BoundsChanged();
}

const std::vector<Ref<Sceneling>>& SkinnedRenderer::Bones() {
    if (!m_HasBones) FindBones();
    return m_Bones;
}

void SkinnedRenderer::SetBones(std::vector<Ref<engine::Sceneling>> bones) {
    m_Bones = std::move(bones);
    // Bones are matched to the mesh by index, so a short list gets empty slots, which FillGaps
    // bridges, and a surplus is cut off.
    m_Bones.resize(m_Mesh ? m_Mesh->boneNames.size() : m_Bones.size());
    m_HasBones = true;
    FillGaps();
    BoundsChanged();
}

/// Level by level: somebody carried in a hand has bones of the same names further down.
static Ref<Sceneling> FindNearest(const Ref<Sceneling>& root, std::string_view name) {
    std::vector<Ref<Sceneling>> open{root};
    for (size_t next = 0; next < open.size(); ++next) {
        // Held by value: the push_back below may move the vector's memory.
        const Ref<Sceneling> object = open[next];
        if (object->Name() == name) return object;
        for (int i = 0; i < object->ChildCount(); ++i) open.push_back(object->Child(i));
    }
    return {};
}

void SkinnedRenderer::FindBones() {
    // Set even without a mesh, so the search is not repeated until SetMesh or SetRootBone asks for
    // it.
    m_HasBones = true;
    m_Bones.clear();
    if (!m_Mesh) return;
    const Ref<engine::Sceneling> root = m_RootBone              ? m_RootBone
                                        : Sceneling()->Parent() ? Sceneling()->Parent()
                                                                : Sceneling();
    for (const std::string& name : m_Mesh->boneNames) m_Bones.push_back(FindNearest(root, name));
    FillGaps();
}

void SkinnedRenderer::WriteBones(std::vector<Vector4>& rows) {
    // Comes first, as this call may be the one that fills m_Instead.
    const std::vector<Ref<engine::Sceneling>>& bones = Bones();
    for (size_t i = 0; i < m_Instead.size(); ++i) {
        if (m_Instead[i] >= 0 && !bones[m_Instead[i]]) FillGaps(); // a limb was taken away
        const int bone = m_Instead[i];
        const Matrix4 m = bone >= 0 ? bones[bone]->ToWorld() * m_Mesh->bindPoses[bone] : Sceneling()->ToWorld();
        for (int row = 0; row < 3; ++row)
            rows.push_back(
                {(&m.columns[0].x)[row], (&m.columns[1].x)[row], (&m.columns[2].x)[row], (&m.columns[3].x)[row]});
    }
}

// Lets the bones with skin vote by the sign of their 3x3 determinant, which is negative for a
// mirroring one. With 12 negative, 5 positive and 3 at zero the sum is 7, so the mesh counts as
// mirrored; a tie does not.
bool SkinnedRenderer::IsMirrored(std::span<const Vector4> rows) const {
    int more = 0; // most bones decide: some are hidden by a scale of 0
    for (size_t i = 0; i < m_CarriesSkin.size(); ++i) {
        if (!m_CarriesSkin[i]) continue;
        const float volume = Dot(Cross(rows[i * 3].XYZ(), rows[i * 3 + 1].XYZ()), rows[i * 3 + 2].XYZ());
        more += (volume < 0) - (volume > 0);
    }
    return more > 0;
}

void SkinnedRenderer::FillGaps() {
    const size_t count = m_Mesh ? std::min(m_Bones.size(), m_Mesh->bindPoses.size()) : 0;
    m_Instead.assign(count, -1);
    m_CarriesSkin.assign(count, false);
    if (count)
        for (const MeshData::BoneWeights& point : m_Mesh->weights)
            for (int i = 0; i < 4; ++i)
                if (point.weights[i] > 0 && point.bones[i] < count) m_CarriesSkin[point.bones[i]] = true;
    std::vector<Vector3> places; // in the mesh
    // A bind pose leads from mesh to bone, so the translation of its inverse is where the bone
    // sits in the unposed mesh.
    for (size_t i = 0; i < count; ++i) places.push_back(m_Mesh->bindPoses[i].Inverse().Translation());
    for (size_t i = 0; i < count; ++i) {
        float nearest = INFINITY;
        for (size_t other = 0; other < count; ++other) {
            // The -1 makes a present bone win for itself, even over another at the same place with
            // distance 0. If none is present, m_Instead stays -1.
            const float distance = other == i ? -1 : Distance(places[i], places[other]);
            if (m_Bones[other] && distance < nearest) nearest = distance, m_Instead[i] = int(other);
        }
    }
}

int SkinnedRenderer::FindBlendShape(std::string_view name) const {
    if (m_Mesh)
        for (size_t i = 0; i < m_Mesh->blendShapes.size(); ++i)
            if (m_Mesh->blendShapes[i].name == name) return int(i);
    return -1;
}

void SkinnedRenderer::SetBlendShapeWeight(int shape, float weight) {
    // As size_t a negative shape is huge, so the -1 of FindBlendShape fails here as well.
    if (!m_Mesh || size_t(shape) >= m_Mesh->blendShapes.size()) Raise("Mesh has no such blend shape");
    if (size_t(shape) >= m_BlendWeights.size()) m_BlendWeights.Resize(shape + 1);
    if (std::exchange(m_BlendWeights[shape], weight) != weight) m_IsBlendStale = true;
}

const Mesh& SkinnedRenderer::Shown() {
    if (std::exchange(m_IsBlendStale, false)) {
        bool isBlended = false;
        for (const float weight : m_BlendWeights) isBlended |= weight != 0;
        if (!isBlended) {
            m_Blended = nullptr;
        } else {
            if (!m_Blended) m_Blended = NewAsset<engine::Mesh>(m_Mesh->Name(), static_cast<const MeshData&>(*m_Mesh));
            // Starts from the mesh's own points each time; adding to the last result would pile up
            // old weights.
            m_Blended->positions = m_Mesh->positions;
            m_Blended->normals = m_Mesh->normals;
            for (size_t shape = 0; shape < std::min(m_BlendWeights.size(), m_Mesh->blendShapes.size()); ++shape) {
                // Weights are percentages: at 50, a point that the shape shifts by 0.2 moves by
                // 0.1.
                const float part = m_BlendWeights[shape] / 100;
                const Mesh::BlendShape& from = m_Mesh->blendShapes[shape];
                if (part == 0) continue;
                for (size_t i = 0; i < std::min(from.positions.size(), m_Blended->positions.size()); ++i)
                    m_Blended->positions[i] += from.positions[i] * part;
                for (size_t i = 0; i < std::min(from.normals.size(), m_Blended->normals.size()); ++i)
                    m_Blended->normals[i] = m_Blended->normals[i] + from.normals[i] * part;
            }
            m_Blended->Changed();
        }
    }
    return m_Blended ? *m_Blended : *m_Mesh;
}

MeshData SkinnedRenderer::Bake() {
    if (!m_Mesh) return {};
    MeshData baked = Shown();
    std::vector<Vector4> rows;
    WriteBones(rows);
    const Matrix4 back = Sceneling()->FromWorld();
    for (size_t i = 0; i < baked.positions.size() && i < baked.weights.size(); ++i) {
        const Vector4 point(baked.positions[i], 1),
            normal(i < baked.normals.size() ? baked.normals[i] : VertexNormal(), 0);
        Vector3 p, n;
        for (int k = 0; k < 4; ++k) {
            const size_t bone = size_t(baked.weights[i].bones[k]) * 3;
            if (baked.weights[i].weights[k] <= 0 || bone + 2 >= rows.size()) continue;
            for (int axis = 0; axis < 3; ++axis) {
                const Vector4& row = rows[bone + axis];
                p[axis] += baked.weights[i].weights[k] * (Dot(row.XYZ(), point.XYZ()) + row.w);
                n[axis] += baked.weights[i].weights[k] * Dot(row.XYZ(), normal.XYZ());
            }
        }
        baked.positions[i] = back.Point(p);
        if (i < baked.normals.size()) baked.normals[i] = back.Direction(n).Unit();
    }
    baked.weights.clear();
    baked.blendShapes.clear();
    baked.RecomputeBounds();
    return baked;
}

Bounds SkinnedRenderer::LocalBounds() const { return m_Mesh ? m_Mesh->bounds : Bounds(); }

Bounds SkinnedRenderer::WorldBounds() const {
    if (!m_Mesh || m_Mesh->bounds.IsEmpty()) return {};
    // Wherever its bones went (a body may lie far from its object): around one of them, with room for stretched limbs.
    const engine::Sceneling* middle = Sceneling().Get();
    for (size_t i = 0; i < m_Bones.size(); ++i)
        if (m_Bones[i] && i < m_CarriesSkin.size() && m_CarriesSkin[i]) {
            middle = m_Bones[i].Get();
            break;
        }
    // The same length on each axis, so the bone's rotation does not matter: a mesh of 0.6 by 1.8
    // by 0.4 at scale 1 gives 3.6. abs keeps a mirroring scale from making it negative.
    const Vector3 scale = middle->Scale(), size = m_Mesh->bounds.Size();
    const float largest = std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
    return Bounds::Around(middle->Position(), Vector3::One * (2 * largest * std::max({size.x, size.y, size.z})));
}

void SkinnedRenderer::Collect(DrawList& list, const View&) {
    if (!m_Mesh || m_Mesh->positions.empty()) return;
    // Without one set of weights per point the mesh cannot be skinned and is drawn rigidly at the
    // object.
    if (m_Mesh->weights.size() != m_Mesh->positions.size()) return CollectMesh(list, Shown(), Sceneling()->ToWorld());
    // Several views may collect the same pose: the rows are written once for it, and later calls
    // reuse m_FirstBone.
    if (m_BonesFrame != Bones::Pose()) {
        m_BonesFrame = Bones::Pose();
        std::vector<Vector4>& rows = Bones::Rows();
        // Counted in bones, not rows: with 180 rows already there, this mesh starts at bone 60.
        m_FirstBone = uint32_t(rows.size() / 3);
        WriteBones(rows);
        m_IsMirrored = IsMirrored(std::span(rows).subspan(size_t(m_FirstBone) * 3));
    }
    CollectMesh(list, Shown(), {}, m_FirstBone, m_IsMirrored);
}

}
