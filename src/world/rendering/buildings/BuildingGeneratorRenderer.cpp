/*
 * Keeps the list of enabled buildings and draws them once per late frame, culling before
 * rendering. Buildings reach the active renderer through static calls, and enabling a renderer
 * empties its list, so a building enabled before it is not drawn until it is enabled again.
 */
#include "world/rendering/buildings/BuildingGeneratorRenderer.h"
#include "world/rendering/buildings/BuildingGeneratorPath.h"

ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::BuildingGeneratorRenderer) { ENGINE_FIELD(settings); }

namespace Zt::BuildingGeneratorSystem {

using engine::Ref;

namespace {
Ref<BuildingGeneratorRenderer> s_ActiveRenderer;
}

Ref<BuildingGeneratorRenderer> BuildingGeneratorRenderer::Instance() { return s_ActiveRenderer; }

void BuildingGeneratorRenderer::RegisterGenerator(const Ref<BuildingGeneratorPath>& path) {
    if (s_ActiveRenderer) s_ActiveRenderer->Generators.Add(path);
}

void BuildingGeneratorRenderer::UnregisterGenerator(const Ref<BuildingGeneratorPath>& path) {
    if (s_ActiveRenderer) s_ActiveRenderer->Generators.Remove(path);
}

void BuildingGeneratorRenderer::OnObjectEnabled() {
    if (!settings) return;
    Generators.Clear();
    settings->Initialize();
    rendererData = std::make_unique<BuildingRendererData>();
    rendererData->Initialize(settings);
    // Set last, so that buildings finding this renderer also find its data.
    s_ActiveRenderer = this;
}

void BuildingGeneratorRenderer::OnObjectDisabled() {
    // A renderer enabled later may have taken over and must stay active.
    if (s_ActiveRenderer.Get() == this) s_ActiveRenderer = {};
    rendererData = nullptr;
    Generators.Clear();
}

void BuildingGeneratorRenderer::OnLateFrame(float) {
    if (!rendererData) return;
    rendererData->Cull(Generators, settings->cullingSettings);
    rendererData->Render();
}

}
