#include "rendering/voxel/VoxelLight.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::VoxelLight) { type.Field("m_strenght", &VoxelLight::m_strenght); }

namespace App {

void VoxelLight::UpdateData() { engine::NotBuiltYet(); }

}
