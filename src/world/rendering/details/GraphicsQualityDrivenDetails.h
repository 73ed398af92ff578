#pragma once
#include "world/rendering/details/DetailRecords.h"
#include "world/rendering/quality/QualityDrivenObjects.h"

namespace Zt::DetailsRenderingSystem {

struct DetailsQuality {
    ENGINE_RECORD(DetailsQuality)
    App::GraphicsQuality graphicsQuality = App::GraphicsQuality::Low;
    bool disable = false;
    GenerationSettings generationSettings;
    CullingSettings cullingSettings;
};

/// When a scene starts, gives the details renderer beside it the settings of the saved graphics quality.
class GraphicsQualityDrivenDetails final : public engine::Component, public App::IDestroyableSceneObject {
    ENGINE_TYPE(GraphicsQualityDrivenDetails)
public:
    /// Whether it switched the renderer off.
    bool TryDestroy(const engine::Ref<App::SceneBase>& scene) override;

    engine::List<DetailsQuality> detailsQuality; ///< the first that fits counts
};

}
