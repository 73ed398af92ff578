/*
 * Moves the points and normals of meshes by their bones on the processor and collects them in one
 * array, which becomes a vertex buffer. Add reserves a stretch of the array for each new pair of
 * mesh and first bone, Run fills the stretches added since the last Run in parallel and uploads
 * the whole array, and Clear empties the lists for new poses. The jobs write into the shared
 * array, so it must not grow while they run.
 */
#include "engine/render/CpuSkinning.h"

#include "engine/core/Jobs.h"
#include "engine/render/Bones.h"

namespace engine {
namespace {

using Lanes = float __attribute__((vector_size(16)));

struct Figure {
    const Mesh* mesh;
    uint32_t firstBone;
    int firstPoint;
};

constexpr int BatchSize = 512; ///< points that one core takes at a time

struct State {
    std::vector<Figure> figures;
    std::vector<std::pair<int, int>> batches; ///< figure and first point of it
    std::vector<MeshUpload::Point> points;
    size_t done = 0; ///< figures
    Held<GraphicsBuffer> buffer;
};

State& S() {
    static State& state = *new State;
    return state;
}

void Skin(const Figure& figure, int from) {
    const Mesh& mesh = *figure.mesh;
    const std::vector<MeshUpload::Point>& source = mesh.Upload().kept;
    MeshUpload::Point* into = S().points.data() + figure.firstPoint;
    // Each bone has three rows, so a first bone of 10 starts at row 30.
    const auto* rows = reinterpret_cast<const Lanes*>(Bones::Rows().data()) + size_t(figure.firstBone) * 3;
    const size_t boneCount = std::min(mesh.boneNames.size(), mesh.bindPoses.size());
    for (size_t i = size_t(from), end = std::min(source.size(), i + BatchSize); i < end; ++i) {
        const Mesh::BoneWeights& weights = mesh.weights[i];
        Lanes r0{}, r1{}, r2{};
        for (int k = 0; k < 4; ++k) {
            const float w = weights.weights[k];
            // Weights left out here are not shared among the others, and a point without a usable
            // one lands at the origin.
            if (w <= 0 || weights.bones[k] >= boneCount) continue;
            const Lanes* bone = rows + size_t(weights.bones[k]) * 3;
            r0 += bone[0] * w, r1 += bone[1] * w, r2 += bone[2] * w;
        }
        const auto dot = [](Lanes row, Vector3 v, float last) {
            return row[0] * v.x + row[1] * v.y + row[2] * v.z + row[3] * last;
        };
        const Vector3 p = source[i].position, n = source[i].normal;
        into[i] = source[i];
        // The last number takes in the bone's translation for points and leaves it out for
        // normals.
        into[i].position = {dot(r0, p, 1), dot(r1, p, 1), dot(r2, p, 1)};
        into[i].normal = Vector3{dot(r0, n, 0), dot(r1, n, 0), dot(r2, n, 0)}.Unit();
    }
}

}

bool CpuSkinning::IsWanted() { return Device::IsSoftware(); }

void CpuSkinning::Clear() {
    S().figures.clear();
    S().points.clear();
    S().done = 0;
}

int CpuSkinning::Add(const Mesh& mesh, uint32_t firstBone) {
    State& s = S();
    for (size_t i = s.figures.size(); i-- > 0;)
        if (s.figures[i].mesh == &mesh && s.figures[i].firstBone == firstBone) return s.figures[i].firstPoint;
    const int first = int(s.points.size());
    mesh.Upload(); // not on another thread
    s.figures.push_back({&mesh, firstBone, first});
    // A first mesh of 300 points gets 0 and the next one 300.
    s.points.resize(s.points.size() + mesh.positions.size());
    return first;
}

void CpuSkinning::Run() {
    State& s = S();
    if (s.done == s.figures.size()) return;
    s.batches.clear();
    // A mesh of 1200 points gives batches from 0, 512 and 1024, the last with 176 points.
    for (; s.done < s.figures.size(); ++s.done)
        for (int from = 0; from < int(s.figures[s.done].mesh->positions.size()); from += BatchSize)
            s.batches.push_back({int(s.done), from});
    Jobs::RunParallel(s.batches.size(), 4, [&s](int i) {
        Skin(s.figures[s.batches[i].first], s.batches[i].second);
    }).Complete();
    if (!s.buffer)
        s.buffer = NewAsset<GraphicsBuffer>("Skins", GraphicsBuffer::Kind::Vertices, 1, int(sizeof(MeshUpload::Point)));
    s.buffer->Replace(std::as_bytes(std::span(s.points)));
}

const GraphicsBuffer* CpuSkinning::Points() { return S().buffer.Get(); }
std::span<const MeshUpload::Point> CpuSkinning::Placed() { return S().points; }

}
