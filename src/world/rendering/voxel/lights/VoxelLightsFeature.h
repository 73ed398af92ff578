#pragma once
#include "world/rendering/voxel/lights/ClusteredLightsCPU.h"

namespace Zt::VoxelRendering {

class VoxelLightsFeature;

/// Renders the visible lights into a colour and a direction volume in front of the camera, which materials sample.
class VoxelLightsSystem {
public:
    /// Throws when a shader is missing.
    explicit VoxelLightsSystem(VoxelLightsFeature& feature);
    VoxelLightsSystem(const VoxelLightsSystem&) = delete;
    ~VoxelLightsSystem();

    void OnAfterUpdate();
    void OnPreLateUpdate();
    void OnBeforeRendering();

    const ClusteredLightsCPU& Cluster() const { return m_cluster; }

private:
    void InitBuffers();
    void CreateLightMapTexture();
    void UploadPersistentData();
    static float Night(); ///< 0..1
    bool IsLit() const;   ///< Any light in view burns at this hour.
    void RenderGPU();
    void Dispatch(const char* section, ComputeKernels kernels, int argumentsOffset);
    void UpdatePerFrameData();
    void BlurBuffer(const engine::Held<engine::GraphicsBuffer>& buffer);

    VoxelLightsFeature& feature;
    ClusteredLightsCPU m_cluster;
    int m_bufferSizes; ///< voxels
    engine::Held<engine::CommandBuffer> m_cmd;
    engine::Held<engine::GraphicsBuffer> m_colorsBuffer, m_dirBuffer;
    ComputeKernel k_clearClusters, k_clustering, k_render, k_writeColor, k_writeDirection, k_blur;
    engine::Name m_directionId, m_colorId;
    bool m_IsFirstFrame = true;
};

class VoxelLightsFeature final : public VoxelRenderingFeature {
    ENGINE_TYPE(VoxelLightsFeature)
public:
    std::string featureName() const override { return "Voxel Lights"; }
    void Initialize() override;
    void Dispose() override;
    void OnAfterUpdate(VoxelVolumeSettings& volumeSettings) override;
    void OnPreLateUpdate(VoxelVolumeSettings&) override;
    void OnBeforeRendering(VoxelVolumeSettings& volumeSettings) override;

    Int3 viewSpaceVoxelDimensions{32, 32, 32}; ///< their product must be a multiple of 64
    engine::Held<engine::ComputeShader> m_clearClusterComputeShader, m_clusterComputeShader, m_computeShader,
        m_copyColorComputeShader, m_copyDirComputeShader, m_blurComputeShader;
    ClusteredLightsSettings clusteredLightsSettings;
    int blurSamples = 0; ///< passes over each volume
    engine::Vector4 atlasSize;

    engine::Held<engine::Texture> lightsDirGpuVolumeRT, lightsGpuVolumeRT;
    engine::Vector4 dimensions; ///< of the volumes; w: x times y
    std::shared_ptr<VoxelLightsSystem> system;
};

}
