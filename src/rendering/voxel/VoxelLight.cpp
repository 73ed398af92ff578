#include "rendering/voxel/VoxelLight.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::VoxelLight) { ENGINE_FIELD(m_strenght); }

namespace App {

void VoxelLight::UpdateData() { engine::NotBuiltYet(); }

}
