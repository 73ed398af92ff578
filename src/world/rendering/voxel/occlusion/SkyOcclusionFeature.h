#pragma once
#include "world/rendering/voxel/occlusion/SDFCascadeVolume.h"

namespace Zt::VoxelRendering::SkyOcclusion {

class SkyOcclusionFeature;

struct CascadesSettings {
    ENGINE_RECORD(CascadesSettings)
    float GetCascadeDistance(int index) const;

    int cascades = 4;
    float cascade0 = 20, cascade1 = 60, cascade2 = 140, cascade3 = 300; ///< half edges, metres
};

/// Traces the signed-distance atlas into the occlusion atlas that materials sample: r is the visible sky, g the sun.
class SkyOcclusionSystem {
public:
    static constexpr int CascadeCount = 4, CascadeEdge = 32;

    /// Throws when a shader is missing or no variant of its kernels fits the device.
    explicit SkyOcclusionSystem(SkyOcclusionFeature& feature);
    SkyOcclusionSystem(const SkyOcclusionSystem&) = delete;
    ~SkyOcclusionSystem();

    /// Computes cascade 0 and one of the others.
    void OnBeforeRendering();

    /// Centre and half edge.
    engine::Vector4 GetSdfCascade(int index) const { return m_sdfCascades.at(index); }
    void SetSdfCascade(int index, engine::Vector4 value) { m_sdfCascades.at(index) = value; }
    engine::Vector4 GetOcclusionCascade(int index) const { return m_occlusionCascades.at(index); }
    void SetOcclusionCascade(int index, engine::Vector4 value) { m_occlusionCascades.at(index) = value; }
    /// Its block in both atlases, in texels.
    static engine::Vector3 GetCascadeOffset(int index);

private:
    void FindShaderKernels();
    engine::Held<engine::Texture> CreateAtlas(const char* name, const char* globalName, engine::TextureFormat format);
    void SetupComputeShaders();
    void SetupCommandBuffers();
    /// Whether a cascade would come out as it did last time.
    bool IsUpToDate(int index);
    void SetCascadeData(int index);
    void SetPerFrameShaderData();

    SkyOcclusionFeature& feature;
    engine::Held<engine::GraphicsBuffer> m_occlusionCascadesBuffer; ///< the working copy of one cascade
    engine::Held<engine::CommandBuffer> m_cmd;                      ///< the fixed passes, recorded once
    engine::Held<engine::ComputeShader> m_mainShader;
    ComputeKernel k_clear;
    int k_render = 0, k_blur = 0, k_write = 0;
    std::array<engine::Vector4, CascadeCount> m_sdfCascades, m_occlusionCascades;
    struct Source {
        engine::Vector4 cascade;
        engine::Vector3 sun; ///< the way its light goes
        int distances = -1;  ///< how often those that it reads were written
    };
    std::array<Source, CascadeCount> m_sources; ///< of the last update
};

/// Darkens what the open sky cannot reach, and casts soft sun shadows from the static scene.
class SkyOcclusionFeature final : public VoxelRenderingFeature {
    ENGINE_TYPE(SkyOcclusionFeature)
public:
    std::string featureName() const override { return "Sky Occlusion"; }
    void Initialize() override;
    void Dispose() override;
    void OnPreLateUpdate(VoxelVolumeSettings&) override;
    void OnBeforeRendering(VoxelVolumeSettings& volumeSettings) override;

    std::array<SdfCascadeCPU*, 4> SdfCascades() { return {&sdfCascade0, &sdfCascade1, &sdfCascade2, &sdfCascade3}; }

    engine::Held<engine::ComputeShader> occlusionShadowsShader, clear3DRenderTexureShader;
    float accumulationSpeed = 0.25f;
    float shadowAngle = 0.05f;                     ///< growth of the penumbra per metre
    float occlusionBlur = 0.5f, shadowBlur = 0.1f; ///< the neighbours' share in each blur pass
    float occlusionRemapMin = 0.2f, occlusionRemapMax = 0.9f;
    float shadowsRemapMin = 0.2f, shadowsRemapMax = 0.9f;
    CascadesSettings cascadesSettings;
    SdfCascadeCPU sdfCascade0, sdfCascade1, sdfCascade2, sdfCascade3;

    engine::Held<engine::Texture> occlusionCascadesRT, sdfRT;
    std::shared_ptr<SkyOcclusionSystem> system;
};

}
