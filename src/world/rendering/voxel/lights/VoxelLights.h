#pragma once
#include "world/rendering/voxel/VoxelLight.h"
#include "world/rendering/voxel/support/SdfPrimitives.h"

namespace Zt::VoxelRendering {

struct byte4 {
    uint8_t r = 0, g = 0, b = 0, a = 0;
    explicit operator uint32_t() const { return r | g << 8 | b << 16 | uint32_t(a) << 24; }
};

/// The baked record of one light.
struct LightBakedDataKiln {
    static constexpr const char* TypeName = "LightBakedDataKiln";

    LightBakedDataKiln() = default;
    explicit LightBakedDataKiln(const App::VoxelLight& light);
    /// Takes the object's position and direction, and fits the box around the lit region.
    void Place(const engine::Sceneling& object);

    bool enabled = false, hasBulb = true;
    float bulbsApart = 0; ///< metres; 0 for a single one
    engine::Vector3 wPos, forward;
    byte4 color;
    float strenght = 0;
    float range = 0, range2 = 0, oneDivRange = 0; ///< range2 is twice the range
    float angle = 0, oneMinAngle = 0, dotPower = 0;
    box bb;
    uint8_t rendering = 0, type = 0;
};

/// One record for each enabled light. The lights feature creates and disposes it; while it does not exist, lights wait
/// in its queue.
class VoxelLights {
public:
    static constexpr int PrimitivesCapacity = 4096; ///< it grows beyond

    static bool IsCreated();
    static void Init();
    /// The enabled lights go back into the queue.
    static void Dispose();
    static bool CheckOrCreate();

    static void Register(App::VoxelLight& light);
    static void Unregister(App::VoxelLight& light);
    static void UpdateLight(const App::VoxelLight& light);
    /// Refreshes the records of lights that moved; one that only turned keeps its beam.
    static void UpdateLightsJob();

    /// Also while the registry does not exist.
    static void ForEachEnabled(const std::function<void(const App::VoxelLight&)>& call);
    static std::span<const LightBakedDataKiln> Lights();
    /// -1 while the registry does not exist.
    static int LightsCount();
    static int LightsCache();

private:
    static void UpdateEventHandler();
    static void ProcessQueue();
};

}
