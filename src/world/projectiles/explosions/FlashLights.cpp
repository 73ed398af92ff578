/*
 * Plays a light's strength and colour once along their curves after TriggerFlash, then leaves it
 * dark until the next trigger.
 */
#include "world/projectiles/explosions/FlashLights.h"
#include "engine/core/Describe.h"
#include "world/rendering/voxel/VoxelLight.h"

ENGINE_DESCRIBE(App::ExcavationFlashLight) {
    ENGINE_FIELD(strengthOverTime);
    ENGINE_FIELD(colorOverTime);
    ENGINE_FIELD(duration);
    ENGINE_FIELD(voxelLight);
}

ENGINE_DESCRIBE(App::ExplosionFlashLight) {}

namespace App {

void ExcavationFlashLight::OnObjectCreated() {
    if (!voxelLight) voxelLight = FindComponent<VoxelLight>();
}

void ExcavationFlashLight::TriggerFlash() {
    timer = 0;
    isActive = true;
}

void ExcavationFlashLight::OnFrame(float deltaTime) {
    if (!isActive) return;
    timer += deltaTime;
    // A duration of 0 counts as finished at once; at 0.5 s, a timer of 0.1 gives 0.2.
    const float progress = duration > 0 ? timer / duration : 1;
    isActive = progress < 1;
    // The last step writes 0, so no glow remains.
    voxelLight->m_strenght = isActive ? strengthOverTime.At(progress) : 0;
    voxelLight->m_color = colorOverTime.At(progress);
    voxelLight->UpdateData();
}

}
