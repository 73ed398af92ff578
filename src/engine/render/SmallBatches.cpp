/*
 * Trades draw calls against work on single triangles. SplitBatches breaks instanced batches into
 * single ones, because FilterTriangles and SplitZones skip batches of several instances.
 * FilterTriangles copies the indices that its filter keeps into m_Cut, and SplitZones divides such
 * a range by zone. JoinSmallBatches moves what is small and looks alike into common buffers in
 * world space; it belongs last, since a joined entry carries a finished draw that the other steps
 * refuse. A batch is a range of m_Items, to which m_Instances runs parallel.
 */
#include "engine/render/Camera.h"
#include "engine/render/CpuSkinning.h"
#include "engine/render/Drawing.h"
#include "engine/render/TriangleFilter.h"

namespace engine {
namespace {

constexpr int MostJoinedTriangles = 800;  ///< placing more costs more than the draw call
constexpr int TrianglesPerJoin = 4'000;   ///< a driver needs far longer for one large piece than for several
constexpr int MostSplitTriangles = 1'500; ///< of each instance
constexpr int FirstBlendedQueue = 2500;
// Marks a free slot in m_Placed. No real index reaches it: a join has at most 4,000 triangles, so
// at most 12,000 points.
constexpr uint16_t Unplaced = 0xffff;

const Name s_ShowsNearest = "HOLLOW"; ///< draws its depth with the GPU's own placing, which differs in the last digit

using Shaders = std::vector<Held<Shader>>;

Shaders FindAll(std::initializer_list<const char*> names) {
    Shaders found;
    for (const char* name : names) found.push_back(Shader::Find(name));
    return found;
}

bool Contains(const Shaders& shaders, const Material& material) {
    return std::ranges::find(shaders, material.Shader()) != shaders.end();
}

/// They find all that they need in placed points; others may read where the object stands.
const Shaders& ForPlacedPoints() {
    static const Shaders& shaders = *new Shaders(FindAll({"World", "Ground", "Window", "Neon"}));
    return shaders;
}

/// Their near pixels show a pattern, which must not end in the middle of a wall.
bool HasPattern(const Material& material) {
    static const Shaders& shaders = *new Shaders(FindAll({"Wall"}));
    return Contains(shaders, material);
}

/// They leave every point where the mesh has it.
const Shaders& ForStillPoints() {
    static const Shaders& shaders =
        *new Shaders(FindAll({"World", "Ground", "Window", "Neon", "Wall", "Water", "Suit"}));
    return shaders;
}

}

// Comes back empty when there are no clusters or nothing to draw. TrianglesOf is then 0, and the
// steps here leave the batch as it is.
std::span<const uint16_t> DrawList::AllIndices(const Entry& entry) const {
    Draw draw;
    const MeshUpload& upload = entry.mesh->Upload();
    upload.Fill(draw, *entry.mesh, entry.submesh, entry.level, m_View->isShadow);
    const MeshClusters* clusters =
        upload.ClustersFor(*entry.mesh, entry.submesh, entry.level, m_View->isShadow && entry.level > 0);
    return clusters && draw.count > 0 ? clusters->Indices() : std::span<const uint16_t>();
}

// Skinned and soft points are out, as Place reads the mesh's own ones. JoinFrom sets draw, so
// nothing is joined twice.
bool DrawList::CanBePlaced(const Entry& entry) {
    return entry.mesh && entry.draw < 0 && !entry.isSkinned && entry.firstSoft < 0 && !entry.isDepth &&
           Contains(ForPlacedPoints(), *entry.material) && !entry.material->IsKeywordEnabled(s_ShowsNearest);
}

bool DrawList::HasOneLook(const Batch& batch) const {
    const Instance& look = FirstOf(batch).instance;
    for (uint32_t i = batch.first; i < batch.first + batch.count; ++i) // they may differ in colour and lamps
        if (m_Instances[i].tint != look.tint || m_Instances[i].numbers != look.numbers) return false;
    return true;
}

size_t DrawList::TrianglesOf(const Batch& batch) const {
    return (batch.firstIndex >= 0 ? size_t(batch.indexCount) : AllIndices(FirstOf(batch)).size()) / 3;
}

void DrawList::SplitBatches() {
    m_Split.clear();
    for (const Batch& batch : m_Batches) {
        const size_t triangles = batch.count > 1 && CanBePlaced(FirstOf(batch)) ? TrianglesOf(batch) : 0;
        // Ten instances of 300 triangles become ten batches; with 1,600 triangles each they stay
        // instanced. So do instances of mixed tints or numbers, except in a shadow view, where
        // these do not count.
        if (triangles == 0 || triangles > MostSplitTriangles || !(m_View->isShadow || HasOneLook(batch))) {
            m_Split.push_back(batch);
            continue;
        }
        for (uint32_t i = batch.first; i < batch.first + batch.count; ++i) {
            m_Entries[m_Items[i].index].level =
                FirstOf(batch).level; // a coarser one did not get a draw call of its own
            m_Split.push_back({i, 1, m_Items[i].distance, batch.queue, batch.zone});
        }
    }
    m_Batches.swap(m_Split);
}

// Wider than CanBePlaced: filtering only drops indices and leaves the points where they are, so
// soft points and the HOLLOW keyword do no harm.
bool DrawList::IsFiltered(const Entry& entry) {
    return entry.mesh && entry.draw < 0 && !entry.isSkinned && !entry.isDepth &&
           Contains(ForStillPoints(), *entry.material);
}

void DrawList::FilterTriangles(Batch& batch) {
    const Entry& entry = FirstOf(batch);
    if (batch.count > 1 || !IsFiltered(entry)) return;
    const bool isPart = batch.firstIndex >= 0;
    const std::span<const uint16_t> all = isPart ? std::span<const uint16_t>() : AllIndices(entry);
    if (isPart ? batch.indexCount == 0 : all.empty()) return;

    using Side = TriangleFilter::Side;
    const Shader& shader = *entry.material->Shader();
    const RenderState& state =
        entry.material->State() ? *entry.material->State() : shader.StateOf(m_View->isShadow ? shader.ShadowPass() : 0);
    // Only back-face culling allows a triangle to be dropped for its winding, and a mirrored
    // object shows the opposite one.
    const Side side = state.cull != Cull::Back ? Side::Both
                      : entry.isMirrored       ? Side::CounterClockwise
                                               : Side::Clockwise;
    const Vector4* rows = entry.instance.rows;
    const TriangleFilter filter(*m_View, m_Pixels, Matrix4{{rows[0], rows[1], rows[2], {0, 0, 0, 1}}}.Transposed(),
                                side);
    const bool isSoft = entry.firstSoft >= 0;
    // Soft points start at firstSoft in the mesh's order and lie inside larger records; the stride
    // lets the same indices serve both.
    const Vector3* points =
        isSoft ? &CpuSkinning::Placed()[size_t(entry.firstSoft)].position : entry.mesh->positions.data();
    const size_t stride = isSoft ? sizeof(MeshUpload::Point) : sizeof(Vector3);
    if (isPart) {
        batch.indexCount =
            filter.Keep(points, stride, std::span(m_Cut).subspan(size_t(batch.firstIndex), size_t(batch.indexCount)));
        return;
    }
    batch.firstIndex = int(m_Cut.size());
    m_Cut.insert(m_Cut.end(), all.begin(), all.end());
    // Keep moves the surviving indices to the front and returns their number: if 300 are appended
    // at 900 and 180 survive, m_Cut ends at 1,080, where the next batch begins.
    batch.indexCount = filter.Keep(points, stride, std::span(m_Cut).subspan(size_t(batch.firstIndex)));
    m_Cut.resize(size_t(batch.firstIndex + batch.indexCount));
}

void DrawList::SplitZones() {
    static std::vector<uint16_t> beyond;
    const bool isMain = m_View->camera == Camera::Main().Get();
    // Counts up to the current size, as the loop appends: a split-off rest is visited later and
    // may be split again.
    for (size_t i = 0; i < m_Batches.size(); ++i) {
        Batch& batch = m_Batches[i];
        const Entry& entry = FirstOf(batch);
        const Zone zone = batch.zone;
        if (batch.firstIndex < 0 || batch.count > 1 || batch.queue >= FirstBlendedQueue || !IsFiltered(entry) ||
            zone == Zone::Unlit || (zone == Zone::Distant && !isMain))
            continue;
        const Vector4* rows = entry.instance.rows;
        const Matrix4 toWorld = Matrix4{{rows[0], rows[1], rows[2], {0, 0, 0, 1}}}.Transposed();
        const Plane& end = (zone == Zone::Near ? m_Near : m_Lit).view.planes[5];
        const auto isWithin = [&](const uint16_t* corners) {
            Bounds box;
            bool isBefore = false;
            for (int k = 0; k < 3; ++k) {
                const Vector3 p = toWorld.Point(
                    entry.firstSoft < 0 ? entry.mesh->positions[corners[k]]
                                        : CpuSkinning::Placed()[size_t(entry.firstSoft) + corners[k]].position);
                // One corner before the end is enough, so a triangle across the border stays in
                // the nearer zone.
                isBefore |= end.DistanceTo(p) > 0;
                box.Add(p);
            }
            return isBefore || (zone == Zone::Near && s_FineBox.Touches(box));
        };
        uint16_t* const first = m_Cut.data() + batch.firstIndex;
        uint16_t* next = first;
        beyond.clear();
        // Triangles within move forward over ones already read; the others wait in beyond and are
        // put behind them, so the range keeps its length.
        for (uint16_t* corners = first; corners < first + batch.indexCount; corners += 3)
            if (isWithin(corners))
                next = std::copy_n(corners, 3, next);
            else
                beyond.insert(beyond.end(), corners, corners + 3);
        if (beyond.empty()) continue;
        std::ranges::copy(beyond, next);
        const Zone further = Zone(int(zone) + 1);
        if (next == first) {
            batch.zone = further;
            --i; // it may lie beyond that one, too
            continue;
        }
        // Comes after the check above: a wall wholly beyond still moves on, while one across the
        // border stays near as a whole.
        if (zone == Zone::Near && HasPattern(*entry.material)) continue;
        Batch rest = batch;
        rest.first = uint32_t(m_Items.size());
        rest.zone = further;
        rest.indexCount = int(beyond.size());
        batch.indexCount -= rest.indexCount;
        // Needs the reduced count: with 300 indices from 900 on and 90 of them beyond, batch keeps
        // 210 and the rest starts at 1,110.
        rest.firstIndex += batch.indexCount;
        Item item = m_Items[batch.first];
        // The rest needs its own entry and instance, because JoinFrom writes into those of a
        // chain's first batch. Each push may move its vector: entry must not be read after this
        // one, nor batch after the last.
        m_Entries.push_back(Entry(entry));
        m_Instances.push_back(Instance(m_Instances[batch.first]));
        item.index = uint32_t(m_Entries.size() - 1);
        m_Items.push_back(item);
        m_Batches.push_back(rest);
    }
}

bool DrawList::IsSmall(const Batch& batch) const {
    if (!CanBePlaced(FirstOf(batch))) return false;
    const size_t triangles = TrianglesOf(batch);
    // Three instances of 250 triangles pass with 750, four do not. An empty batch does not count
    // as small.
    return triangles > 0 && triangles * batch.count <= MostJoinedTriangles;
}

bool DrawList::LookAlike(const Batch& a, const Batch& b) const {
    const Entry &one = m_Entries[m_Items[a.first].index], &other = m_Entries[m_Items[b.first].index];
    if (a.queue != b.queue || a.zone != b.zone || one.material != other.material || one.values != other.values ||
        one.keywords != other.keywords || one.receivesShadows != other.receivesShadows ||
        one.isMirrored != other.isMirrored)
        return false;
    if (m_View->isShadow) return true;
    return one.instance.tint == other.instance.tint && one.instance.numbers == other.instance.numbers &&
           HasOneLook(a) && HasOneLook(b);
}

// Appends world-space points to m_Points and indices, counted from basePoint, to m_Indices.
// m_Placed maps a mesh index to its new one, so a point shared by triangles is placed once per
// instance. Its slots must be Unplaced on entry and are so again on return.
void DrawList::Place(const Batch& batch, size_t basePoint) {
    const Entry& entry = m_Entries[m_Items[batch.first].index];
    const Mesh& mesh = *entry.mesh;
    const bool isPart = batch.firstIndex >= 0;
    const std::span<const uint16_t> all = isPart ? std::span<const uint16_t>() : AllIndices(entry);
    const size_t count = isPart ? size_t(batch.indexCount) : all.size();
    const auto indexAt = [&](size_t i) { return isPart ? m_Cut[size_t(batch.firstIndex) + i] : all[i]; };
    if (m_Placed.size() < mesh.positions.size()) m_Placed.resize(mesh.positions.size(), Unplaced);
    using Lanes = float __attribute__((vector_size(16)));
    for (uint32_t instance = batch.first; instance < batch.first + batch.count; ++instance) {
        const Vector4* rows = m_Entries[m_Items[instance].index].instance.rows;
        const Vector3 r0 = rows[0].XYZ(), r1 = rows[1].XYZ(), r2 = rows[2].XYZ();
        const Vector3 n0 = Cross(r1, r2), n1 = Cross(r2, r0),
                      n2 = Cross(r0, r1); // turn normals under uneven scales too
        // The cross products flip under a mirroring matrix: with a scale of -1 in x, the normal
        // (0, 1, 0) would come out as (0, -1, 0). This sign turns it back.
        const float side = Dot(r0, n0) < 0 ? -1.0f : 1.0f;
        const Lanes x{r0.x, r1.x, r2.x}, y{r0.y, r1.y, r2.y}, z{r0.z, r1.z, r2.z}, at{rows[0].w, rows[1].w, rows[2].w};
        const Lanes nx = Lanes{n0.x, n1.x, n2.x} * side, ny = Lanes{n0.y, n1.y, n2.y} * side,
                    nz = Lanes{n0.z, n1.z, n2.z} * side;
        for (size_t i = 0; i < count; ++i) {
            const uint16_t index = indexAt(i);
            if (m_Placed[index] == Unplaced) {
                const Vector3 p = mesh.positions[index];
                const Vector3 n = index < mesh.normals.size() ? mesh.normals[index] : VertexNormal();
                m_Placed[index] = uint16_t(m_Points.size() - basePoint);
                const Lanes place = x * p.x + y * p.y + z * p.z + at, normal = nx * n.x + ny * n.y + nz * n.z,
                            squares = normal * normal;
                const float length = std::max(std::sqrt(squares[0] + squares[1] + squares[2]), 1e-20f);
                m_Points.push_back({{place[0], place[1], place[2]},
                                    Vector3{normal[0], normal[1], normal[2]} / length,
                                    index < mesh.colors.size() ? mesh.colors[index].bytes : VertexColor().bytes,
                                    index < mesh.uvs.size() ? mesh.uvs[index] : Vector2()});
            }
            m_Indices.push_back(m_Placed[index]);
        }
        // Resets just the slots in use, as the next instance has to place the same points anew.
        for (size_t i = 0; i < count; ++i) m_Placed[indexAt(i)] = Unplaced;
    }
}

// The first pass strings batches that look alike into chains through m_Next; the second joins each
// chain at the place of its first batch and closes the gaps.
void DrawList::JoinSmallBatches() {
    constexpr int None = -1, MostChains = 24;
    struct Chain {
        int end;
        size_t triangles;
    };
    std::array<Chain, MostChains> chains; // that may still grow
    int count = 0;
    m_Next.assign(m_Batches.size(), None);
    std::vector<uint8_t>& isJoined = m_Seen;
    isJoined.assign(m_Batches.size(), 0);
    for (int i = 0; i < int(m_Batches.size()); ++i) {
        const bool isBlended = m_Batches[i].queue >= FirstBlendedQueue; // keeps its order from back to front
        const bool isSmall = IsSmall(m_Batches[i]);
        const size_t triangles = isSmall ? TrianglesOf(m_Batches[i]) * m_Batches[i].count : 0;
        const auto last = chains.begin() + count;
        const auto chain = !isSmall ? last : std::find_if(chains.begin(), last, [&](const Chain& other) {
            return LookAlike(m_Batches[other.end], m_Batches[i]);
        });
        if (chain != last && chain->triangles + triangles <= TrianglesPerJoin) {
            m_Next[std::exchange(chain->end, i)] = i;
            isJoined[i] = 1;
            chain->triangles += triangles;
            continue;
        }
        // A blended batch that joins nothing ends every chain: a later one joined across it would
        // be drawn before it.
        if (isBlended) count = 0;
        if (!isSmall) continue;
        // A full chain makes way for a new one, as when 500 triangles would come on top of 3,700.
        // Blended batches have just reset the count and take the first slot instead. With 24
        // chains open, a batch that fits none is drawn alone.
        if (chain != last && !isBlended)
            *chain = {i, triangles};
        else if (count < MostChains)
            chains[count++] = {i, triangles};
    }
    size_t kept = 0;
    for (size_t i = 0; i < m_Batches.size(); ++i) {
        if (isJoined[i]) continue;
        Batch batch = m_Batches[i];
        if (m_Next[i] != None) JoinFrom(int(i), batch);
        // kept never passes i, so the later parts that JoinFrom still has to read are not
        // overwritten.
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
    // Has to run before entry is changed below, as Place reads its submesh through AllIndices.
    for (int part = first; part >= 0; part = m_Next[part]) Place(m_Batches[part], size_t(draw.baseVertex));
    draw.count = int(m_Indices.size()) - draw.first;
    entry.draw = int(m_Draws.size());
    entry.submesh = 1; // its memory is this list's own
    m_Draws.push_back(draw);
    Instance& instance = m_Instances[joined.first];
    // The points are in world space already, so the instance must not move them again.
    instance.rows[0] = {1, 0, 0, 0};
    instance.rows[1] = {0, 1, 0, 0};
    instance.rows[2] = {0, 0, 1, 0};
    joined.count = 1;
    joined.firstIndex = -1;
}

}
