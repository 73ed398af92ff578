/*
 * Keeps an atlas of sky visibility and sun shadow around the camera, traced from an atlas of
 * signed distances with the same block layout. OnPreLateUpdate starts the upload of the static
 * casters and OnBeforeRendering ends it, since the distance cascades are baked from them next.
 * Each baked cascade's position then goes to SkyOcclusionSystem, which runs one recorded command
 * buffer for every occlusion cascade that is due and whose sources have changed. The passes share
 * a working buffer of one cascade, so a cascade's values must be set before its run and its run
 * issued before the next one's values.
 */
#include "world/rendering/voxel/occlusion/SkyOcclusionFeature.h"
#include "engine/loop/Time.h"
#include "engine/render/DrawList.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"
#include "world/rendering/voxel/VoxelRenderingSystem.h"
#include "world/rendering/voxel/occlusion/StaticShadows.h"

ENGINE_DESCRIBE(Zt::VoxelRendering::SkyOcclusion::CascadesSettings) {
    ENGINE_FIELD(cascades);
    ENGINE_FIELD(cascade0);
    ENGINE_FIELD(cascade1);
    ENGINE_FIELD(cascade2);
    ENGINE_FIELD(cascade3);
}
ENGINE_DESCRIBE(Zt::VoxelRendering::SkyOcclusion::SkyOcclusionFeature) {
    ENGINE_FIELD(occlusionShadowsShader);
    ENGINE_FIELD(clear3DRenderTexureShader);
    ENGINE_FIELD(accumulationSpeed);
    ENGINE_FIELD(shadowAngle);
    ENGINE_FIELD(occlusionBlur);
    ENGINE_FIELD(shadowBlur);
    ENGINE_FIELD(occlusionRemapMin);
    ENGINE_FIELD(occlusionRemapMax);
    ENGINE_FIELD(shadowsRemapMin);
    ENGINE_FIELD(shadowsRemapMax);
    ENGINE_FIELD(cascadesSettings);
    ENGINE_FIELD(sdfCascade0);
    ENGINE_FIELD(sdfCascade1);
    ENGINE_FIELD(sdfCascade2);
    ENGINE_FIELD(sdfCascade3);
}

namespace Zt::VoxelRendering::SkyOcclusion {

using engine::Held, engine::ShaderValues, engine::Texture, engine::TextureFormat, engine::Vector3, engine::Vector4;

namespace {

constexpr int Edge = SkyOcclusionSystem::CascadeEdge, CellCount = Edge * Edge * Edge;
// Four blocks of 32 texels a side, two by two in x and y and one deep: 64 x 64 x 32.
constexpr Int3 AtlasSize{2 * Edge, 2 * Edge, Edge};
constexpr int KernelVariants = 3; ///< groups of 128, 64 and 32 threads, declared one after the other
// An even number, so that both blur offsets get the same number of passes.
constexpr int BlurPasses = 6;
constexpr const char *Keyword = "_Zt_SKYOCCLUSION_ON", *SdfAtlas = "SDF_Cascades",
                     *OcclusionAtlas = "Occlusion_CascadesRT";

/// Cascade 0 is due in every update; the others take turns.
bool IsDue(int cascade, int frame) { return cascade == 0 || cascade == frame % 3 + 1; }

// Packs one vector per cascade into a single matrix, so that shaders get the centres and half
// edges together.
engine::Matrix4 AsRows(const std::array<Vector4, 4>& rows) {
    return engine::Matrix4{{rows[0], rows[1], rows[2], rows[3]}}.Transposed();
}

}

// The cast turns a negative index into a huge one, so a single comparison covers both ends: -1 and
// 4 both give 8.
float CascadesSettings::GetCascadeDistance(int index) const {
    const float distances[] = {cascade0, cascade1, cascade2, cascade3};
    return size_t(index) < std::size(distances) ? distances[index] : 8;
}

// Cascade 1 starts at (32, 0, 0), 2 at (0, 32, 0) and 3 at (32, 32, 0).
Vector3 SkyOcclusionSystem::GetCascadeOffset(int index) {
    return {float(index % 2 * Edge), float(index / 2 * Edge), 0};
}

// The order counts: CreateAtlas needs `k_clear`, and the bindings and the recording need the
// kernels, the buffer and the atlas. The keyword comes last because the destructor does not run
// when a constructor throws, so nothing would switch it off again.
SkyOcclusionSystem::SkyOcclusionSystem(SkyOcclusionFeature& owner) : feature(owner) {
    const bool is3D = VoxelRenderingSystem::Uses3DTextures();
    k_clear = FindKernel(feature.clear3DRenderTexureShader, is3D ? "CSClear3D" : "CSClear2DArray");
    FindShaderKernels();
    m_occlusionCascadesBuffer = engine::NewAsset<engine::GraphicsBuffer>(
        "Occlusion_Cascades_Buffer", engine::GraphicsBuffer::Kind::Structured, CellCount, 8);
    feature.sdfRT = CreateAtlas(SdfAtlas, SdfAtlas, is3D ? TextureFormat::R8 : TextureFormat::RGBA8);
    // A distance cascade gets the block that its occlusion cascade has in the other atlas, so one
    // offset serves both.
    for (int i = 0; i < CascadeCount; ++i) feature.SdfCascades()[i]->SetBlitRT(feature.sdfRT, GetCascadeOffset(i));
    feature.occlusionCascadesRT = CreateAtlas("Occlusion_Cascades", OcclusionAtlas, TextureFormat::RGBA8);
    SetupComputeShaders();
    SetupCommandBuffers();
    engine::Shader::SetGlobalKeyword(Keyword, true);
}

SkyOcclusionSystem::~SkyOcclusionSystem() {
    engine::Shader::SetGlobalKeyword(Keyword, false);
    ShaderValues& global = ShaderValues::Global();
    global.Remove("MATRIX_Occlusion_Cascades");
    engine::DrawList::SetFineBox({});
    // Both suffixes are removed, so this doesn't depend on Uses3DTextures still answering as it
    // did when the atlases were created.
    for (const std::string atlas : {SdfAtlas, OcclusionAtlas})
        for (const char* suffix : {"3D", "2DArray"}) global.Remove(atlas + suffix);
}

void SkyOcclusionSystem::FindShaderKernels() {
    // FindKernel throws when no shader is assigned, so it has to come before the copy, which
    // dereferences the shader. Its index is used with the copy as well.
    k_render = FindKernel(feature.occlusionShadowsShader, "Render").index;
    m_mainShader = feature.occlusionShadowsShader->Copy();
    k_blur = m_mainShader->FindKernel("Blur");
    k_write = m_mainShader->FindKernel("Write");
    const auto fits = [&](int kernel) { return m_mainShader->GroupSize(kernel)[0] <= engine::Device::LargestGroup(); };
    // The three indices advance together, so they stay within one variant. On a device limited to
    // 64 threads, the 128 variant fails and each index moves up by one. This relies on the shader
    // declaring the variants of a kernel directly after one another, largest first.
    for (int variant = 0; variant < KernelVariants; ++variant, ++k_render, ++k_blur, ++k_write)
        if (fits(k_render) && fits(k_blur) && fits(k_write)) return;
    engine::Raise("No variant of the occlusion kernels fits this device's thread groups");
}

// White is the neutral start: until a cascade is first written, its block in the occlusion atlas
// reads as open sky and full sun. The global name carries the same suffix as the texture's kind.
Held<Texture> SkyOcclusionSystem::CreateAtlas(const char* name, const char* globalName, TextureFormat format) {
    const Held<Texture> atlas = CreateVolumeTexture(name, AtlasSize, format);
    RenderTextureExtensions::ClearUsingCompute(atlas, k_clear, engine::Color::White, AtlasSize.AsVector(), {});
    ShaderValues::Global().SetTexture(WithVolumeSuffix(globalName), atlas);
    return atlas;
}

void SkyOcclusionSystem::SetupComputeShaders() {
    m_mainShader->SetBuffer(k_render, "Occlusion_Cascades_Buffer", m_occlusionCascadesBuffer);
    m_mainShader->SetBuffer(k_blur, "Occlusion_Cascades_Buffer", m_occlusionCascadesBuffer);
    m_mainShader->SetBuffer(k_write, "Occlusion_Cascades_Buffer_RO", m_occlusionCascadesBuffer);
    m_mainShader->SetTexture(k_write, WithVolumeSuffix(OcclusionAtlas), feature.occlusionCascadesRT);
}

// Can be recorded once because nothing in it depends on the cascade: offset, position and settings
// are read from the shader's values when it is executed. A change of kernel or cell count would
// need a new recording.
void SkyOcclusionSystem::SetupCommandBuffers() {
    m_cmd = engine::NewAsset<engine::CommandBuffer>("Render Occlusion Cascade");
    const auto dispatch = [&](const char* section, int kernel) {
        const ScopedSample sample(*m_cmd, section);
        // Rounded up so that the last cells are covered; 32768 cells take 256 groups of 128
        // threads or 1024 groups of 32.
        const int threads = m_mainShader->GroupSize(kernel)[0];
        m_cmd->Dispatch(m_mainShader, kernel, (CellCount + threads - 1) / threads);
    };
    dispatch("Render", k_render);
    for (int pass = 0; pass < BlurPasses; ++pass) {
        // Even passes use an offset of 0, odd ones of 1.
        m_cmd->SetComputeVector(m_mainShader, "_blurOffsetUVW", Vector4{1, 1, 1, 1} * float(pass % 2));
        dispatch("Blur", k_blur);
    }
    dispatch("Write", k_write);
}

void SkyOcclusionSystem::OnBeforeRendering() {
    // The minimum keeps a setting above four from indexing past the arrays.
    for (int cascade = 0; cascade < std::min(feature.cascadesSettings.cascades, CascadeCount); ++cascade) {
        // IsDue has to be asked first: IsUpToDate stores the new sources as handled, so asking it
        // for a cascade that isn't due would lose that cascade's update.
        if (!IsDue(cascade, feature.Frame) || IsUpToDate(cascade)) continue;
        SetCascadeData(cascade);
        SetPerFrameShaderData();
        m_cmd->Execute();
    }
}

// Compares the sources with those of the last computed result and replaces them only on a change.
// A slow sun therefore adds up: at 0.3 degrees per check, 0.3, 0.6 and 0.9 pass as up to date and
// 1.2 triggers the update.
bool SkyOcclusionSystem::IsUpToDate(int index) {
    constexpr float Turned = 1; // degrees, as for distant shadows
    Source now{CascadeAheadOfCamera(feature.cascadesSettings.GetCascadeDistance(index))};
    now.distances = 0;
    // Counts the writes of this distance cascade and the larger ones, so for cascade 2 a write to
    // 2 or 3 makes it stale. The sum can't equal the initial -1, which forces the first update.
    for (int i = index; i < CascadeCount; ++i) now.distances += feature.SdfCascades()[i]->Writes();
    if (const auto sun = App::DirectionalLightBakedBase::Instance()) now.sun = sun->Sceneling()->Forward();
    Source& last = m_sources[index];
    if (last.cascade == now.cascade && last.distances == now.distances && Angle(last.sun, now.sun) < Turned)
        return true;
    last = now;
    return false;
}

// The stored position moves only together with the passes that refill the block. While a cascade
// waits for its turn, shaders keep the position its texels were computed for.
void SkyOcclusionSystem::SetCascadeData(int index) {
    SetOcclusionCascade(index, CascadeAheadOfCamera(feature.cascadesSettings.GetCascadeDistance(index)));
    m_mainShader->Values().SetVector("_outputOffsetUVW", {GetCascadeOffset(index), 0});
    m_mainShader->Values().SetVector("_cascadeData", m_occlusionCascades[index]);
}

void SkyOcclusionSystem::SetPerFrameShaderData() {
    ShaderValues &global = ShaderValues::Global(), &kernels = m_mainShader->Values();
    const SkyOcclusionFeature& f = feature;
    global.SetInt("Occlusion_Cascades", f.cascadesSettings.cascades);
    global.SetMatrix("MATRIX_Occlusion_Cascades", AsRows(m_occlusionCascades));
    constexpr float Faded = 0.9f; // of the way to its edge, where shaders read no more of it
    const Vector4 fine = m_occlusionCascades[1];
    // Around takes full edges, hence the 2: a half edge of 60 m gives a box of 108 m.
    engine::DrawList::SetFineBox(engine::Bounds::Around(fine.XYZ(), Vector3::One * (2 * Faded * fine.w)));
    // The same name holds different values in the two sets: remap limits for the materials here,
    // tracing and blur settings for the kernels below.
    global.SetVector("occlusionSettings",
                     {f.occlusionRemapMin, f.occlusionRemapMax, f.shadowsRemapMin, f.shadowsRemapMax});
    kernels.SetInt("Occlusion_Cascades", f.cascadesSettings.cascades);
    kernels.SetMatrix("MATRIX_SDF_Cascades", AsRows(m_sdfCascades));
    kernels.SetVector("occlusionSettings", {f.accumulationSpeed, f.shadowAngle, f.occlusionBlur, f.shadowBlur});
    // Negated to point towards the sun. Without a sun the kernels keep the last direction.
    if (const auto sun = App::DirectionalLightBakedBase::Instance())
        kernels.SetVector("sunDirection", {-sun->Sceneling()->Forward(), 0});
    kernels.SetInt("iFrame", int(engine::Time::Frame()));
}

void SkyOcclusionFeature::Initialize() {
    // The old system must be gone before the new one is built. Otherwise its destructor would run
    // after the new constructor and remove the keyword and textures just set.
    system.reset();
    for (SdfCascadeCPU* cascade : SdfCascades()) cascade->OnInitialize();
    StaticShadows::CheckOrCreate();
    system = std::make_shared<SkyOcclusionSystem>(*this);
    IsInitialized = true;
}

void SkyOcclusionFeature::Dispose() {
    IsInitialized = false;
    system.reset();
    for (SdfCascadeCPU* cascade : SdfCascades()) cascade->Dispose();
    // Released after the system, whose destructor takes the atlases out of the global shader
    // values.
    occlusionCascadesRT = sdfRT = {};
    StaticShadows::Dispose();
}

void SkyOcclusionFeature::OnPreLateUpdate(VoxelVolumeSettings&) {
    if (IsUpdating()) StaticShadows::BeginUpdateBuffers();
}

void SkyOcclusionFeature::OnBeforeRendering(VoxelVolumeSettings& volumeSettings) {
    if (!IsUpdating()) return;
    StaticShadows::EndUpdateBuffers();
    // Uses the same IsDue and Frame as the system, so a cascade is traced right after its
    // distances had their turn. In frame 4 these are cascades 0 and 2.
    for (int i = 0; i < SkyOcclusionSystem::CascadeCount; ++i) {
        if (!IsDue(i, Frame)) continue;
        SdfCascadeCPU& cascade = *SdfCascades()[i];
        cascade.SetBoundsExtents(cascadesSettings.GetCascadeDistance(i));
        cascade.OnUpdate();
        // Passes on where the atlas block really lies, which can trail the camera while a re-bake
        // is running.
        system->SetSdfCascade(i, cascade.Cascade());
    }
    system->OnBeforeRendering();
    VoxelRenderingFeature::OnBeforeRendering(volumeSettings);
}

}
