/*
 * Prepares grass that is drawn as meshes: GrassCluster gives the renderers below it their part of
 * the cut mask, and GrassRenderers loads a blueprint, places an instance under its object and
 * hands over the copiers found in it.
 */
#include "activities/farming/plants/GrassMeshes.h"
#include "activities/farming/painting/PaintableTexture.h"
#include "engine/core/Describe.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Sceneling.h"

ENGINE_DESCRIBE(App::GrassCluster) {
    ENGINE_FIELD(UV_Offset);
    ENGINE_FIELD(UV_Scale);
}
ENGINE_DESCRIBE(App::GrassRenderers) { ENGINE_FIELD(GrassReference); }

namespace App {

void GrassCluster::OnObjectEnabled() {
    engine::List<engine::Ref<engine::Renderer>> renderers;
    Sceneling()->FindAllInChildren(renderers);
    // The scale goes into x and y and the offset into z and w.
    for (const auto& renderer : renderers)
        renderer->Values().SetVector("_CutGrassMap_ST", {UV_Scale.x, UV_Scale.y, UV_Offset.x, UV_Offset.y});
}

engine::Runlet
GrassRenderers::Initialize(std::function<void(const engine::List<engine::Ref<CopyTextures>>&)> callback) {
    const auto load = GrassReference.LoadAsync();
    while (!load.IsDone()) co_await engine::NextFrame();
    engine::List<engine::Ref<CopyTextures>> copiers;
    if (!load.HasFailed()) {
        const auto grass = load.Result()->Instantiate(Sceneling());
        grass->SetPose(Sceneling()->Position(), Sceneling()->Rotation());
        grass->SetLocalScale({1, 1, 1});
        grass->FindAllInChildren(copiers);
    }
    // Also runs after a failed load, with an empty list, so the caller gets an answer either way.
    callback(copiers);
}

}
