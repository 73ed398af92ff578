/*
 * Collects what one view draws and turns it into few, sorted draw calls. After `Begin`, the adding
 * methods append an entry with its instance data and an item that holds its sort key and index.
 * `Finish` sorts the items, merges equal neighbours into batches, cuts hidden triangles and
 * uploads the shared buffers. `Submit` can then run repeatedly, for one range of queues at a time.
 * The view, materials, meshes and value blocks are held by pointer and must live until the last
 * `Submit`.
 */
#include "engine/render/DrawList.h"

#include "engine/render/Bones.h"
#include "engine/render/CpuSkinning.h"
#include "engine/render/DeviceState.h"
#include "engine/render/Drawing.h"
#include "engine/render/Lighting.h"
#include "engine/render/OcclusionBuffer.h"
#include "engine/render/Quality.h"

namespace engine {
namespace {

constexpr int FirstTransparent = 2500;
constexpr int TrianglesPerDrawCall = 600; ///< what a draw call costs, about
constexpr float DistantReach = 60;        ///< metres; near shadows and fine occlusion end before
constexpr float PaneDetailReach = 160;    ///< metres; what lies behind windows has blurred before
constexpr int TrianglesPerFlush = 4'000;  ///< the driver needs far longer for one large piece than for several

const Name s_Color = "_Color", s_MainTex = "_MainTex", s_Skinned = "SKINNED", s_Textured = "TEXTURED",
           s_Cutout = "CUTOUT", s_Lamps = "LAMPS", s_Distant = "DISTANT",
           s_Hollow = "HOLLOW"; ///< a translucent material that shows its nearest surface and not what lies inside

// Hashes an address to its top `bits` bits, which must be 1 to 63. Two addresses may collide: that
// only spoils the grouping, because `JoinsBatch` compares the real pointers.
uint64_t Spread(const void* pointer, int bits) {
    return uint64_t(uintptr_t(pointer)) / 16 * 0x9E3779B97F4A7C15ull >> (64 - bits);
}

// Shared by all lists: `Begin` reads the reach to size the lit slice, and `Submit` hides the
// keyword beyond it.
Name s_LocalKeyword;
float s_LocalReach = 0;         ///< metres
constexpr float Endless = 1e5f; ///< metres

/// Where the processor draws the pixels, cheaper ones are worth more draw calls.
bool SplitsZones() { return Device::IsSoftware(); }

/// Of a material's shader, -1 when it draws none in this view.
int PassFor(const Material& material, bool isShadow) {
    // Callers take -1 as "skip this material", so none of them needs a check of its own for a
    // missing shader.
    if (!material.Shader()) return -1;
    return isShadow ? material.Shader()->ShadowPass() : 0;
}

}

// The two layouts are static because the device caches a layout by its address.
const VertexLayout& DrawList::Layout(bool isSkinned) {
    using Type = VertexAttribute::Type;
    const auto make = [](bool withBones) {
        VertexLayout layout{MeshUpload::VertexAttributes(),
                            {sizeof(MeshUpload::Point), sizeof(DrawList::Instance), sizeof(MeshUpload::Skin)}};
        // Locations 8 to 11 read the first 64 bytes of an instance, 16 bytes each. These offsets
        // are written out, unlike that of `numbers`, so reordering the instance's fields would
        // break them.
        for (int row = 0; row < 4; ++row) layout.attributes.push_back({8 + row, 4, Type::Float, row * 16, 1});
        layout.attributes.push_back({12, 4, Type::Whole, offsetof(DrawList::Instance, numbers), 1});
        if (withBones) {
            layout.attributes.push_back({4, 4, Type::WholeShort, offsetof(MeshUpload::Skin, bones), 2});
            layout.attributes.push_back({5, 4, Type::ByteUnit, offsetof(MeshUpload::Skin, weights), 2});
        }
        return layout;
    };
    static const VertexLayout plain = make(false), skinned = make(true);
    return isSkinned ? skinned : plain;
}

// The sign of the determinant: scaling by (-1, 1, 1) gives -1 and is mirrored, while (-1, -1, 1)
// gives 1 and is merely a rotation.
bool DrawList::IsMirrored(const Matrix4& m) {
    return Dot(Cross(m.columns[0].XYZ(), m.columns[1].XYZ()), m.columns[2].XYZ()) < 0;
}

// Mirroring reverses the winding of triangles, so the culled side must swap or the object would
// show its inside. A material without a state of its own needs a shader here.
RenderState DrawList::MirroredState(const Material& material, int pass) {
    RenderState state = material.State() ? *material.State() : material.Shader()->StateOf(pass);
    if (state.cull != Cull::None) state.cull = state.cull == Cull::Back ? Cull::Front : Cull::Back;
    return state;
}

// Stores the matrix by rows and drops the fourth, which is (0, 0, 0, 1) for object matrices;
// `CullTriangles` puts it back. The callers change `numbers` later: the first for bones or
// figures, the middle two for lamps, the last for panes.
DrawList::Instance DrawList::InstanceOf(const Matrix4& matrix, const Material& material) {
    Instance instance;
    const Vector4* c = matrix.columns;
    instance.rows[0] = {c[0].x, c[1].x, c[2].x, c[3].x};
    instance.rows[1] = {c[0].y, c[1].y, c[2].y, c[3].y};
    instance.rows[2] = {c[0].z, c[1].z, c[2].z, c[3].z};
    instance.tint = material.LightColor();
    instance.numbers = {0, ~0u, ~0u, 0};
    return instance;
}

void DrawList::Begin(const View& view, const OcclusionBuffer* occlusion, Vector2 pixels) {
    m_View = &view;
    m_Occlusion = occlusion;
    // Zero pixels switch off the steps in `Finish` that split and filter batches by screen area.
    m_Pixels = Device::IsSoftware() ? pixels : Vector2();
    if (!view.isShadow) {
        const float near = std::max(Quality::Current().shadowDistance, DistantReach);
        m_Near = Slice(view, near);
        // The lit slice is at least as deep as the near one. Without a global local keyword it is
        // practically endless, so nothing counts as unlit.
        m_Lit = Slice(view, Shader::IsGlobalKeyword(s_LocalKeyword) ? std::max(near, s_LocalReach) : Endless);
    }
    m_Entries.clear();
    m_Items.clear();
    m_Batches.clear();
    m_Draws.clear();
    m_Instances.clear();
    m_Points.clear();
    m_Indices.clear();
    m_Cut.clear();
}

DrawList::Slice::Slice(const View& whole, float depth) : view(whole) {
    const Plane& near = view.planes[4];
    // Turns the near plane around and moves it `depth` metres forward. With a near distance of
    // -0.3 and a depth of 60, the new one is 60.3: a point 50 m ahead is 10.3 m inside.
    view.planes[5] = {-near.normal, depth - near.distance};
    const Matrix4 back = whole.viewProjection.Inverse();
    for (int i = 0; i < 4; ++i) {
        const float x = i & 1 ? 1 : -1, y = i & 2 ? 1 : -1;
        const Vector3 from = back.Project({x, y, -1}), direction = (back.Project({x, y, 1}) - from).Unit();
        box.Add(from);
        // Edges of the view run at an angle, so they must be longer than `depth` to reach the far
        // plane: at 60 degrees the cosine is 0.5, and 60 m becomes 120 m. The lower limit prevents
        // a division by zero.
        box.Add(from + direction * (depth / std::max(Dot(direction, near.normal), 1e-3f)));
    }
}

// Only the main camera's view can have an unlit zone; in others, whatever is not near is distant.
DrawList::Zone DrawList::ZoneOf(const Bounds& box) const {
    if (m_Near.Sees(box)) return Zone::Near;
    return m_Lit.Sees(box) || m_View->camera != Camera::Main().Get() ? Zone::Distant : Zone::Unlit;
}

// Set this before `Begin` and leave it until `Submit` is done, since one uses the reach and both
// use the keyword.
void DrawList::SetLocalKeyword(Name keyword, float reach) {
    s_LocalKeyword = keyword;
    s_LocalReach = reach;
}

// True when the shadow depends on the shape alone, which lets `Add` swap the material for the
// default one.
bool DrawList::HasPlainShadow(const Material& material) {
    return material.Shader() && material.Shader()->ShadowPass() >= 0 && material.Queue() < FirstTransparent &&
           !material.Shader()->HasOwnShadow() && !material.IsKeywordEnabled(s_Cutout);
}

// Compares the box's diagonal with its distance. At a detail factor of 1, a diagonal of 0.5 m is
// tiny at 10 m (0.5 < 0.8) but not at 5 m (0.5 > 0.4).
bool DrawList::IsTiny(const Bounds& box) const {
    constexpr float Height = 0.08f; // of the screen
    return !m_View->isOrthographic &&
           box.Size().Length() * m_View->detailFactor < Height * Distance(box.Center(), m_View->position);
}

float DrawList::Coarseness(float distance) {
    constexpr float HazyReach = 150; // metres
    if (Quality::Current().GeometryScale() >= 1) return 1;
    // Scales the permitted error: 0.65 up to 39 m, rising to 1 at 60 m, constant to 150 m, then
    // rising to 2 at 300 m. At 225 m it is 1.5.
    return Clamp(distance / DistantReach, 0.65f, 1) * Clamp(distance / HazyReach, 1, 2);
}

// Whether the material would look like the default one: same shader, opaque, no texture or state
// of its own, and practically white.
bool DrawList::IsPlain(const Material& material) {
    const Color color = material.MainColor();
    return material.Shader() == Drawing::DefaultMaterial()->Shader() && material.Queue() < FirstTransparent &&
           !material.State() && !material.IsKeywordEnabled(s_Cutout) && !material.Values().Has(s_MainTex) &&
           std::min({color.r, color.g, color.b}) > 0.99f;
}

// Chooses variant, zone and level of detail for one submesh, then packs them into a sort key that
// puts things that can share a draw call side by side.
void DrawList::Add(const Look& look) {
    const Material* material = look.material;
    if (!look.mesh || !material || PassFor(*material, m_View->isShadow) < 0) return;
    // An empty block becomes null, as batches compare blocks by address and would otherwise break
    // for no reason.
    const ShaderValues* values = look.values && !look.values->IsEmpty() ? look.values : nullptr;
    Entry entry{look.mesh,
                material,
                values,
                look.submesh,
                0,
                0,
                material->Queue(),
                look.firstBone != ~0u,
                -1,
                -1,
                {},
                look.receivesShadows || m_View->isShadow};
    if (m_View->isShadow && entry.queue >= FirstTransparent) return;
    // Vertices skinned on the processor are drawn with the plain layout; `firstSoft` later serves
    // as the base vertex in their shared buffer.
    if (entry.isSkinned && CpuSkinning::IsWanted()) {
        entry.isSkinned = false;
        entry.firstSoft = CpuSkinning::Add(*look.mesh, look.firstBone);
    }
    const Shader& shader = *material->Shader();
    entry.keywords = entry.isSkinned ? shader.KeywordBit(s_Skinned) : 0;
    if (values && values->Has(s_MainTex)) entry.keywords |= shader.KeywordBit(s_Textured);

    Instance& instance = entry.instance = InstanceOf(look.matrix, *material);
    if (entry.isSkinned) instance.numbers[0] = look.firstBone;
    if (entry.firstSoft >= 0 || (m_IsWorn && !entry.isSkinned))
        instance.numbers[0] = 1; // shaders light figures differently
    // Two mirrorings cancel each other: a mirrored matrix with mirrored bones has normal winding
    // again.
    entry.isMirrored = IsMirrored(look.matrix) != look.hasMirroredBones;
    if (m_View->isShadow && HasPlainShadow(*material)) {
        // Shadows have no colour: whatever has the same shape is drawn together.
        entry.values = nullptr;
        entry.material = Drawing::DefaultMaterial().Get();
        entry.keywords = entry.isSkinned ? entry.material->Shader()->KeywordBit(s_Skinned) : 0;
    } else {
        if (values && values->Has(s_Color)) {
            instance.tint = ToLight(values->GetColor(s_Color));
            if (values->Count() == 1 && !shader.ReadsColor())
                entry.values = nullptr; // the instance carries it, so the batch stays whole
        }
        if (!m_View->isShadow && Lighting::LampsNear(look.box, instance.numbers[1], instance.numbers[2]))
            entry.keywords |= shader.KeywordBit(s_Lamps);
        if (!m_View->isShadow) entry.zone = ZoneOf(look.box);
    }

    // The distance is to the nearest point of the box, so it is zero when the viewer is inside.
    // `Finish` uses it to break ties between keys.
    Item item{0,
              m_View->isOrthographic ? Dot(look.box.Center() - m_View->position, m_View->rotation * Vector3::Forward)
                                     : Distance(look.box.ClosestPoint(m_View->position), m_View->position),
              uint32_t(m_Entries.size())};
    // No finer than a pixel, or a texel of the shadow map.
    const float fromEye = Distance(look.box.ClosestPoint(m_View->detailPosition), m_View->detailPosition);
    const bool isWhole = look.isProminent && m_View->fullDetailFactor > 0;
    const float factor = isWhole ? m_View->fullDetailFactor : m_View->detailFactor;
    // The error in metres that may go unnoticed, growing with distance. With a least height of
    // 0.001 and a factor of 2, 40 m permits 0.02 m.
    float fault = std::max(m_View->leastSize / 3, fromEye * m_View->leastHeight / factor);
    if (!isWhole) fault *= Coarseness(fromEye);
    float scale = 1;
    // Levels are measured in the mesh's own units, so an object enlarged four times gets a quarter
    // of the error. Shrunk objects count as unscaled, and the matrix of skinned ones is ignored.
    if (look.firstBone == ~0u)
        for (int i = 0; i < 3; ++i) scale = std::max(scale, look.matrix.columns[i].XYZ().Length());
    entry.level = look.mesh->Upload().LevelFor(*look.mesh,
                                               fault * 0.8f / (scale * std::max(Quality::Current().detailBias, 0.25f)));
    if (entry.queue < FirstTransparent) {
        // From the top: queue, 18 bits of material, 26 bits for mesh, submesh and level, 4 bits of
        // zone. Levels of one submesh are neighbours, finest first, so that `JoinsBatch` can merge
        // them.
        item.key = uint64_t(entry.queue) << 48 | Spread(entry.material, 18) << 30 |
                   (Spread(entry.mesh, 24) + uint64_t(entry.submesh + 1) * 16 + uint64_t(entry.level)) << 4 |
                   uint64_t(SplitsZones() ? entry.zone : Zone::Near);
    } else {
        item.distance = Distance(look.box.Center(), m_View->position);
        // Queue, then order, then far before near. Bits of positive floats sort like integers, and
        // inverting them reverses that: 2 m gives 0x5FFFFFFF, below 0x603FFFFF for 1 m. The order
        // must stay within -32768 to 32767, or it would spill into the queue.
        item.key = uint64_t(entry.queue) << 48 | uint64_t(look.order + 32768) << 32 |
                   (~std::bit_cast<uint32_t>(std::max(0.0f, item.distance)) >> 1);
    }
    m_Entries.push_back(entry);
    m_Items.push_back(item);
    if (entry.queue < FirstTransparent || !material->IsKeywordEnabled(s_Hollow) || shader.ShadowPass() < 0) return;
    // A second entry draws only the depth, one queue earlier (2999 for 3000), so that the colours
    // then pass only at the nearest surface. Key and queue must be lowered together, as batches
    // are sorted by one and submitted by the other.
    --entry.queue;
    entry.isDepth = true;
    item.key -= uint64_t(1) << 48;
    item.index = uint32_t(m_Entries.size());
    m_Entries.push_back(entry);
    m_Items.push_back(item);
}

// Points and indices are copied, so the caller may reuse its memory at once, but `values` is kept
// by pointer. More than 65536 points are refused, since 16-bit indices could not reach them.
void DrawList::AddTriangles(const Material& material, std::span<const MeshUpload::Point> points,
                            std::span<const uint16_t> indices, Vector3 center, const ShaderValues* values, int order) {
    if (points.empty() || points.size() > 65536 || PassFor(material, m_View->isShadow) < 0) return;
    Draw draw{.material = &material, .block = values};
    draw.first = int(m_Indices.size());
    draw.baseVertex = int(m_Points.size());
    draw.count = int(indices.size());
    draw.layout = &Layout(false);
    m_Points.insert(m_Points.end(), points.begin(), points.end());
    m_Indices.insert(m_Indices.end(), indices.begin(), indices.end());
    AddDraw(draw, Bounds::Around(center, {}));
    // `Submit` takes this 1 as the sign to bind the list's own buffers, which may not exist before
    // `Finish`.
    m_Entries.back().submesh = 1; // its memory is this list's own
    // A translucent draw already has 32768 in these bits, so order -1 gives 32767 and comes before
    // order 0.
    m_Items.back().key += uint64_t(int64_t(order) << 32);
}

// Joins many copies of one submesh into few draws. Positions stay in the mesh's space, and each
// vertex carries the index of its pane instead.
void DrawList::AddPanes(const Mesh& mesh, int submesh, const Material& material, std::span<const Pane> panes,
                        bool receivesShadows) {
    struct Joined {
        std::vector<MeshUpload::Point> points;
        std::vector<uint16_t> indices;
        Bounds box;
    };
    // Static to keep the memory between calls. The final loop empties every zone, so each call
    // starts with nothing left over.
    static std::array<Joined, 3> zones;
    const Mesh::Submesh& part = mesh.submeshes.at(size_t(submesh));
    const auto corners = std::span(mesh.indices).subspan(part.firstIndex, part.indexCount);
    if (corners.empty() || PassFor(material, m_View->isShadow) < 0) return;
    // Only this range of vertices is copied for each pane. It needs at least one index, hence the
    // check before.
    const auto [first, last] = std::ranges::minmax(corners);
    const Vector3 forward = m_View->rotation * Vector3::Forward;
    const Slice detailed(*m_View, PaneDetailReach);
    const auto draw = [&](Zone zone) {
        Joined& joined = zones[size_t(zone)];
        if (joined.points.empty()) return;
        AddTriangles(material, joined.points, joined.indices, joined.box.Center());
        // Changes the entry that `AddTriangles` has just appended, so nothing may be added in
        // between.
        m_Entries.back().instance.numbers[3] = 1;
        m_Entries.back().receivesShadows = receivesShadows;
        m_Entries.back().zone = zone;
        joined.points.clear();
        joined.indices.clear();
        joined.box = {};
    };
    for (size_t i = 0; i < panes.size(); ++i) {
        const Pane& pane = panes[i];
        // Panes seen from behind are dropped. In a perspective view the viewer's side of the plane
        // decides, in an orthographic one the viewing direction.
        const bool showsFront =
            m_View->isOrthographic ? Dot(pane.front.normal, forward) < 0 : pane.front.DistanceTo(m_View->position) > 0;
        if (!showsFront || !m_View->Sees(pane.box) || (m_Occlusion && m_Occlusion->Hides(pane.box))) continue;
        const Zone zone = m_View->isShadow || detailed.Sees(pane.box) ? Zone::Near : ZoneOf(pane.box);
        Joined& joined = zones[size_t(zone)];
        // Draws what has gathered before it would exceed 12,000 indices. With six indices for each
        // pane, that is 2,000 panes.
        if (joined.indices.size() + corners.size() > size_t(TrianglesPerFlush) * 3) draw(zone);
        // Must precede the loop that adds the points, whose old number is the base: with 8 points
        // there and `first` at 100, corner 102 becomes 10.
        for (const uint32_t corner : corners) joined.indices.push_back(uint16_t(joined.points.size() + corner - first));
        // The index counts all panes, including those skipped, so it stays valid for the caller's
        // whole span.
        for (uint32_t corner = first; corner <= last; ++corner)
            joined.points.push_back({mesh.positions[corner], Vector3::Zero, {}, {float(i), 0}});
        joined.box.Add(pane.box);
    }
    for (const Zone zone : {Zone::Near, Zone::Distant, Zone::Unlit}) draw(zone);
}

void DrawList::AddDraw(const Draw& draw, const Bounds& box, const Matrix4& matrix, bool receivesShadows) {
    if (!draw.material || PassFor(*draw.material, m_View->isShadow) < 0) return;
    Entry entry{nullptr,
                draw.material,
                draw.block,
                0,
                0,
                draw.moreKeywords,
                draw.material->Queue(),
                false,
                -1,
                int(m_Draws.size()),
                {},
                receivesShadows};
    const float distance = Distance(box.Center(), m_View->position);
    uint64_t key = uint64_t(entry.queue) << 48;
    // 32768 is the place of order 0 in the keys made by `Add`, so these draws mix correctly with
    // translucent meshes. Opaque ones have just the queue here and are sorted by distance later.
    if (entry.queue >= FirstTransparent) key |= uint64_t(32768) << 32 | (~std::bit_cast<uint32_t>(distance) >> 1);
    entry.instance = InstanceOf(matrix, *draw.material);
    Draw& kept = m_Draws.emplace_back(draw);
    // The list stores a single instance for the whole draw, however many instances it has.
    kept.sharesInstance = true;
    const uint32_t lamps = m_View->isShadow ? 0 : draw.material->Shader()->KeywordBit(s_Lamps);
    // The bit goes into the stored draw and not the entry, because `Submit` takes the keywords of
    // such draws from there.
    if (lamps && Lighting::LampsNear(box, entry.instance.numbers[1], entry.instance.numbers[2]))
        kept.moreKeywords |= lamps;
    m_Items.push_back({key, distance, uint32_t(m_Entries.size())});
    m_Entries.push_back(entry);
}

// Whether the item can be drawn with the batch before it, at the level of the batch's first item.
// Draws with their own parameters stay alone.
bool DrawList::JoinsBatch(const Batch& batch, uint32_t item) const {
    const Entry &first = m_Entries[m_Items[batch.first].index], &entry = m_Entries[m_Items[item].index];
    if (entry.draw >= 0 || first.draw >= 0 || entry.mesh != first.mesh || entry.submesh != first.submesh ||
        entry.firstSoft != first.firstSoft || entry.material != first.material || entry.values != first.values ||
        entry.keywords != first.keywords || entry.receivesShadows != first.receivesShadows ||
        entry.isMirrored != first.isMirrored || entry.isDepth != first.isDepth)
        return false;
    if (SplitsZones() && entry.queue < FirstTransparent && entry.zone != first.zone) return false;
    // The previous item is already in the batch, so the decision about its level holds for the
    // whole run.
    if (entry.level == m_Entries[m_Items[item - 1].index].level) return true;
    const auto triangles = [&](int level) {
        Draw draw;
        entry.mesh->Upload().Fill(draw, *entry.mesh, entry.submesh, level, m_View->isShadow);
        return draw.count / 3;
    };
    // Translucent ones come from afar, the coarsest first.
    if (entry.level < first.level) return triangles(first.level) == triangles(entry.level);
    // A coarser level gets a draw call of its own only when its instances save enough triangles.
    int instances = 1;
    while (item + instances < m_Items.size() && m_Items[item + instances].key == m_Items[item].key) ++instances;
    // With 500 triangles against 300, two instances would save 400, less than a draw call costs,
    // and join at the finer level. Four would save 800 and start a new batch.
    return (triangles(first.level) - triangles(entry.level)) * instances < TrianglesPerDrawCall;
}

// Writes the indices of the visible clusters into `m_Cut`. Batches that return early keep drawing
// the mesh's full range.
void DrawList::CullTriangles(Batch& batch) {
    constexpr uint32_t MostInstances = 3; // more see it from all sides
    const Entry& entry = FirstOf(batch);
    if (!entry.mesh || entry.isSkinned || entry.firstSoft >= 0 || batch.count > MostInstances) return;
    const MeshUpload& upload = entry.mesh->Upload();
    Draw draw;
    upload.Fill(draw, *entry.mesh, entry.submesh, entry.level, m_View->isShadow);
    const MeshClusters* clusters =
        upload.ClustersFor(*entry.mesh, entry.submesh, entry.level, m_View->isShadow && entry.level > 0);
    if (!clusters || clusters->IsEmpty() || draw.count <= 0) return;
    const int pass = PassFor(*entry.material, m_View->isShadow);
    const RenderState& state =
        entry.material->State() ? *entry.material->State() : entry.material->Shader()->StateOf(pass);
    // Materials that show behind walls must not lose triangles to occlusion.
    const bool showsThroughWalls = state.depthTest == DepthTest::Always || state.depthTest == DepthTest::Greater;
    // All instances of the batch share one index list, so a cluster stays if any of them shows it.
    m_Seen.assign(size_t(clusters->Count()), 0);
    for (uint32_t i = batch.first; i < batch.first + batch.count; ++i) {
        const Vector4* rows = m_Entries[m_Items[i].index].instance.rows;
        const Matrix4 matrix = Matrix4{{rows[0], rows[1], rows[2], {0, 0, 0, 1}}}.Transposed();
        clusters->Mark(*m_View, showsThroughWalls ? nullptr : m_Occlusion, matrix, state.cull != Cull::Back, m_Seen);
    }
    // These positions refer to `m_Cut` for now; `Finish` moves them to the index buffer.
    batch.firstIndex = int(m_Cut.size());
    clusters->Take(m_Seen, m_Cut);
    batch.indexCount = int(m_Cut.size()) - batch.firstIndex;
}

void DrawList::Finish() {
    Bones::Upload();
    // Among equal keys the nearest comes first, so a batch starts with the distance of its nearest
    // item.
    std::ranges::sort(
        m_Items, [](const Item& a, const Item& b) { return a.key != b.key ? a.key < b.key : a.distance < b.distance; });
    m_Instances.resize(m_Items.size());
    for (uint32_t i = 0; i < m_Items.size(); ++i) {
        const Entry& entry = m_Entries[m_Items[i].index];
        // Instances are stored in sorted order, which makes those of a batch contiguous: `Submit`
        // needs only an offset and a count.
        m_Instances[i] = entry.instance;
        if (!m_Batches.empty() && JoinsBatch(m_Batches.back(), i))
            ++m_Batches.back().count;
        else
            m_Batches.push_back({i, 1, m_Items[i].distance, entry.queue, entry.zone});
        // A batch has one shader variant, so the lowest zone among its items decides for all.
        m_Batches.back().zone = std::min(m_Batches.back().zone, entry.zone);
    }
    if (m_Pixels.x > 0) SplitBatches();
    for (Batch& batch : m_Batches) CullTriangles(batch);
    if (m_Pixels.x > 0) {
        for (Batch& batch : m_Batches) FilterTriangles(batch);
        if (!m_View->isShadow) SplitZones();
        std::erase_if(m_Batches, [](const Batch& batch) { return batch.firstIndex >= 0 && batch.indexCount == 0; });
    }
    // Opaque ones from front to back: what is hidden behind them costs next to nothing.
    const auto end =
        std::ranges::find_if(m_Batches, [](const Batch& batch) { return batch.queue >= FirstTransparent; });
    // Only the opaque part is sorted again; translucent batches must keep the order of their keys.
    // Moving a batch is harmless, as `first` still points to its items and instances.
    std::sort(m_Batches.begin(), end, [](const Batch& a, const Batch& b) {
        return a.queue != b.queue ? a.queue < b.queue : a.distance < b.distance;
    });

    JoinSmallBatches();
    // Done last, when the batches are final. The indices go behind those from `AddTriangles`, so
    // both can share one buffer.
    for (Batch& batch : m_Batches) {
        if (batch.firstIndex < 0) continue;
        const auto cut = m_Cut.begin() + batch.firstIndex;
        batch.firstIndex = int(m_Indices.size());
        m_Indices.insert(m_Indices.end(), cut, cut + batch.indexCount);
    }

    const auto upload = []<class T>(Held<GraphicsBuffer>& buffer, GraphicsBuffer::Kind kind,
                                    const std::vector<T>& items) {
        // Without items the old buffer stays as it is, since no batch will read it.
        if (items.empty()) return;
        if (!buffer) buffer = NewAsset<GraphicsBuffer>("Frame", kind, int(items.size()), int(sizeof(T)));
        buffer->Replace(std::as_bytes(std::span(items)));
    };
    upload(m_InstanceBuffer, GraphicsBuffer::Kind::Vertices, m_Instances);
    upload(m_PointBuffer, GraphicsBuffer::Kind::Vertices, m_Points);
    upload(m_IndexBuffer, GraphicsBuffer::Kind::Indices, m_Indices);
}

bool DrawList::Has(int fromQueue, int toQueue) const {
    return std::ranges::any_of(m_Batches,
                               [&](const Batch& batch) { return batch.queue >= fromQueue && batch.queue < toQueue; });
}

// Draws the batches whose queue is at least `fromQueue` and below `toQueue`, so adjoining ranges
// draw nothing twice. `Finish` must have run.
void DrawList::Submit(int fromQueue, int toQueue) const {
    // A software rasteriser fills nothing before it is flushed: its threads would sleep while vertices are placed.
    const bool flushes = Device::IsSoftware() && !m_View->isShadow;
    int unflushed = 0;
    for (const Batch& batch : m_Batches) {
        if (batch.queue < fromQueue || batch.queue >= toQueue) continue;
        const Entry& entry = m_Entries[m_Items[batch.first].index];
        Draw draw;
        if (entry.draw >= 0) {
            draw = m_Draws[entry.draw];
            if (entry.submesh == 1) draw.streams[0] = m_PointBuffer.Get(), draw.indices = m_IndexBuffer.Get();
        } else {
            draw.material = entry.material;
            draw.block = entry.values;
            draw.moreKeywords = entry.keywords;
            draw.layout = &Layout(entry.isSkinned);
            draw.instances = int(batch.count);
            entry.mesh->Upload().Fill(draw, *entry.mesh, entry.submesh, entry.level, m_View->isShadow);
            if (batch.firstIndex >= 0)
                draw.indices = m_IndexBuffer.Get(), draw.first = batch.firstIndex, draw.count = batch.indexCount;
            // Nothing is left when all clusters were culled.
            if (draw.count <= 0) continue;
            if (entry.firstSoft >= 0) draw.streams[0] = CpuSkinning::Points(), draw.baseVertex = entry.firstSoft;
        }
        if (draw.layout) {
            draw.streamOffsets[1] = batch.first * sizeof(Instance);
            draw.streams[1] = m_InstanceBuffer.Get();
        }
        // The depth entry of a hollow material uses the shadow pass even in a camera's view.
        draw.pass = PassFor(*entry.material, m_View->isShadow || entry.isDepth);
        // Declared outside the conditions because `draw.state` may point to it until the draw is
        // submitted.
        RenderState state;
        if (entry.isMirrored) state = MirroredState(*entry.material, draw.pass);
        if (entry.isDepth) {
            // Keeps the swapped side of a mirrored object, which taking the pass's state below
            // would otherwise undo.
            const Cull cull = entry.isMirrored ? state.cull : entry.material->Shader()->StateOf(draw.pass).cull;
            state = entry.material->Shader()->StateOf(draw.pass); // not the material's own, which blends
            state.cull = cull;
        }
        if (entry.isMirrored || entry.isDepth) draw.state = &state;
        // Saved and restored around each draw, so that a batch without shadows does not change the
        // variant of the next.
        const uint32_t frameFlags = DeviceState::frameFlags;
        if (!entry.receivesShadows) DeviceState::frameFlags &= ~3u; // the variant without them
        if (batch.zone != Zone::Near && DeviceState::frameFlags & 1)
            draw.moreKeywords |= entry.material->Shader()->KeywordBit(s_Distant);
        // Beyond the reach, the local keyword is hidden from this one draw; the reset after it
        // keeps other draws unaffected.
        DeviceState::hiddenKeywords =
            batch.zone == Zone::Unlit ? entry.material->Shader()->KeywordBit(s_LocalKeyword) : 0;
        Device::Submit(draw);
        DeviceState::hiddenKeywords = 0;
        DeviceState::frameFlags = frameFlags;
        // Counts triangles over all instances: 300 indices with 50 instances make 5,000, enough to
        // split the work at once.
        unflushed += draw.count / 3 * draw.instances;
        if (flushes && unflushed > TrianglesPerFlush) {
            DeviceState::SplitWork();
            unflushed = 0;
        }
    }
}

}
