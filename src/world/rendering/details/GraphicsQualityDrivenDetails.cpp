/*
 * Picks the first quality entry that matches the saved graphics quality and applies it to the
 * DetailsInstancedRenderer found through this component. An entry either switches the renderer off
 * or replaces its generation and culling settings; with no matching entry the renderer keeps what
 * it has.
 */
#include "world/rendering/details/GraphicsQualityDrivenDetails.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/save/SaveEntities.h"
#include "world/rendering/details/DetailsInstancedRenderer.h"

ENGINE_DESCRIBE(Zt::DetailsRenderingSystem::DetailsQuality) {
    ENGINE_FIELD(graphicsQuality);
    ENGINE_FIELD(disable);
    ENGINE_FIELD(generationSettings);
    ENGINE_FIELD(cullingSettings);
}
ENGINE_DESCRIBE(Zt::DetailsRenderingSystem::GraphicsQualityDrivenDetails) { ENGINE_FIELD(detailsQuality); }

namespace Zt::DetailsRenderingSystem {

bool GraphicsQualityDrivenDetails::TryDestroy(const engine::Ref<App::SceneBase>& scene) {
    const int saved = scene->Saves()->settingsSave.graphicQuality;
    const DetailsQuality* entry =
        detailsQuality.Find([&](const auto& each) { return int(each.graphicsQuality) == saved; });
    if (!entry) return false;
    const auto renderer = FindComponent<DetailsInstancedRenderer>();
    if (entry->disable) {
        renderer->SetEnabled(false);
        return true;
    }
    // Both settings must be in place before GenerateFromPGF below, which would otherwise run with
    // the old ones.
    renderer->generationSettings = entry->generationSettings;
    renderer->cullingSettings = entry->cullingSettings;
    if (renderer->IsActiveAndEnabled()) renderer->GenerateFromPGF(); // an inactive one starts when it is enabled
    return false;
}

}
