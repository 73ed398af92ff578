#include "rendering/voxel/VoxelLight.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/render/Light.h"

ENGINE_DESCRIBE(App::VoxelLight) { ENGINE_FIELD(m_strenght); }

namespace App {

void VoxelLight::UpdateData() {
    // Until the light volumes exist, an ordinary lamp beside it gives the light.
    const auto lamp = FindComponent<engine::Light>();
    if (!lamp) return void(engine::NotBuiltYet());
    lamp->SetIntensity(m_strenght);
    lamp->SetColor(m_color);
    lamp->SetEnabled(m_strenght > 0);
}

}
