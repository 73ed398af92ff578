#include "engine/render/Drawing.h"

namespace engine {
namespace {

constexpr int MostJoinedTriangles = 800; ///< placing more costs more than the draw call
constexpr int FirstBlendedQueue = 2500;
constexpr uint16_t Unplaced = 0xffff;

const Name s_ShowsNearest = "HOLLOW"; ///< draws its depth with the GPU's own placing, which differs in the last digit

}

std::span<const uint16_t> DrawList::AllIndices(const Entry& entry) const {
    Draw draw;
    const MeshUpload& upload = entry.mesh->Upload();
    upload.Fill(draw, *entry.mesh, entry.submesh, entry.level, m_View->isShadow);
    const MeshClusters* clusters =
        upload.ClustersFor(*entry.mesh, entry.submesh, entry.level, m_View->isShadow && entry.level > 0);
    return clusters && draw.count > 0 ? clusters->Indices() : std::span<const uint16_t>();
}

bool DrawList::IsSmall(const Batch& batch) const {
    const Entry& entry = m_Entries[m_Items[batch.first].index];
    if (!entry.mesh || entry.draw >= 0 || entry.isSkinned || entry.firstSoft >= 0 || entry.isDepth) return false;
    // Other shaders may read where the object stands.
    if (entry.material->Shader() != Drawing::DefaultMaterial()->Shader() ||
        entry.material->IsKeywordEnabled(s_ShowsNearest))
        return false;
    const size_t indices = batch.firstIndex >= 0 ? size_t(batch.indexCount) : AllIndices(entry).size();
    return indices > 0 && indices / 3 * batch.count <= MostJoinedTriangles;
}

bool DrawList::LookAlike(const Batch& a, const Batch& b) const {
    const Entry &one = m_Entries[m_Items[a.first].index], &other = m_Entries[m_Items[b.first].index];
    if (a.queue != b.queue || a.zone != b.zone || one.material != other.material || one.values != other.values ||
        one.keywords != other.keywords || one.receivesShadows != other.receivesShadows ||
        one.isMirrored != other.isMirrored)
        return false;
    if (m_View->isShadow) return true;
    // Instances of one batch may differ in colour and lamps, so all of them are compared.
    const Instance& look = one.instance;
    const auto isSame = [&](const Batch& batch) {
        for (uint32_t i = batch.first; i < batch.first + batch.count; ++i)
            if (m_Instances[i].tint != look.tint || m_Instances[i].numbers != look.numbers) return false;
        return true;
    };
    return isSame(a) && isSame(b);
}

void DrawList::Place(const Batch& batch, size_t basePoint) {
    const Entry& entry = m_Entries[m_Items[batch.first].index];
    const Mesh& mesh = *entry.mesh;
    const bool isPart = batch.firstIndex >= 0;
    const std::span<const uint16_t> all = isPart ? std::span<const uint16_t>() : AllIndices(entry);
    const size_t count = isPart ? size_t(batch.indexCount) : all.size();
    const auto indexAt = [&](size_t i) { return isPart ? m_Indices[size_t(batch.firstIndex) + i] : all[i]; };
    if (m_Placed.size() < mesh.positions.size()) m_Placed.resize(mesh.positions.size(), Unplaced);
    for (uint32_t instance = batch.first; instance < batch.first + batch.count; ++instance) {
        const Vector4* rows = m_Entries[m_Items[instance].index].instance.rows;
        const Vector3 r0 = rows[0].XYZ(), r1 = rows[1].XYZ(), r2 = rows[2].XYZ();
        const Vector3 n0 = Cross(r1, r2), n1 = Cross(r2, r0),
                      n2 = Cross(r0, r1); // turn normals under uneven scales too
        const float side = Dot(r0, n0) < 0 ? -1.0f : 1.0f;
        for (size_t i = 0; i < count; ++i) {
            const uint16_t index = indexAt(i);
            if (m_Placed[index] == Unplaced) {
                const Vector3 p = mesh.positions[index];
                const Vector3 n = index < mesh.normals.size() ? mesh.normals[index] : Vector3::Up;
                m_Placed[index] = uint16_t(m_Points.size() - basePoint);
                m_Points.push_back({{Dot(r0, p) + rows[0].w, Dot(r1, p) + rows[1].w, Dot(r2, p) + rows[2].w},
                                    MeshUpload::PackNormal(Vector3{Dot(n0, n), Dot(n1, n), Dot(n2, n)}.Unit() * side),
                                    index < mesh.colors.size() ? mesh.colors[index].bytes : VertexColor().bytes,
                                    index < mesh.uvs.size() ? mesh.uvs[index] : Vector2()});
            }
            m_Indices.push_back(m_Placed[index]);
        }
        for (size_t i = 0; i < count; ++i) m_Placed[indexAt(i)] = Unplaced;
    }
}

void DrawList::JoinSmallBatches() {
    constexpr int None = -1, MostChains = 24, Longest = 70; // its points can still be numbered with 16 bits
    struct Chain {
        int end, length;
    };
    std::array<Chain, MostChains> chains; // that may still grow
    int count = 0;
    m_Next.assign(m_Batches.size(), None);
    std::vector<uint8_t>& isJoined = m_Seen;
    isJoined.assign(m_Batches.size(), 0);
    for (int i = 0; i < int(m_Batches.size()); ++i) {
        const bool isBlended = m_Batches[i].queue >= FirstBlendedQueue; // keeps its order from back to front
        const bool isSmall = IsSmall(m_Batches[i]);
        const auto last = chains.begin() + count;
        const auto chain = !isSmall ? last : std::find_if(chains.begin(), last, [&](const Chain& other) {
            return other.length < Longest && LookAlike(m_Batches[other.end], m_Batches[i]);
        });
        if (chain != last) {
            m_Next[std::exchange(chain->end, i)] = i;
            isJoined[i] = 1;
            ++chain->length;
            continue;
        }
        if (isBlended) count = 0;
        if (isSmall && count < MostChains) chains[count++] = {i, 1};
    }
    size_t kept = 0;
    for (size_t i = 0; i < m_Batches.size(); ++i) {
        if (isJoined[i]) continue;
        Batch batch = m_Batches[i];
        if (m_Next[i] != None) JoinFrom(int(i), batch);
        m_Batches[kept++] = batch;
    }
    m_Batches.resize(kept);
}

void DrawList::JoinFrom(int first, Batch& joined) {
    Entry& entry = m_Entries[m_Items[joined.first].index];
    Draw draw{
        .material = entry.material, .block = entry.values, .moreKeywords = entry.keywords, .layout = &Layout(false)};
    draw.first = int(m_Indices.size());
    draw.baseVertex = int(m_Points.size());
    for (int part = first; part >= 0; part = m_Next[part]) Place(m_Batches[part], size_t(draw.baseVertex));
    draw.count = int(m_Indices.size()) - draw.first;
    entry.draw = int(m_Draws.size());
    entry.submesh = 1; // its memory is this list's own
    m_Draws.push_back(draw);
    Instance& instance = m_Instances[joined.first];
    instance.rows[0] = {1, 0, 0, 0};
    instance.rows[1] = {0, 1, 0, 0};
    instance.rows[2] = {0, 0, 1, 0};
    joined.count = 1;
    joined.firstIndex = -1;
}

}
