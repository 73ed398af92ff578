/*
 * Ties the life of one grid of details to its component: enabling builds the grid and registers
 * the renderer with RenderingSystem, disabling releases both. The shared state is data; while it
 * is null, culls, updates and draws do nothing. Updates and draws go through RunStep, which deals
 * with errors, while the repeating call runs Cull directly.
 */
#include "world/rendering/details/DetailsInstancedRenderer.h"
#include "engine/scene/Profiled.h"
#include "world/rendering/details/DetailsInstancedRendererData.h"

ENGINE_DESCRIBE(Zt::DetailsRenderingSystem::DetailsInstancedRenderer) {
    ENGINE_FIELD(bufferSize);
    ENGINE_FIELD(castShadows);
    ENGINE_FIELD(generationSettings);
    ENGINE_FIELD(cullingSettings);
    ENGINE_FIELD(m_mesh);
    ENGINE_FIELD(m_materialIndirect);
    ENGINE_FIELD(m_copyShader);
    ENGINE_FIELD(detailInstanceData);
    ENGINE_FIELD(m_proceduralGenerationFields);
}

namespace Zt::DetailsRenderingSystem {

DetailsInstancedRenderer::DetailsInstancedRenderer() = default;
DetailsInstancedRenderer::~DetailsInstancedRenderer() = default;

void DetailsInstancedRenderer::OnObjectEnabled() {
    m_support = Utility::CheckSupport();
    if (m_support == DetailsRenderingSupport::Unsupported) return;
    GenerateFromPGF();
    RenderingSystem::AddRenderer(this);
}

void DetailsInstancedRenderer::OnObjectDisabled() {
    Dispose();
    RenderingSystem::RemoveRenderer(this);
}

void DetailsInstancedRenderer::Initialize() {
    constexpr float FirstCullDelay = 1; // seconds
    m_support = Utility::CheckSupport();
    if (m_support == DetailsRenderingSupport::Unsupported || !m_copyShader) return;
    data = std::make_shared<DetailsInstancedRendererData>();
    data->Initialize(bufferSize, m_proceduralGenerationFields.Span(), detailInstanceData.Span(), generationSettings,
                     m_mesh, m_materialIndirect, m_copyShader);
    // Initialize can also be called without Dispose before it, so an earlier repeating call is
    // ended before its handle is overwritten.
    m_PeriodicCull.Cancel();
    // Speed is read only here, so a later change needs GenerateFromPGF. The other culling settings
    // are passed on anew with each cull and update.
    m_PeriodicCull = CallRepeating(FirstCullDelay, cullingSettings.Speed, [this] { Cull(); });
    OnInitializeEvent.Raise();
}

void DetailsInstancedRenderer::Dispose() {
    // Raised before data is dropped, so that a listener can still reach the grid that is about to
    // go.
    OnDisposeEvent.Raise();
    m_PeriodicCull.Cancel();
    data = nullptr;
}

void DetailsInstancedRenderer::GenerateFromPGF() {
    Dispose();
    Initialize();
}

void DetailsInstancedRenderer::Cull() {
    if (data) data->Cull(generationSettings, cullingSettings);
}

template <class Step>
void DetailsInstancedRenderer::RunStep(Step step) {
    const auto kept = data; // a listener may release or regenerate the renderer meanwhile
    if (kept && !engine::Profiled(this, "details", [&] { step(*kept); })) SetEnabled(false);
}

void DetailsInstancedRenderer::OnBeforeUpdate() {
    RunStep([this](DetailsInstancedRendererData& current) { current.Update(generationSettings, cullingSettings); });
}

void DetailsInstancedRenderer::OnBeforeRendering() {
    RunStep([](DetailsInstancedRendererData& current) { current.Draw(); });
}

}
