#pragma once
#include "engine/core/Ref.h"

namespace Zt::Map {

class MapRendererCore;

/// The frame of all maps. Renderers only queue themselves; their icon jobs start after the late frame hooks, and they
/// are drawn after skinning, before the canvases that show them. A second request in one frame is ignored.
class MapRenderingSystem {
public:
    static void ScheduleMap(const engine::Ref<MapRendererCore>& map);
    static void ScheduleMinimap(const engine::Ref<MapRendererCore>& minimap);

private:
    static bool RegisterSystem();
    static void ScheduleSystem();
    static void UpdateSystem();
    /// Empties the queues and applies the icon requests; also runs in frames that draw nothing.
    static void EndFrame();
    static void DisposeSystem();

    static const bool s_IsRegistered;
};

}
