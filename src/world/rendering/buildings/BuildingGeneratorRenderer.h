#pragma once
#include "engine/scene/Component.h"
#include "world/rendering/buildings/BuildingRendererData.h"

namespace Zt::BuildingGeneratorSystem {

/// Draws all buildings of a scene. The one enabled last is the active one.
class BuildingGeneratorRenderer final : public engine::Component {
    ENGINE_TYPE(BuildingGeneratorRenderer)
public:
    static engine::Ref<BuildingGeneratorRenderer> Instance();
    /// Both do nothing without an active renderer.
    static void RegisterGenerator(const engine::Ref<BuildingGeneratorPath>& path);
    static void UnregisterGenerator(const engine::Ref<BuildingGeneratorPath>& path);

    const engine::Held<BuildingGeneratorInstancesDataform>& Settings() const { return settings; }
    BuildingRendererData* RendererData() const { return rendererData.get(); } ///< while it is enabled

    BuildingPaths Generators;

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnLateFrame(float) override;

    engine::Held<BuildingGeneratorInstancesDataform> settings; ///< it does nothing without
    std::unique_ptr<BuildingRendererData> rendererData;
};

}
