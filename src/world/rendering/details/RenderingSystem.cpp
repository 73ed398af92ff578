/*
 * Relays two points of the engine loop to the registered details renderers and decides how
 * instances can reach the shader. Init hooks two events into the loop, AddRenderer and
 * RemoveRenderer maintain their listeners, and DisposeSystem empties both. Init also clears the
 * events, so a renderer must be added after it has run to be called.
 */
#include "world/rendering/details/RenderingSystem.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/render/Device.h"
#include "foundation/app/startup/AppInitMethod.h"
#include "world/rendering/details/DetailsInstancedRenderer.h"

namespace Zt::DetailsRenderingSystem {

using engine::Loop, engine::Phase;

namespace {

constexpr int StartUpOrder = 80;
constexpr int LastInPhase = 1000;
constexpr const char *BeforeUpdateHook = "details: OnBeforeUpdate", *BeforeRenderingHook = "details: OnBeforeRendering";

// Allocated and never deleted, so they outlive static destruction and a late RemoveRenderer or
// DisposeSystem still finds them. They stand above s_IsRegistered because statics of one source
// file are initialised in order.
engine::Event<>& OnBeforeUpdate = *new engine::Event<>;
engine::Event<>& OnBeforeRendering = *new engine::Event<>;

const bool s_IsRegistered = (App::AppInitMethod::RegisterInit(&RenderingSystem::Init, StartUpOrder), true);

}

void RenderingSystem::Init() {
    // Removing by name first keeps a repeated Init from hooking, and so raising, each event twice.
    Loop::Remove(BeforeUpdateHook);
    Loop::Remove(BeforeRenderingHook);
    Loop::Add(Phase::BeforeLate, BeforeUpdateHook, [](float) { OnBeforeUpdate.Raise(); });
    // Not in a drawing phase: cells must also be generated while nothing is drawn.
    Loop::Add(Phase::AfterLate, BeforeRenderingHook, [](float) { OnBeforeRendering.Raise(); }, LastInPhase);
    DisposeSystem();
    Loop::OnQuit("details", &DisposeSystem);
}

void RenderingSystem::DisposeSystem() {
    OnBeforeUpdate.Clear();
    OnBeforeRendering.Clear();
}

void RenderingSystem::AddRenderer(const engine::Ref<DetailsInstancedRenderer>& renderer) {
    OnBeforeUpdate.Add(renderer.Get(), &DetailsInstancedRenderer::OnBeforeUpdate);
    OnBeforeRendering.Add(renderer.Get(), &DetailsInstancedRenderer::OnBeforeRendering);
}

void RenderingSystem::RemoveRenderer(const engine::Ref<DetailsInstancedRenderer>& renderer) {
    if (!renderer) return; // the events drop destroyed listeners by themselves
    OnBeforeUpdate.Remove(renderer.Get(), &DetailsInstancedRenderer::OnBeforeUpdate);
    OnBeforeRendering.Remove(renderer.Get(), &DetailsInstancedRenderer::OnBeforeRendering);
}

DetailsRenderingSupport Utility::CheckSupport() {
    using engine::Device, engine::TextureFormat;
    if (SupportOverride) return *SupportOverride;
    if (Device::Interface() == engine::GraphicsInterface::FullES3) return DetailsRenderingSupport::StructuredBuffers;
    engine::Log::Warning("System does not have vertex SSBO support: Falling back to instancing with textures");
    // Both formats are required: a device that stores only RGBA32F ends as Unsupported.
    if (Device::CanStore(TextureFormat::RGBA32F) && Device::CanStore(TextureFormat::RGBA32I))
        return DetailsRenderingSupport::Textures;
    engine::Log::Warning("System does not have ARGBFloat & ARGBInt RenderTexture support: Disabling Details");
    return DetailsRenderingSupport::Unsupported;
}

}
