#pragma once
#include "engine/core/Event.h"
#include "world/rendering/voxel/lights/LightCulling.h"
#include "world/rendering/voxel/support/GraphicsUtilities.h"

namespace Zt::VoxelRendering {

struct ClusteredLightsSettings {
    ENGINE_RECORD(ClusteredLightsSettings)
    int ClusterCount() const { return clustersX * clustersY * clustersZ; }
    friend bool operator==(const ClusteredLightsSettings&, const ClusteredLightsSettings&) = default;

    int clustersX = 16, clustersY = 9, clustersZ = 10;
    float nearDistancePlane = 1, farDistancePlane = 150; ///< metres from the volume's eye
};

// The next three match voxel/clusters.glsl byte for byte.

struct ClusterCellInfo {
    float positionX, positionY, width, height; ///< the tile's centre and size in device coordinates
    float near, far;
    float _padding0 = 0, _padding1 = 0, _padding2 = 0;
};

struct ClusterCell {
    static constexpr uint32_t MAX_LIGHTS_PER_CELL = 30;
    /// An index into the light list; -1 when the cell overflowed.
    int GetLightIndex(int index) const { return numOfLights > MAX_LIGHTS_PER_CELL ? -1 : indices.at(index) & 0xff; }

    uint32_t numOfLights = 0;
    std::array<uint16_t, MAX_LIGHTS_PER_CELL> indices{};
};

struct ClusterLightDataCompute {
    explicit ClusterLightDataCompute(const LightBakedDataKiln& light);

    engine::Vector3 boxSize;
    uint32_t color; ///< r, g, b from the low byte up
    engine::Vector4 StrengthRadiusAnglePower;
    engine::Vector4 positionWS; ///< w: distance to the centre of the box
    engine::Vector3 forward;
    uint32_t rendering_type; ///< the type, and the rendering mode shifted by 8
};

static_assert(sizeof(ClusterCellInfo) == 36 && sizeof(ClusterCell) == 64 && sizeof(ClusterLightDataCompute) == 64);

/// The CPU half of the clustered lights: culls them, and keeps the light list, the grid and the dispatch arguments.
class ClusteredLightsCPU {
public:
    static constexpr int MAX_LIGHTS_BUFFER_COUNT = 256, BUFFER_COUNT = 3;
    /// Byte offsets of the four dispatches in an argument buffer.
    static constexpr int ClearArguments = 0, ClusterArguments = 12, RenderArguments = 24, CopyArguments = 36;

    void Initialize(const ClusteredLightsSettings& settings);
    /// Creates everything again when they differ.
    void UpdateSettings(const ClusteredLightsSettings& settings);
    /// The group count of the render and copy passes; it survives a change of settings.
    void UpdatePersistentData(int voxelGroups);

    // One update, in this order
    void FrustrumCullLights();
    void WriteBufferData();
    void FinishClusteringJobs();
    void UpdatePerFrameClusterCommandBuffer(engine::CommandBuffer& commands, const ComputeKernel& clear,
                                            const ComputeKernel& cluster) const;
    void UpdatePerFrameData(engine::CommandBuffer& commands, const ComputeKernel& kernel) const;
    void Swap() { currentIndex = (currentIndex + 1) % BUFFER_COUNT; }

    void UpdateClearClusterShaderConstants(const ComputeKernel& kernel) const;
    void UpdateClusterShaderConstants(const ComputeKernel& kernel) const;
    void UpdateRenderShaderConstants(const ComputeKernel& kernel) const;

    /// Those of the current camera; empty without one.
    std::optional<VoxelLightsKilned::ViewAndProjection> Matrices() const;
    std::span<const LightBakedDataKiln> VisibleLights() const { return m_lightsCulled; }
    int GetLightsCount() const { return int(m_lightsCulled.size()); }
    int GetClustersCount() const { return m_settings.ClusterCount(); }
    const engine::Held<engine::GraphicsBuffer>& GetArgsBuffer() const { return m_argsBuffer[currentIndex]; }
    const engine::Held<engine::GraphicsBuffer>& ClustersBuffer() const { return m_clustersBuffer; }

    engine::Event<> UpdatedSettings; ///< after every creation of the buffers

private:
    void InitializeBuffers();
    void ComputeClusterStructure();

    ClusteredLightsSettings m_settings;
    bool m_isDirty = false;      ///< the grid's geometry must be uploaded
    bool m_writeBuffers = false; ///< a culling's light list must be uploaded
    int m_voxelGroups = 0;
    int currentIndex = 0; ///< into the two rings
    std::vector<LightBakedDataKiln> m_lightsCulled;
    std::vector<uint8_t> m_lightsCullingData;
    engine::Held<engine::GraphicsBuffer> m_clustersBuffer, m_clustersInfoBuffer;
    std::array<engine::Held<engine::GraphicsBuffer>, BUFFER_COUNT> m_argsBuffer, m_lightsBuffer;
};

}
