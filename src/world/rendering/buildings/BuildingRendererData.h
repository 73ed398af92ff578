#pragma once
#include "engine/render/DrawList.h"
#include "world/rendering/buildings/BuildingDataforms.h"
#include "world/rendering/buildings/BuildingSceneData.h"

namespace Zt::BuildingGeneratorSystem {

enum class CullStage : int32_t { NotCulling, CullingStarted, CullingUploadData, CullingInProgress, CullingEnd };

/// The GPU side of the buildings. A cull takes four frames and writes the back buffers, so drawing never waits.
class BuildingRendererData {
public:
    static constexpr int MaxTypes = 64;

    ~BuildingRendererData() { Dispose(); }
    BuildingRendererData& Initialize(const engine::Held<BuildingGeneratorInstancesDataform>& asset);
    /// Advances the cull by one stage.
    void Cull(const BuildingPaths& paths, const CullingSettings& culling);
    void Render();
    void Dispose();

    bool IsDirty() const { return m_isDirty; }
    void SetDirty(bool isDirty) { m_isDirty = isDirty; }
    bool IsCreated() const { return m_isCreated; }
    bool IsGpuDataCreated() const; ///< logs an error when it is not
    CullStage Stage() const { return m_cullStage; }
    /// The commands that are being drawn.
    const engine::Held<engine::GraphicsBuffer>& Commands() const { return commandBuf[currentBuffer]; }

private:
    void SetupBuffers();
    void SetupTypesBuffers();
    void SetupInstancesBuffers();
    void SetTypes();
    void ScheduleGathering(const BuildingPaths& paths, const CullingSettings& culling);
    void BeginSetDataCommands();
    void FinishSetDataCommands();
    /// A texture of the fallback, bound to its writer kernel and published to all shaders.
    engine::Held<engine::Texture> CreateFallbackTexture(int kernel, const engine::Held<engine::GraphicsBuffer>& source,
                                                        const char* name, int width, int height) const;

    engine::Held<BuildingGeneratorInstancesDataform> settings;
    BuildingSceneData sceneData;
    std::array<engine::Held<engine::GraphicsBuffer>, 2> commandBuf, instancesBuf;
    std::array<std::vector<engine::Bounds>, 2> m_MeshBounds; ///< of the chunks of each command; empty without any
    using Panes = std::vector<engine::DrawList::Pane>;
    std::array<std::shared_ptr<Panes>, 2> m_Walls{std::make_shared<Panes>(), std::make_shared<Panes>()}; ///< whole ones
    engine::Held<engine::GraphicsBuffer> typesBuf;
    engine::Held<engine::Texture> commandBufRT, typesBufRT, instancesBufRT; ///< only in the texture fallback
    std::array<TypeArgs, MaxTypes> typesData;
    std::vector<InstanceArgs> instancesData;
    int currentBuffer = 0, swapBuffer = 0; ///< the one being drawn, and the one that the next upload writes
    engine::JobHandle mainHandle;
    bool m_swap = false;       ///< an upload has finished
    bool m_isUploaded = false; ///< commands, types and instances, at least once
    bool m_uploadData = false; ///< a gathering waits for its upload
    bool m_isDirty = false, m_isCreated = false;
    CullStage m_cullStage = CullStage::NotCulling;
};

}
