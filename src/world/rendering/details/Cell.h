#pragma once
#include "engine/core/Jobs.h"
#include "engine/physics/Physics.h"
#include "world/rendering/details/DetailRecords.h"

namespace Zt::DetailsRenderingSystem {

using CellPosition = std::array<int32_t, 3>;

/// The cell that holds a point. Halves round to the even neighbour.
CellPosition CellOf(engine::Vector3 point, float cellSize);

/// What generation leaves in a cell. The sizes never change afterwards.
struct CellNativeData {
    std::vector<InstanceMatrix> matrices;
    std::vector<InstanceData> datas;
    std::vector<uint16_t> indirection; ///< the order of drawing
    std::vector<engine::Vector3> ups;  ///< each instance's unit up axis, which a height of 0 must not lose
    bool finishedGenerating = false;
};

/// The working lists of the one cell of a grid that is being generated.
struct CellBaseGenerationData {
    struct Ray {
        uint32_t index = 0; ///< among all rays of the cell's fields; kind, turn and size depend on it
        engine::Vector3 fieldNormal;
        engine::Vector3 point, normal; ///< of its hit; zero for a miss
        float distance = 0;
    };
    void Clear();

    std::vector<engine::RayTask> commands;
    std::vector<Ray> rays; ///< one for each command
    std::optional<int> GeneratingCell;
    std::atomic<bool> areRaysReady = false; ///< the cell waits for its second phase
};

/// One cube of a details grid.
class Cell {
public:
    static constexpr int MaxInstances = 1022;

    Cell(int32_t index, CellPosition position) : index(index), Position(position) {}
    void AddPGF(int fieldID) { m_FieldIDs.push_back(fieldID); }

    /// First phase: prepares the rays on a worker. All arguments but the settings must outlive the generation.
    void Schedule(CellBaseGenerationData& lists, const GenerationSettings& settings,
                  std::span<const ProceduralGenerationField> fields, std::span<const NativeDetailInstanceData> kinds);
    /// Second phase: casts the rays, then makes the instances on a worker.
    void Generate(CellBaseGenerationData& lists);
    void Complete();

    bool IsGenerated() const { return m_Handle.IsDone() && result.finishedGenerating; }
    int InstanceCount() const { return IsGenerated() ? int(result.matrices.size()) : 0; }

    int32_t index = 0;
    CellPosition Position{};
    bool IsGenerating = false;
    CellNativeData result; ///< only to be read once it `IsGenerated`

private:
    void PrepareRays(CellBaseGenerationData& lists, std::span<const ProceduralGenerationField> fields) const;
    bool IsKept(const CellBaseGenerationData::Ray& ray) const;
    void MakeInstances(const CellBaseGenerationData& lists);

    engine::JobHandle m_Handle;
    std::vector<int> m_FieldIDs;
    GenerationSettings m_Settings;
    std::span<const NativeDetailInstanceData> m_Kinds;
};

}
