/*
 * Builds the cells that the fields reach, generates them one at a time and lists those to draw.
 * `Cull` schedules jobs that sort instances and select cells; once they are done, `Update` turns
 * the selection into the list that `CopyDetails` gathers from. `Update` also starts a generation,
 * and `LateUpdate` continues it when the rays are ready. Jobs point into the cells and lists, so
 * the handles decide when these may change.
 */
#include "world/rendering/details/CellData.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"

namespace Zt::DetailsRenderingSystem {

using engine::Jobs, engine::Vector3;

namespace {

constexpr int CellsPerSortBatch = 4;

/// An error ends the step with a line in the log, and the frame goes on.
template <class Step>
void LogErrorsOf(const char* name, Step step) {
    try {
        step();
    } catch (const std::exception& error) {
        engine::Log::Error("[CellData:{0}] {1}", name, error.what());
    }
}

// Reorders the indices alone, so matrices, data and up axes keep matching positions.
void SortFrontToBack(CellNativeData& cell, Vector3 camera) {
    std::ranges::sort(cell.indirection, {},
                      [&](uint16_t i) { return (cell.matrices[i].GetPositionWS() - camera).LengthSquared(); });
}

}

CellData::CellData(std::span<const ProceduralGenerationField> fields, std::span<const DetailInstanceData> kinds,
                   const GenerationSettings& settings)
    : m_fields(fields.begin(), fields.end()) {
    for (const DetailInstanceData& kind : kinds) m_details.push_back({kind.instanceData, kind.scale});
    LogErrorsOf("Init", [&] { Build(settings); });
}

void CellData::Build(const GenerationSettings& settings) {
    if (!(settings.cellSize > 0)) engine::Raise("the cell size must be above 0");
    std::map<CellPosition, int> indices;
    for (int id = 0; id < int(m_fields.size()); ++id) {
        // A field belongs to the cells that a cube around it touches: with a cell size of 10, a
        // field at 4 with size 3 reaches from 1 to 7, hence cells 0 and 1 on that axis.
        const Vector3 reach = Vector3::One * m_fields[id].size;
        const CellPosition low = CellOf(m_fields[id].position - reach, settings.cellSize);
        const CellPosition high = CellOf(m_fields[id].position + reach, settings.cellSize);
        for (int x = low[0]; x <= high[0]; ++x)
            for (int y = low[1]; y <= high[1]; ++y)
                for (int z = low[2]; z <= high[2]; ++z) {
                    const auto [entry, isNew] = indices.try_emplace({x, y, z}, int(m_cellList.size()));
                    if (isNew) {
                        m_cellList.emplace_back(entry->second, entry->first);
                        m_cellListPositions.push_back({float(x), float(y), float(z)});
                    }
                    m_cellList[entry->second].AddPGF(id);
                }
    }
    // Set last, so that a build which ends in an error leaves `Update` and `Cull` without effect.
    m_IsCreated = true;
}

CellData::~CellData() {
    m_cullHandle.Complete();
    m_copyHandle.Complete();
    if (m_Generation.GeneratingCell) m_cellList[*m_Generation.GeneratingCell].Complete();
}

bool CellData::TryGenerate(Cell& cell, const GenerationSettings& settings) {
    if (cell.IsGenerating || cell.IsGenerated()) return false;
    cell.Schedule(m_Generation, settings, m_fields, m_details);
    return true;
}

void CellData::Update(const GenerationSettings& settings) {
    if (!m_IsCreated || !m_cullHandle.IsDone()) return;
    m_IsCullPending = false;
    m_culledCells.clear();
    // This is a reference, so it reads empty after `Clear` and filled after `TryGenerate`. That
    // limits the loop below to one new generation, for the nearest cell that needs it.
    const auto& generating = m_Generation.GeneratingCell;
    if (generating && m_cellList[*generating].IsGenerated()) {
        m_cellList[*generating].Complete();
        m_Generation.Clear();
    }
    for (const int index : m_tempCull) {
        Cell& cell = m_cellList[index];
        if (const int count = cell.InstanceCount()) m_culledCells.push_back({index, count, &cell.result});
        if (!generating) TryGenerate(cell, settings);
    }
    if (!settings.pregenerate || m_fullyGenerated || generating) return;
    // The position stays on a cell that was just started; a later call finds it generated and
    // moves on. The end is reached only with no generation under way, so the event follows the
    // last cell's completion.
    for (; m_NextToPregenerate < m_cellList.size(); ++m_NextToPregenerate)
        if (TryGenerate(m_cellList[m_NextToPregenerate], settings)) return;
    m_fullyGenerated = true;
    LogErrorsOf("Update", [&] { FullyGeneratedEvent.Raise(); });
}

void CellData::LateUpdate() {
    if (!m_Generation.areRaysReady.exchange(false)) return;
    LogErrorsOf("LateUpdate", [&] { m_cellList[m_Generation.GeneratingCell.value()].Generate(m_Generation); });
}

// `m_lastPos` is the position that the latest cull worked with, so after a jump the check keeps
// asking until a cull has used the new place. The distance is cut to whole units: a threshold of 2
// is passed at 3.0, not at 2.9.
bool CellData::CullCheck(const CullingSettings& culling) const {
    const auto camera = engine::Camera::Main();
    if (!camera) return false;
    return Dot(camera->Sceneling()->Forward(), m_lastDir) < culling.DotThreshold ||
           culling.DistanceThreshold < std::trunc(Distance(m_lastPos, camera->Sceneling()->Position()));
}

void CellData::Cull(const GenerationSettings& settings, const CullingSettings& culling) {
    if (!m_IsCreated || m_cellList.empty()) return engine::Log::Info("[CellData:Cull] Not Initialized");
    m_cullHandle.Complete();
    const int count = int(m_culledCells.size());
    // The list moves into the job, so `CopyDetails` finds nothing to gather until `Update` builds
    // a new one, and can't read the order while the sort writes it.
    const auto sort = [cells = std::exchange(m_culledCells, {}), camera = m_camPos](int i) {
        SortFrontToBack(*cells[i].data, camera);
    };
    const auto select = [this, camera = m_camPos, cellSize = settings.cellSize, distance = culling.RenderDistance] {
        SelectCells(camera, cellSize, distance);
    };
    // A gather that is still running reads the order that the sort writes.
    m_cullHandle = Jobs::Run(select, Jobs::RunParallel(count, CellsPerSortBatch, sort, m_copyHandle));
    m_IsCullPending = true;

    if (const auto camera = engine::Camera::Main()) {
        m_lastPos = std::exchange(m_camPos, camera->Sceneling()->Position());
        m_lastDir = std::exchange(m_camDir, camera->Sceneling()->Forward());
    }
}

void CellData::SelectCells(Vector3 camera, float cellSize, float renderDistance) {
    const auto distanceOf = [&](int index) { return Distance(m_cellListPositions[index] * cellSize, camera); };
    m_tempCull.clear();
    // Measured to the cell's centre and cut to whole units: a render distance of 50 keeps a cell
    // at 49.9 and drops one at 50.
    for (int index = 0; index < int(m_cellListPositions.size()); ++index)
        if (renderDistance > std::trunc(distanceOf(index))) m_tempCull.push_back(index);
    std::ranges::sort(m_tempCull, {}, distanceOf);
}

std::optional<int> CellData::Culled() const {
    return m_IsCullPending ? std::nullopt : std::optional(int(m_culledCells.size()));
}

int CellData::CopyDetails(std::vector<InstanceMatrix>& matrices, std::vector<InstanceData>& datas,
                          engine::JobHandle& chain) {
    // The previous gather may still be filling its vectors. The caller must leave both alone until
    // `chain` is complete.
    m_copyHandle.Complete();
    matrices.clear();
    datas.clear();
    int count = 0;
    for (const CulledCell& cell : m_culledCells) count += cell.size;
    if (count == 0) return 0;
    // The job gets its own copy of the list, as `Update` may clear the member while it runs.
    const auto gather = [cells = m_culledCells, &matrices, &datas] {
        for (const CulledCell& cell : cells)
            for (const uint16_t i : cell.data->indirection) {
                matrices.push_back(cell.data->matrices[i]);
                datas.push_back(cell.data->datas[i]);
            }
    };
    chain = m_copyHandle = Jobs::Run(gather, chain);
    return count;
}

}
