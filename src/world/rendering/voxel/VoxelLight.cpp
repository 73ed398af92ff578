/*
 * Enters a light into the voxel light registry while it is enabled and passes field changes on to
 * it, directly or through the `SetStrenght` operation.
 */
#include "world/rendering/voxel/VoxelLight.h"
#include "engine/core/Describe.h"
#include "world/rendering/voxel/lights/VoxelLights.h"

ENGINE_DESCRIBE_ENUM(App::lightType) { type.values = {{"Point", 0}, {"Spot", 1}}; }
ENGINE_DESCRIBE_ENUM(App::lightRendering) { type.values = {{"Always", 0}, {"DayNight", 1}}; }
ENGINE_DESCRIBE(App::VoxelLight) {
    ENGINE_FIELD(m_index);
    ENGINE_FIELD(m_color);
    ENGINE_FIELD(m_rendering);
    ENGINE_FIELD(m_type);
    ENGINE_FIELD(m_range);
    ENGINE_FIELD(m_angle);
    ENGINE_FIELD(m_strenght);
    ENGINE_FIELD(m_HasBulb);
    ENGINE_FIELD(m_BulbsApart);
    type.Operation("SetStrenght", &VoxelLight::SetStrenght);
}

namespace App {

using Zt::VoxelRendering::VoxelLights;

void VoxelLight::OnObjectEnabled() { VoxelLights::Register(*this); }

void VoxelLight::OnObjectDisabled() {
    VoxelLights::Unregister(*this);
    Registered = false;
}

void VoxelLight::UpdateData() {
    // Before registration a change stays in the fields only, and nothing is sent to the registry.
    if (Registered) VoxelLights::UpdateLight(*this);
}

void VoxelLight::SetStrenght(float value) {
    m_strenght = value;
    UpdateData();
}

}
