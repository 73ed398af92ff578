#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"
#include "world/rendering/details/DetailRecords.h"
#include "world/rendering/details/RenderingSystem.h"

namespace engine {
class ComputeShader;
class Material;
class Mesh;
}

namespace Zt::DetailsRenderingSystem {

class DetailsInstancedRendererData;

/// Scatters one mesh (grass, small props, crops) over fields. `DetailsInstancedRendererExtensions` reads and changes
/// the instances.
class DetailsInstancedRenderer final : public engine::Component {
    ENGINE_TYPE(DetailsInstancedRenderer)
public:
    DetailsInstancedRenderer();
    ~DetailsInstancedRenderer() override;

    void Initialize();
    void Dispose();
    /// Starts anew after the settings or fields have changed.
    void GenerateFromPGF();
    void Cull();
    void OnBeforeUpdate();
    void OnBeforeRendering();

    const std::shared_ptr<DetailsInstancedRendererData>& Data() const { return data; } ///< while it is initialised
    const engine::Held<engine::ComputeShader>& CopyShader() const { return m_copyShader; }
    engine::List<ProceduralGenerationField>& ProceduralGenerationFields() { return m_proceduralGenerationFields; }

    BufferSize bufferSize = BufferSize::Bytes_2_000_000;
    bool castShadows = false; ///< nothing reads it
    GenerationSettings generationSettings;
    CullingSettings cullingSettings;
    engine::List<DetailInstanceData> detailInstanceData;

    engine::Event<> OnInitializeEvent;
    engine::Event<> OnDisposeEvent; ///< before every release, also when there is nothing to release

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    /// An error switches the renderer off.
    template <class Step>
    void RunStep(Step step);

    std::shared_ptr<DetailsInstancedRendererData> data;
    engine::Held<engine::Mesh> m_mesh;
    engine::Held<engine::Material> m_materialIndirect;
    engine::Held<engine::ComputeShader> m_copyShader; ///< it stays idle without
    engine::List<ProceduralGenerationField> m_proceduralGenerationFields;
    DetailsRenderingSupport m_support = DetailsRenderingSupport::Unsupported;
    engine::CallHandle m_PeriodicCull;
};

}
