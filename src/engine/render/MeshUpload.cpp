/*
 * Packs a mesh into GPU buffers and keeps coarser versions and triangle groups of it. `Update`
 * runs when the mesh's version has changed and drops the levels and groups built from the old
 * shape. For a draw, `LevelFor` turns a permitted error into a level, `Fill` sets buffers and
 * range and builds a missing level, and `ClustersFor` returns the groups that match. For a level
 * above 0, `Fill` has to come before `ClustersFor`, or the groups of the uncoarsened mesh come
 * back. After more than three updates `LevelFor` answers 0 and `ClustersFor` null.
 */
#include "engine/render/MeshUpload.h"

#include "engine/render/CoarseMesh.h"
#include "engine/render/CpuSkinning.h"

namespace engine {
namespace {

constexpr int FinestCubes = 512; ///< across the largest side of a mesh, at level 1; half as many at each further one
// Cubes are then half the largest side: 256 / 512.
constexpr int CoarsestLevel = 9;
constexpr int ManyUpdates = 3; ///< after which a mesh counts as changing all the time

template <class T>
void Put(Held<GraphicsBuffer>& buffer, GraphicsBuffer::Kind kind, std::span<const T> items) {
    // The stride changes when a mesh grows past 65536 points and its indices go from two bytes to
    // four.
    if (!buffer || buffer->Stride() != sizeof(T))
        buffer = NewAsset<GraphicsBuffer>("Mesh", kind, int(items.size()), int(sizeof(T)));
    buffer->Reserve(int(items.size()));
    buffer->Write(items);
}

void PutIndices(Held<GraphicsBuffer>& buffer, const Mesh& mesh, const std::vector<uint32_t>& indices) {
    // For a mesh without triangles an old buffer stays, but `Fill` takes a count of 0 from the
    // mesh.
    if (indices.empty()) return;
    if (mesh.positions.size() <= 65536) {
        // Shared by all calls to save allocations, so two must not run at once.
        static std::vector<uint16_t> small;
        small.assign(indices.begin(), indices.end());
        Put<uint16_t>(buffer, GraphicsBuffer::Kind::Indices, small);
    } else {
        Put<uint32_t>(buffer, GraphicsBuffer::Kind::Indices, indices);
    }
}

}

std::vector<VertexAttribute> MeshUpload::VertexAttributes() {
    using Type = VertexAttribute::Type;
    return {{0, 3, Type::Float, offsetof(Point, position)},
            {1, 4, Type::PackedUnit, offsetof(Point, normal)},
            {2, 4, Type::ByteUnit, offsetof(Point, color)},
            {3, 2, Type::Float, offsetof(Point, uv)}};
}

void MeshUpload::Update(const Mesh& mesh) {
    version = mesh.Version();
    // Also ends the life of pointers that `ClustersFor` gave out.
    m_Coarse.clear();
    ++m_Updates;
    static std::vector<Point> packed; // kept: meshes may change every frame
    packed.resize(mesh.positions.size());
    for (size_t i = 0; i < packed.size(); ++i) {
        packed[i] = {mesh.positions[i], i < mesh.normals.size() ? mesh.normals[i] : VertexNormal(),
                     i < mesh.colors.size() ? mesh.colors[i].bytes : VertexColor().bytes,
                     i < mesh.uvs.size() ? mesh.uvs[i] : Vector2()};
    }
    Put<Point>(points, GraphicsBuffer::Kind::Vertices, packed);
    if (mesh.weights.size() == mesh.positions.size() && !mesh.weights.empty()) {
        if (CpuSkinning::IsWanted()) kept = packed;
        std::vector<Skin> skins(mesh.weights.size());
        for (size_t i = 0; i < skins.size(); ++i) {
            const Mesh::BoneWeights& from = mesh.weights[i];
            float sum = 0;
            for (const float w : from.weights) sum += std::max(0.0f, w);
            int left = 255;
            for (int k = 3; k >= 0; --k) { // the bytes add up exactly, or points would shrink towards the origin
                // Weights 0.5, 0.25, 0.25, 0 become 127, 64, 64, 0: the first takes what is left.
                // If all are zero, it takes the whole 255.
                const int weight =
                    k == 0 ? left
                           : std::min(left, sum > 0 ? int(std::max(0.0f, from.weights[k]) / sum * 255 + 0.5f) : 0);
                skins[i].bones[k] = from.bones[k];
                skins[i].weights[k] = uint8_t(weight);
                left -= weight;
            }
        }
        Put<Skin>(skin, GraphicsBuffer::Kind::Vertices, skins);
    }
    PutIndices(indices, mesh, mesh.indices);
    constexpr size_t ManyPoints = 16384; // a large mesh seldom changes
    // Swapping frees the memory, which `clear` would not.
    if (m_Updates == 1 && packed.capacity() > ManyPoints) std::vector<Point>().swap(packed);
}

int MeshUpload::LevelFor(const Mesh& mesh, float fault) const {
    constexpr int FewTriangles = 60; // not worth it
    const Vector3 size = mesh.bounds.Size();
    const float largest = std::max({size.x, size.y, size.z});
    if (mesh.indices.size() < FewTriangles * 3 || m_Updates > ManyUpdates || largest <= 0 || !(fault > 0)) return 0;
    // With a largest side of 10 and a fault of 0.1: 0.1 / 10 * 512 = 5.12, the logarithm is 2.36,
    // so level 3. Its cubes measure 10 * 4 / 512 = 0.078; those of level 4, 0.156, would be too
    // large.
    return std::clamp(int(std::floor(std::log2(fault / largest * float(FinestCubes)))) + 1, 0, CoarsestLevel);
}

void MeshUpload::Fill(Draw& draw, const Mesh& mesh, int submesh, int level, bool isShapeOnly) const {
    draw.streams[0] = points.Get();
    draw.streams[2] = skin.Get();
    draw.indices = indices.Get();
    draw.first = 0;
    draw.count = int(mesh.indices.size());
    if (submesh >= 0 && submesh < int(mesh.submeshes.size())) {
        draw.first = int(mesh.submeshes[submesh].firstIndex);
        draw.count = std::min(int(mesh.submeshes[submesh].indexCount), draw.count - draw.first);
    }
    // The draw is complete here for the mesh itself; what follows only replaces its indices.
    if (level <= 0 || draw.count <= 0) return;
    auto coarse = std::ranges::find_if(m_Coarse, [&](const Coarse& c) {
        return c.submesh == submesh && c.level == level && c.isShapeOnly == isShapeOnly;
    });
    if (coarse == m_Coarse.end()) {
        const Vector3 size = mesh.bounds.Size();
        const float cube = std::max({size.x, size.y, size.z}) * float(1 << (level - 1)) / FinestCubes;
        coarse = m_Coarse.insert(coarse, Coarse{submesh, level, isShapeOnly});
        const std::vector<uint32_t> kept =
            Coarsen(mesh, std::span(mesh.indices).subspan(size_t(draw.first), size_t(draw.count)), cube, isShapeOnly);
        coarse->isGone = kept.empty();
        // A level must save more than a tenth: of 3000 indices, 2697 are worth a buffer, 2700 are
        // not.
        if (kept.size() * 10 < size_t(draw.count) * 9) {
            PutIndices(coarse->indices, mesh, kept);
            coarse->clusters = std::make_unique<MeshClusters>(mesh, kept);
        }
    }
    // Stands before the next test because a collapsed level has no buffer either.
    if (coarse->isGone) draw.count = 0;
    if (!coarse->indices) return; // as fine as before
    draw.indices = coarse->indices.Get();
    draw.first = 0;
    draw.count = coarse->indices->Count();
}

const MeshClusters* MeshUpload::ClustersFor(const Mesh& mesh, int submesh, int level, bool isShapeOnly) const {
    if (m_Updates > ManyUpdates) return nullptr;
    for (const Coarse& coarse : m_Coarse)
        if (coarse.submesh == submesh && coarse.level == level && coarse.isShapeOnly == isShapeOnly && coarse.clusters)
            return coarse.clusters.get();
    if (level > 0) return ClustersFor(mesh, submesh, 0, false); // as fine as before
    Draw whole;
    Fill(whole, mesh, submesh);
    const std::span<const uint32_t> indices =
        std::span(mesh.indices).subspan(size_t(whole.first), size_t(std::max(whole.count, 0)));
    m_Coarse.push_back({submesh, 0, isShapeOnly});
    // Allocated apart from the list, so the returned pointer outlives growth of `m_Coarse`.
    m_Coarse.back().clusters = std::make_unique<MeshClusters>(mesh, indices);
    return ClustersFor(mesh, submesh, 0, isShapeOnly);
}

}
