/*
 * Removes objects from a scene when the saved graphics options rule them out. The two TryDestroy
 * overloads share one minimum check and report whether the object was destroyed, while
 * GraphicsQualitiesDrivenObject decides for itself on initialisation from a list of qualities and
 * the depth buffer option.
 */
#include "world/rendering/quality/QualityDrivenObjects.h"
#include "engine/core/Describe.h"
#include "engine/render/Renderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE_ENUM(App::GraphicsQuality) { type.values = {{"Low", 0}, {"Medium", 1}, {"High", 2}, {"VeryHigh", 3}}; }
ENGINE_DESCRIBE_ENUM(App::GraphicsSwitchQualityDrivenObject::GraphicsQuality) {
    type.values = {{"Handheld", 1}, {"Console", 2}};
}
ENGINE_DESCRIBE_ENUM(App::GraphicsQualitiesDrivenObject::DepthUsability) {
    type.values = {{"IgnoreDepthSettings", 0}, {"DepthOff", 1}, {"DepthOn", 2}};
}
ENGINE_DESCRIBE(App::GraphicsQualityDrivenObject) { ENGINE_FIELD(minAllowedQuality); }
ENGINE_DESCRIBE(App::GraphicsSwitchQualityDrivenObject) { ENGINE_FIELD(minAllowedQuality); }
ENGINE_DESCRIBE(App::GraphicsQualitiesDrivenObject) {
    ENGINE_FIELD(AllowedInQualities);
    ENGINE_FIELD(DepthSettings);
}

namespace App {

using engine::Ref;

bool GraphicsQualityDrivenObject::TryDestroy(const Ref<SceneBase>& scene, GraphicsQuality minAllowedQuality,
                                             engine::Component& component) {
    // Equal is enough: a saved Medium (1) keeps an object whose minimum is Medium and destroys one
    // that needs High (2).
    if (scene->Saves()->settingsSave.graphicQuality >= int(minAllowedQuality)) return false;
    component.Sceneling()->Destroy();
    return true;
}

bool GraphicsQualityDrivenObject::TryDestroy(const Ref<SceneBase>& scene) {
    return TryDestroy(scene, minAllowedQuality, *this);
}

void GraphicsQualitiesDrivenObject::OnInitialize() {
    const SettingsSaveEntity& options = gameplayDirector->Saves()->settingsSave;
    const bool isDepthRight =
        DepthSettings == DepthUsability::IgnoreDepthSettings ||
        DepthSettings == (options.enableDepthBuffer ? DepthUsability::DepthOn : DepthUsability::DepthOff);
    // An empty list contains no quality, so such an object is always destroyed.
    if (!isDepthRight || !AllowedInQualities.Contains(GraphicsQuality(options.graphicQuality))) {
        // Unregistering comes first, while the object still exists, so the director is told before
        // it goes.
        gameplayDirector->Unregister(Ref<IGameplayObject>(this));
        return Sceneling()->Destroy();
    }
    engine::List<Ref<engine::Renderer>> renderers;
    Sceneling()->FindAllInChildren(renderers);
    // Renderers may be authored disabled, as those of a surviving object are switched on here.
    for (const auto& renderer : renderers) renderer->SetEnabled(true);
}

}
