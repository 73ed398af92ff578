/*
 * Culls the voxel lights against the current camera, packs the survivors for the GPU and keeps the
 * cluster grid and the indirect dispatch arguments. An update runs from the culling through the
 * light upload to the clear and cluster arguments, and then to the command buffer. Light lists and
 * arguments sit in rings of three that share one index, so all steps of an update must come before
 * Swap. Initialize has to create the buffers before any of this.
 */
#include "world/rendering/voxel/lights/ClusteredLightsCPU.h"
#include "engine/render/Camera.h"
#include "world/rendering/voxel/VoxelRenderingSystem.h"

ENGINE_DESCRIBE(Zt::VoxelRendering::ClusteredLightsSettings) {
    ENGINE_FIELD(clustersX);
    ENGINE_FIELD(clustersY);
    ENGINE_FIELD(clustersZ);
    ENGINE_FIELD(nearDistancePlane);
    ENGINE_FIELD(farDistancePlane);
}

namespace Zt::VoxelRendering {

using engine::CommandBuffer, engine::GraphicsBuffer;

// The mask clears the top byte of the colour. The last field packs two values: type 1 with
// rendering 2 gives 1 + 2 * 256 = 513.
ClusterLightDataCompute::ClusterLightDataCompute(const LightBakedDataKiln& light)
    : boxSize(light.bb.size),
      color(uint32_t(light.color) & 0xffffff),
      StrengthRadiusAnglePower(light.strenght, light.oneDivRange, light.oneMinAngle, light.dotPower),
      positionWS(light.wPos, Distance(light.wPos, light.bb.center)),
      forward(light.forward),
      rendering_type(light.type | light.rendering << 8) {}

// The settings are stored first because the buffers are sized from them. The event comes last, so
// that its listeners find the new buffers.
void ClusteredLightsCPU::Initialize(const ClusteredLightsSettings& settings) {
    m_settings = settings;
    InitializeBuffers();
    m_isDirty = true;
    UpdatedSettings.Raise();
}

void ClusteredLightsCPU::InitializeBuffers() {
    using Kind = GraphicsBuffer::Kind;
    const auto create = [](const char* name, Kind kind, int count, size_t stride) {
        return engine::NewAsset<GraphicsBuffer>(name, kind, count, int(stride));
    };
    m_clustersBuffer = create("Clusters", Kind::Raw, GetClustersCount(), sizeof(ClusterCell));
    m_clustersInfoBuffer = create("Cluster geometry", Kind::Structured, GetClustersCount(), sizeof(ClusterCellInfo));
    for (int i = 0; i < BUFFER_COUNT; ++i) {
        m_argsBuffer[i] = create("Light dispatches", Kind::Indirect, 12, sizeof(uint32_t));
        m_lightsBuffer[i] =
            create("Lights", Kind::Structured, MAX_LIGHTS_BUFFER_COUNT, sizeof(ClusterLightDataCompute));
    }
    m_lightsCulled.clear();
    m_lightsCulled.reserve(MAX_LIGHTS_BUFFER_COUNT);
    m_writeBuffers = false;
    // The new argument buffers have no render and copy counts yet, so the remembered one is
    // written again.
    UpdatePersistentData(m_voxelGroups);
}

void ClusteredLightsCPU::UpdateSettings(const ClusteredLightsSettings& settings) {
    // The second test covers the first call, when settings equal to the defaults would otherwise
    // create nothing.
    if (settings != m_settings || !m_clustersBuffer) Initialize(settings);
}

void ClusteredLightsCPU::UpdatePersistentData(int voxelGroups) {
    m_voxelGroups = voxelGroups;
    const int arguments[] = {voxelGroups, 1, 1, voxelGroups, 1, 1};
    // Fills the last two dispatches of every ring slot, so the count holds whichever slot is
    // current. FinishClusteringJobs writes only the 24 bytes before them.
    for (const auto& buffer : m_argsBuffer) buffer->WriteBytes(std::as_bytes(std::span(arguments)), RenderArguments);
}

void ClusteredLightsCPU::ComputeClusterStructure() {
    if (!std::exchange(m_isDirty, false)) return;
    const ClusteredLightsSettings& s = m_settings;
    const float width = 2 / float(s.clustersX), height = 2 / float(s.clustersY);
    const auto depth = [&](int k) {
        // Slices are linear in depth: with the defaults each is 14.9 metres thick, the first
        // reaching from 1 to 15.9.
        return engine::Lerp(s.nearDistancePlane, s.farDistancePlane, float(k) / float(s.clustersZ));
    };
    std::vector<ClusterCellInfo> cells;
    // X runs fastest, then Y, then Z, so cell (i, j, k) has index i + clustersX * (j + clustersY *
    // k): (2, 1, 3) in a 16 by 9 grid is 2 + 16 * 28 = 450.
    for (int k = 0; k < s.clustersZ; ++k)
        for (int j = 0; j < s.clustersY; ++j)
            for (int i = 0; i < s.clustersX; ++i)
                cells.push_back({width * (float(i) + 0.5f) - 1, height * (float(j) + 0.5f) - 1, width, height, depth(k),
                                 depth(k + 1)});
    m_clustersInfoBuffer->Write(cells);
}

/// On the main thread: a few hundred boxes take less time than handing them to the workers.
void ClusteredLightsCPU::FrustrumCullLights() {
    const auto camera = VoxelRenderingSystem::CurrentCamera();
    if (!camera || !VoxelLights::IsCreated()) return;
    const auto eye = camera->Sceneling();
    const auto lights = VoxelLights::Lights();
    m_lightsCulled.clear();
    // Sized before the job runs, as each Execute writes its result by index.
    m_lightsCullingData.resize(lights.size());
    const FrustumCullLightsJob cull{lights, m_lightsCullingData,
                                    VoxelLightsKilned::CalculateFrustumPlanes(
                                        eye->Position(), eye->Forward(), camera->FieldOfView() * engine::ToRadians,
                                        camera->Aspect(), m_settings.nearDistancePlane, m_settings.farDistancePlane,
                                        eye->Right())};
    for (int i = 0; i < int(lights.size()); ++i) cull.Execute(i);
    // At most 256 lights pass, so an index into the list fits the low byte that GetLightIndex
    // keeps.
    GatherFrustumCulledLightsJob{lights, m_lightsCullingData, m_lightsCulled, MAX_LIGHTS_BUFFER_COUNT}.Execute();
    ComputeClusterStructure();
    m_writeBuffers = true;
}

void ClusteredLightsCPU::WriteBufferData() {
    // The flag is cleared even when the list is empty. FinishClusteringJobs calls this again, and
    // the cleared flag keeps it from uploading the same list twice.
    if (!std::exchange(m_writeBuffers, false) || m_lightsCulled.empty()) return;
    GraphicsBuffer& buffer = *m_lightsBuffer[currentIndex];
    std::ranges::transform(m_lightsCulled, buffer.BeginWrite<ClusterLightDataCompute>(0, GetLightsCount()).begin(),
                           [](const LightBakedDataKiln& light) { return ClusterLightDataCompute(light); });
    buffer.EndWrite(GetLightsCount());
}

void ClusteredLightsCPU::FinishClusteringJobs() {
    WriteBufferData();
    const int count = GetClustersCount();
    // Rounded up so that no cluster is missed: 1440 clusters give 720 clear groups and 45 cluster
    // groups, 1441 give 721 and 46. The light count is the second dimension of the cluster pass,
    // so without lights that pass has no groups.
    const int arguments[] = {(count + 1) / 2, 1, 1, (count + 31) / 32, GetLightsCount(), 1};
    GetArgsBuffer()->WriteBytes(std::as_bytes(std::span(arguments)), ClearArguments);
}

std::optional<VoxelLightsKilned::ViewAndProjection> ClusteredLightsCPU::Matrices() const {
    const auto camera = VoxelRenderingSystem::CurrentCamera();
    if (!camera) return {};
    return VoxelLightsKilned::GetViewAndProjectionMatrix(
        camera->Sceneling()->Position(), camera->Sceneling()->Rotation(), camera->FieldOfView(), camera->Aspect(),
        m_settings.nearDistancePlane, m_settings.farDistancePlane);
}

void ClusteredLightsCPU::UpdatePerFrameClusterCommandBuffer(CommandBuffer& commands, const ComputeKernel& clear,
                                                            const ComputeKernel& cluster) const {
    UpdatePerFrameData(commands, cluster);
    // Binds the lights for both kernels even without a camera, when UpdatePerFrameData returns
    // before its own binding.
    CommandBufferExtensions::SetComputeBufferParamMulti(commands, "_lights", m_lightsBuffer[currentIndex],
                                                        {clear, cluster});
}

void ClusteredLightsCPU::UpdatePerFrameData(CommandBuffer& commands, const ComputeKernel& kernel) const {
    const auto matrices = Matrices();
    if (!matrices) return;
    commands.SetComputeMatrix(kernel.shader, "MATRIX_VoxelLights_viewMatrix", matrices->view);
    commands.SetComputeMatrix(kernel.shader, "MATRIX_VoxelLights_projectionMatrix", matrices->projection);
    commands.SetComputeBuffer(kernel.shader, kernel.index, "_lights", m_lightsBuffer[currentIndex]);
}

// These bindings refer to buffers that Initialize replaces, so they have to be made again after
// UpdatedSettings.
void ClusteredLightsCPU::UpdateClearClusterShaderConstants(const ComputeKernel& kernel) const {
    kernel.shader->SetBuffer(kernel.index, "_clustersBuffer", m_clustersBuffer);
    kernel.shader->Values().SetInt("_clustersBufferDimensions",
                                   CommandBufferExtensions::GetDimensions(*m_clustersBuffer));
}

void ClusteredLightsCPU::UpdateClusterShaderConstants(const ComputeKernel& kernel) const {
    UpdateClearClusterShaderConstants(kernel);
    kernel.shader->SetBuffer(kernel.index, "_clustersInfo", m_clustersInfoBuffer);
}

void ClusteredLightsCPU::UpdateRenderShaderConstants(const ComputeKernel& kernel) const {
    UpdateClearClusterShaderConstants(kernel);
    const ClusteredLightsSettings& s = m_settings;
    engine::ShaderValues& values = kernel.shader->Values();
    values.SetFloat("_nearDistance", std::abs(s.nearDistancePlane));
    values.SetFloat("_farDistance", std::abs(s.farDistancePlane));
    values.SetVector("_clusterSize", {Int3{s.clustersX, s.clustersY, s.clustersZ}.AsVector(), float(s.ClusterCount())});
}

}
