/*
 * Drives the map renderers through three loop hooks, which are set up during static
 * initialisation. A queued renderer first has its schedule step run and later, after skinning, its
 * render step, with maps before minimaps in both. The end of the frame empties both queues, so a
 * renderer that wants to be drawn again has to queue itself again. Only then does the icon
 * registry apply its pending changes.
 */
#include "world/map/MapRenderingSystem.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Profiled.h"
#include "foundation/app/startup/AppInitMethod.h"
#include "world/map/MapRendererBase.h"

namespace Zt::Map {
namespace {

using RendererQueue = engine::List<engine::Ref<MapRendererCore>>;
RendererQueue m_maps, m_minimaps;

/// An error skips the rest of this queue only.
void RunQueue(const char* section, const RendererQueue& queue, void (MapRendererCore::*step)()) {
    engine::Profiled(nullptr, section, [&] {
        // A queued reference can be empty by the time its step runs, so it is tested in each pass.
        for (const auto& renderer : queue)
            if (renderer) (renderer.Get()->*step)();
    });
}

}

// Initialising this constant is what registers the hooks; no other call is needed.
const bool MapRenderingSystem::s_IsRegistered = RegisterSystem();

bool MapRenderingSystem::RegisterSystem() {
    using engine::Loop, engine::Phase;
    App::AppInitMethod::RegisterInit(MapUtility::Init, 60);
    Loop::Add(Phase::AfterLate, "schedule maps", [](float) { ScheduleSystem(); });
    Loop::Add(Phase::AfterSkin, "render maps", [](float) { UpdateSystem(); });
    Loop::Add(Phase::EndOfFrame, "Update Icons", [](float) { EndFrame(); });
    Loop::OnQuit("maps", DisposeSystem);
    return true;
}

void MapRenderingSystem::ScheduleMap(const engine::Ref<MapRendererCore>& map) { m_maps.AddUnique(map); }
void MapRenderingSystem::ScheduleMinimap(const engine::Ref<MapRendererCore>& minimap) { m_minimaps.AddUnique(minimap); }

void MapRenderingSystem::ScheduleSystem() {
    RunQueue("Schedule Maps", m_maps, &MapRendererCore::Schedule_internal);
    RunQueue("Schedule Minimaps", m_minimaps, &MapRendererCore::Schedule_internal);
}

void MapRenderingSystem::UpdateSystem() {
    RunQueue("Render Maps", m_maps, &MapRendererCore::Render_internal);
    RunQueue("Render Minimaps", m_minimaps, &MapRendererCore::Render_internal);
}

void MapRenderingSystem::EndFrame() {
    m_maps.Clear();
    m_minimaps.Clear();
    MapUtility::Update_internal();
}

void MapRenderingSystem::DisposeSystem() {
    m_maps.Clear();
    m_minimaps.Clear();
    MapUtility::Dispose();
}

}
