/*
 * Lights a volume of voxels on the GPU and publishes it to materials as two global textures.
 * Initialize builds the system, which owns the shader copies and buffers. In a frame,
 * OnAfterUpdate refreshes the records and culls them, OnPreLateUpdate writes the cluster's
 * buffers, and OnBeforeRendering records and executes the passes: clear the clusters, assign
 * lights, render into two buffers, blur them, copy them to the textures. When no visible light
 * burns, the passes are skipped and a keyword tells materials not to look.
 */
#include "world/rendering/voxel/lights/VoxelLightsFeature.h"
#include "engine/render/DrawList.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"
#include "world/rendering/voxel/VoxelRenderingSystem.h"

ENGINE_DESCRIBE(Zt::VoxelRendering::VoxelLightsFeature) {
    ENGINE_FIELD(viewSpaceVoxelDimensions);
    ENGINE_FIELD(m_clearClusterComputeShader);
    ENGINE_FIELD(m_clusterComputeShader);
    ENGINE_FIELD(m_computeShader);
    ENGINE_FIELD(m_copyColorComputeShader);
    ENGINE_FIELD(m_copyDirComputeShader);
    ENGINE_FIELD(m_blurComputeShader);
    ENGINE_FIELD(clusteredLightsSettings);
    ENGINE_FIELD(blurSamples);
    ENGINE_FIELD(atlasSize);
}

namespace Zt::VoxelRendering {

using engine::GraphicsBuffer, engine::Held, engine::Shader, engine::ShaderValues, engine::Vector4;

namespace {

constexpr const char* LightsKeyword = "_Zt_LIGHTSMAP_ON";
/// On while the volume holds any light. Materials skip the lookup without it, which is most of the day.
constexpr const char* LitKeyword = "LIGHT_VOLUME_LIT";
// These have to agree with the thread counts of the kernels. The default volume of 32 * 32 * 32 =
// 32768 voxels takes 1024 groups to render and 512 to blur; a remainder in the division would
// leave voxels out.
constexpr int VoxelsPerGroup = 32, VoxelsPerBlurGroup = 64;

/// In a copy of the shader, so that its bindings end with the system.
ComputeKernel OwnKernel(const Held<engine::ComputeShader>& shader, std::string_view name) {
    // A null shader is passed on as it is, so that FindKernel gets to deal with it instead of Copy
    // being called on null.
    return FindKernel(shader ? shader->Copy() : shader, name);
}

}

VoxelLightsSystem::VoxelLightsSystem(VoxelLightsFeature& owner)
    : feature(owner),
      m_bufferSizes(owner.viewSpaceVoxelDimensions.Volume()),
      m_directionId(WithVolumeSuffix("view_lightsDirGpuVolumeRT")),
      m_colorId(WithVolumeSuffix("view_lightsGpuVolumeRT")) {
    const char* copyKernel = VoxelRenderingSystem::Uses3DTextures() ? "CSMain" : "CSMain2DArray";
    k_clearClusters = OwnKernel(feature.m_clearClusterComputeShader, "ClearClusters");
    k_clustering = OwnKernel(feature.m_clusterComputeShader, "ClusterLights");
    k_render = OwnKernel(feature.m_computeShader, "RenderLights");
    k_writeColor = OwnKernel(feature.m_copyColorComputeShader, copyKernel);
    k_writeDirection = OwnKernel(feature.m_copyDirComputeShader, copyKernel);
    k_blur = OwnKernel(feature.m_blurComputeShader, "CSMain");
    // The order matters: InitBuffers binds to the kernels found above, and UploadPersistentData
    // binds the textures made by CreateLightMapTexture.
    InitBuffers();
    CreateLightMapTexture();
    UploadPersistentData();
}

VoxelLightsSystem::~VoxelLightsSystem() {
    Shader::SetGlobalKeyword(LightsKeyword, false);
    Shader::SetGlobalKeyword(LitKeyword, false);
    ShaderValues::Global().Remove(m_colorId);
    ShaderValues::Global().Remove(m_directionId);
}

void VoxelLightsSystem::InitBuffers() {
    m_cmd = engine::NewAsset<engine::CommandBuffer>("RenderVoxeLights");
    const auto create = [&](const char* name) {
        // One Vector4 for each voxel, so 32768 voxels take 524288 bytes in each buffer.
        return engine::NewAsset<GraphicsBuffer>(name, GraphicsBuffer::Kind::Structured, m_bufferSizes,
                                                int(sizeof(Vector4)));
    };
    m_colorsBuffer = create("RenderVoxeLights_colorsBuffer");
    m_dirBuffer = create("RenderVoxeLights_dirBuffer");
    // Bound once: the render kernel fills the buffer and the copy kernel reads it, both in shader
    // copies that belong to this system.
    for (const ComputeKernel& kernel : {k_render, k_writeColor})
        kernel.shader->SetBuffer(kernel.index, "color_Buffer", m_colorsBuffer);
    for (const ComputeKernel& kernel : {k_render, k_writeDirection})
        kernel.shader->SetBuffer(kernel.index, "dir_Buffer", m_dirBuffer);
    // Added before Initialize, so that a notification raised in there already reaches the shaders.
    // The captured `this` stays valid because m_cluster is a member.
    m_cluster.UpdatedSettings.Add([this] {
        m_cluster.UpdateClearClusterShaderConstants(k_clearClusters);
        m_cluster.UpdateClusterShaderConstants(k_clustering);
        m_cluster.UpdateRenderShaderConstants(k_render);
        for (ShaderValues* values : {&k_render.shader->Values(), &ShaderValues::Global()}) {
            values->SetFloat("_lights_near", feature.clusteredLightsSettings.nearDistancePlane);
            values->SetFloat("_lights_far", feature.clusteredLightsSettings.farDistancePlane);
        }
        engine::DrawList::SetLocalKeyword(LitKeyword, feature.clusteredLightsSettings.farDistancePlane);
    });
    m_cluster.Initialize(feature.clusteredLightsSettings);
}

void VoxelLightsSystem::CreateLightMapTexture() {
    const Int3 size = feature.viewSpaceVoxelDimensions;
    feature.lightsGpuVolumeRT = CreateVolumeTexture("VoxelLightsMap", size);
    feature.lightsDirGpuVolumeRT = CreateVolumeTexture("VoxelLightsDirectionMap", size);
    RenderTextureExtensions::Clear(feature.lightsGpuVolumeRT, engine::Color::Clear);
    RenderTextureExtensions::Clear(feature.lightsDirGpuVolumeRT, {0.5f, 0.5f, 0.5f, 0});
    // Here w is x * y, while `_viewResolution` below carries x * z. A volume of 32 by 16 by 24
    // gives 512 here and 768 there, so the two are not interchangeable.
    feature.dimensions = {size.AsVector(), float(size.x * size.y)};
    ShaderValues::Global().SetVector("voxelLights_dimensions", feature.dimensions);
}

void VoxelLightsSystem::UploadPersistentData() {
    using ComputeShaderExtensions::SetVectorParamMulti;
    const Int3 size = feature.viewSpaceVoxelDimensions;
    k_writeDirection.shader->SetTexture(k_writeDirection.index, m_directionId, feature.lightsDirGpuVolumeRT);
    k_writeColor.shader->SetTexture(k_writeColor.index, m_colorId, feature.lightsGpuVolumeRT);
    SetVectorParamMulti("atlasSize", feature.atlasSize, {k_writeColor.shader, k_writeDirection.shader});
    SetVectorParamMulti("dimensions", feature.dimensions, {k_writeColor.shader, k_writeDirection.shader});
    SetVectorParamMulti("_viewResolution", {size.AsVector(), float(size.x * size.z)},
                        {k_render.shader, k_writeColor.shader, k_writeDirection.shader});
    ShaderValues::Global().SetTexture(m_directionId, feature.lightsDirGpuVolumeRT);
    ShaderValues::Global().SetTexture(m_colorId, feature.lightsGpuVolumeRT);
    Shader::SetGlobalKeyword(LightsKeyword, true);
    m_cluster.UpdatePersistentData(m_bufferSizes / VoxelsPerGroup);
}

void VoxelLightsSystem::OnAfterUpdate() {
    m_cluster.UpdateSettings(feature.clusteredLightsSettings);
    // Has to precede the culling, which tests the boxes that this moves.
    VoxelLights::UpdateLightsJob();
    m_cluster.FrustrumCullLights();
}

void VoxelLightsSystem::OnPreLateUpdate() { m_cluster.WriteBufferData(); }

float VoxelLightsSystem::Night() {
    const auto sun = App::DirectionalLightBakedBase::Instance();
    // A sky weight of 0.75 leaves a night of 0.25. Without a sun it counts as full night, so the
    // lights burn.
    return sun ? 1 - sun->SkyWeight.x : 1;
}

bool VoxelLightsSystem::IsLit() const {
    // The night is read once for the whole search. At 0, in full daylight, a light counts only if
    // its rendering is Always; one without strength does not count at any hour.
    return std::ranges::any_of(m_cluster.VisibleLights(), [night = Night()](const auto& light) {
        return light.strenght > 0 && (night > 0 || light.rendering == uint8_t(App::lightRendering::Always));
    });
}

void VoxelLightsSystem::OnBeforeRendering() {
    // IsLit reads the visible lights, so the jobs have to be finished first.
    m_cluster.FinishClusteringJobs();
    const bool isLit = IsLit();
    // The first frame readies the kernels behind the loading screen, or the first dusk would wait for them.
    if (!std::exchange(m_IsFirstFrame, false) && !isLit) { // nobody reads the volume
        Shader::SetGlobalKeyword(LitKeyword, false);
        // Both ways out of this method swap the cluster once; the other one does it in RenderGPU.
        return m_cluster.Swap();
    }
    m_cmd->Clear();
    {
        const ScopedSample sample(*m_cmd, "Upload Data");
        m_cluster.UpdatePerFrameClusterCommandBuffer(*m_cmd, k_clearClusters, k_clustering);
    }
    if (m_cluster.GetClustersCount() > 0) {
        Dispatch("Clear Cluster Data", {k_clearClusters}, ClusteredLightsCPU::ClearArguments);
        // Clearing still runs without lights, or the render pass would find the assignments of an
        // earlier frame.
        if (m_cluster.GetLightsCount() > 0)
            Dispatch("Cluster Dispatch", {k_clustering}, ClusteredLightsCPU::ClusterArguments);
    }
    RenderGPU();
    m_cmd->Execute();
    Shader::SetGlobalKeyword(LitKeyword, isLit);
}

void VoxelLightsSystem::RenderGPU() {
    UpdatePerFrameData();
    Dispatch("Render Dispatch", {k_render}, ClusteredLightsCPU::RenderArguments);
    BlurBuffer(m_colorsBuffer);
    BlurBuffer(m_dirBuffer);
    Dispatch("Copy To Texture", {k_writeColor, k_writeDirection}, ClusteredLightsCPU::CopyArguments);
    // Stays behind the last Dispatch, since each of them asks the cluster for its arguments buffer
    // while recording.
    m_cluster.Swap();
}

void VoxelLightsSystem::Dispatch(const char* section, ComputeKernels kernels, int argumentsOffset) {
    const ScopedSample sample(*m_cmd, section);
    // The group counts come from the arguments buffer at the given offset, so kernels that share a
    // section run with the same counts.
    for (const ComputeKernel& kernel : kernels)
        m_cmd->DispatchIndirect(kernel.shader, kernel.index, m_cluster.GetArgsBuffer(), argumentsOffset);
}

void VoxelLightsSystem::UpdatePerFrameData() {
    const ScopedSample sample(*m_cmd, "Upload Data");
    const auto matrices = m_cluster.Matrices();
    if (!matrices) return;
    m_cmd->SetComputeFloat(k_render.shader, "_sun", Night());
    // The matrices are captured by value, because the local is gone by the time the command buffer
    // executes.
    m_cmd->SetGlobal([m = *matrices](ShaderValues& global) { // the render kernel reads the inverses from here too
        global.SetMatrix("MATRIX_VoxelLights_viewMatrix", m.view);
        global.SetMatrix("MATRIX_VoxelLights_viewMatrixInverse", m.view.Inverse());
        global.SetMatrix("MATRIX_VoxelLights_projectionMatrix", m.projection);
        global.SetMatrix("MATRIX_VoxelLights_projectionMatrixInverse", m.projection.Inverse());
    });
    m_cluster.UpdatePerFrameData(*m_cmd, k_render);
}

void VoxelLightsSystem::BlurBuffer(const Held<GraphicsBuffer>& buffer) {
    const ScopedSample sample(*m_cmd, "Blur Lighting Buffer");
    m_cmd->SetComputeVector(k_blur.shader, "_dimensions", feature.dimensions);
    m_cmd->SetComputeBuffer(k_blur.shader, k_blur.index, "_result", buffer);
    // Each pass works in place on the result of the one before, with the offset alternating: three
    // passes use 0, 1, 0. With blurSamples at 0 the buffer stays as rendered.
    for (int pass = 0; pass < feature.blurSamples; ++pass) {
        m_cmd->SetComputeVector(k_blur.shader, "_offset", Vector4{1, 1, 1, 1} * float(pass % 2));
        m_cmd->Dispatch(k_blur.shader, k_blur.index, m_bufferSizes / VoxelsPerBlurGroup);
    }
}

void VoxelLightsFeature::Initialize() {
    VoxelLights::CheckOrCreate();
    // The old system has to go before the new one is built. Its destructor removes the global
    // textures and turns off the keywords, which would otherwise undo what the new constructor has
    // just set.
    system.reset();
    // An empty volume leaves the system null and the feature uninitialized.
    if (viewSpaceVoxelDimensions.Volume() > 0) system = std::make_shared<VoxelLightsSystem>(*this);
    IsInitialized = bool(system);
}

void VoxelLightsFeature::Dispose() {
    IsInitialized = false;
    // Goes before the textures, so that the global bindings are removed while these still exist.
    system.reset();
    lightsGpuVolumeRT = lightsDirGpuVolumeRT = {};
    VoxelLights::Dispose();
}

void VoxelLightsFeature::OnAfterUpdate(VoxelVolumeSettings& volumeSettings) {
    VoxelRenderingFeature::OnAfterUpdate(volumeSettings);
    if (IsUpdating()) system->OnAfterUpdate();
}

void VoxelLightsFeature::OnPreLateUpdate(VoxelVolumeSettings&) {
    if (IsUpdating()) system->OnPreLateUpdate();
}

void VoxelLightsFeature::OnBeforeRendering(VoxelVolumeSettings& volumeSettings) {
    if (!IsUpdating()) return;
    // The base call follows the system's work here, whereas in OnAfterUpdate it comes first and
    // runs even when the feature is not updating.
    system->OnBeforeRendering();
    VoxelRenderingFeature::OnBeforeRendering(volumeSettings);
}

}
