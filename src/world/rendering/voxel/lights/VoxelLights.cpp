/*
 * Keeps a baked record for each enabled light, for the renderer to cull and upload. A light waits
 * in the queue until the registry exists; then the update handler drains the queue, bakes the
 * record, marks the light as registered and applies the queued changes. UpdateLightsJob finds
 * moves by comparing positions, while other changes come in through UpdateLight. Dispose hands the
 * lights back to the queue for the next Init.
 */
#include "world/rendering/voxel/lights/VoxelLights.h"
#include "world/rendering/voxel/VoxelRenderingSystem.h"
#include "world/rendering/voxel/support/ComponentQueue.h"
#include "world/rendering/voxel/support/PrimitivePersistentData.h"

namespace Zt::VoxelRendering {

using App::VoxelLight, engine::Bounds, engine::Vector3;

namespace {

struct LightRegistry {
    ComponentQueue<VoxelLight> queue;
    PrimitivePersistentData<LightBakedDataKiln> lights{VoxelLights::PrimitivesCapacity, false, "Undefined"};
};

LightRegistry& Registry() {
    // Never destroyed, so a light that unregisters while the program shuts down still finds it.
    static LightRegistry& registry = *new LightRegistry;
    return registry;
}

/// The box around a disc.
Bounds CircleBBox(Vector3 center, Vector3 normal, float radius) {
    // A disc reaches radius * sqrt(1 - n * n) along an axis: normal (0, 0, 1) and radius 3 give a
    // box of 6 by 6 by 0. The max keeps a normal slightly longer than one from giving NaN.
    const auto sine = [](float cosine) { return std::sqrt(std::max(0.0f, 1 - cosine * cosine)); };
    return Bounds::Around(center, Vector3{sine(normal.x), sine(normal.y), sine(normal.z)} * (2 * radius));
}

uint8_t ToByte(float channel) { return uint8_t(engine::RoundToInt(engine::Clamp01(channel) * 255)); }

}

LightBakedDataKiln::LightBakedDataKiln(const VoxelLight& light)
    : enabled(light.IsActiveAndEnabled()),
      hasBulb(light.m_HasBulb),
      bulbsApart(light.m_BulbsApart),
      color{ToByte(light.m_color.r), ToByte(light.m_color.g), ToByte(light.m_color.b), ToByte(light.m_color.a)},
      strenght(light.m_strenght),
      range(light.m_range),
      range2(range + range),
      oneDivRange(1 / range),
      angle(light.m_angle),
      oneMinAngle(1 - angle),
      dotPower(1 / angle),
      rendering(uint8_t(light.m_rendering)),
      type(uint8_t(light.m_type)) {
    // Comes last, because it reads the type, range and angle set above.
    Place(*light.Sceneling());
}

void LightBakedDataKiln::Place(const engine::Sceneling& object) {
    wPos = object.Position();
    forward = object.Forward();
    if (type == uint8_t(App::lightType::Point)) {
        bb = {wPos, Vector3::One * range};
        return;
    }
    Bounds lit;
    // `angle` acts as the squared sine of the half angle and has to stay within 0..1. Range 10 and
    // angle 0.36 put the rim disc 8 ahead with radius 6. The disc for half the value follows the
    // rounded cap, as both rims lie at the full range from the light.
    for (const float width : {angle, angle * 0.5f})
        lit.Add(CircleBBox(wPos + forward * (range * std::sqrt(1 - width)), forward, range * std::sqrt(width)));
    lit.Add(wPos);
    lit.Add(wPos + forward * range);
    bb = {lit.Center(), lit.Extents()};
}

bool VoxelLights::IsCreated() { return Registry().lights.IsCreated(); }

void VoxelLights::Init() {
    Dispose();
    Registry().lights.Initialize();
    VoxelRenderingSystem::OnAfterUpdateEvent().Add(&UpdateEventHandler);
}

void VoxelLights::Dispose() {
    if (!IsCreated()) return;
    Registry().lights.Dispose();
    // With the flag cleared, a later Unregister does not ask for the removal of a record that is
    // gone.
    Registry().queue.Requeue([](VoxelLight& light) {
        light.Registered = false;
        return true;
    });
    VoxelRenderingSystem::OnAfterUpdateEvent().Remove(&UpdateEventHandler);
}

bool VoxelLights::CheckOrCreate() {
    if (!IsCreated()) Init();
    return true;
}

void VoxelLights::Register(VoxelLight& light) { Registry().queue.Add(light); }

void VoxelLights::Unregister(VoxelLight& light) {
    // A light that still waits has no record, so taking it out of the queue is enough.
    if (!Registry().queue.Remove(light) && light.Registered)
        Registry().lights.UnregisterToQueue(light.Sceneling()->Id());
}

void VoxelLights::UpdateLight(const VoxelLight& light) {
    // Before Init nothing is lost by returning: the record is baked from the light's state when
    // the queue drains.
    if (IsCreated()) Registry().lights.UpdateData(light.Sceneling()->Id(), LightBakedDataKiln(light));
}

void VoxelLights::UpdateEventHandler() {
    ProcessQueue();
    Registry().lights.UpdateQueued();
}

void VoxelLights::ProcessQueue() {
    Registry().queue.Drain([](VoxelLight& light) {
        Registry().lights.RegisterToQueue(light.Sceneling(), LightBakedDataKiln(light));
        light.Registered = true;
    });
}

void VoxelLights::UpdateLightsJob() {
    const std::span<LightBakedDataKiln> records = Registry().lights.Primitives();
    const auto objects = Registry().lights.RefArray();
    for (size_t i = 0; i < records.size(); ++i) {
        if (!objects[i])
            records[i].enabled = false; // its removal is still queued
        else if (objects[i]->Position() != records[i].wPos)
            records[i].Place(*objects[i]);
    }
}

void VoxelLights::ForEachEnabled(const std::function<void(const VoxelLight&)>& call) {
    Registry().queue.ForEachEnabled(std::cref(call));
}

std::span<const LightBakedDataKiln> VoxelLights::Lights() { return Registry().lights.Primitives(); }
int VoxelLights::LightsCount() { return Registry().lights.PrimitivesCount(); }
int VoxelLights::LightsCache() { return Registry().lights.PrimitivesCache(); }

}
