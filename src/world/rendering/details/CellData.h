#pragma once
#include "engine/core/Event.h"
#include "world/rendering/details/Cell.h"

namespace Zt::DetailsRenderingSystem {

/// A cell in range that has instances.
struct CulledCell {
    int32_t id = 0, size = 0;
    CellNativeData* data = nullptr;
};

/// The grid of one details renderer: the cells that its fields touch, generated one at a time and culled by distance.
class CellData {
public:
    CellData(std::span<const ProceduralGenerationField> fields, std::span<const DetailInstanceData> kinds,
             const GenerationSettings& settings);
    ~CellData();

    /// Collects the cells to draw and starts the next generation.
    void Update(const GenerationSettings& settings);
    /// Starts the second phase of a generation whose rays are ready.
    void LateUpdate();

    /// The camera has moved or turned enough for another cull.
    bool CullCheck(const CullingSettings& culling) const;
    /// Works with the camera position that the previous cull sampled.
    void Cull(const GenerationSettings& settings, const CullingSettings& culling);
    /// Waits for the cull under way.
    void CompleteCull() { m_cullHandle.Complete(); }
    /// How many cells are to be drawn; nothing between a cull and the `Update` that takes over its result.
    std::optional<int> Culled() const;
    /// Schedules copying the culled cells' instances, nearest first. Answers how many there will be.
    int CopyDetails(std::vector<InstanceMatrix>& matrices, std::vector<InstanceData>& datas, engine::JobHandle& chain);

    bool IsCreated() const { return m_IsCreated; }
    bool IsFullyGenerated() const { return m_fullyGenerated; }
    std::span<Cell> Cells() { return m_cellList; }

    engine::Event<> FullyGeneratedEvent; ///< only with `pregenerate`

private:
    void Build(const GenerationSettings& settings);
    /// False when it is generated or being generated already.
    bool TryGenerate(Cell& cell, const GenerationSettings& settings);
    void SelectCells(engine::Vector3 camera, float cellSize, float renderDistance);

    std::vector<ProceduralGenerationField> m_fields;
    std::vector<NativeDetailInstanceData> m_details;
    std::vector<Cell> m_cellList; ///< never changes after it is built: jobs point into it
    std::vector<engine::Vector3> m_cellListPositions;
    std::vector<int> m_tempCull; ///< the cells in range, nearest first
    std::vector<CulledCell> m_culledCells;
    CellBaseGenerationData m_Generation;
    engine::JobHandle m_cullHandle, m_copyHandle;
    engine::Vector3 m_lastPos, m_lastDir, m_camPos, m_camDir;
    size_t m_NextToPregenerate = 0;
    bool m_IsCreated = false, m_fullyGenerated = false;
    bool m_IsCullPending = false;
};

}
