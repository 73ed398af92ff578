/*
 * Adds scaled frame time to a running clock, wraps it into one cycle and samples the curves and
 * the gradient there; the lens and the light get the same colour, and either is skipped if
 * missing.
 */
#include "world/rendering/voxel/lights/AnimateVoxelLight.h"
#include "engine/render/MeshRenderer.h"

ENGINE_DESCRIBE(Zt::VoxelRendering::AnimateVoxelLight) {
    ENGINE_FIELD(strengthOverTime);
    ENGINE_FIELD(colorOverTime);
    ENGINE_FIELD(timeMultiplier);
    ENGINE_FIELD(timeOffset);
    ENGINE_FIELD(voxelLight);
    ENGINE_FIELD(lensRenderer);
    ENGINE_FIELD(lensSizeOverTime);
}

namespace Zt::VoxelRendering {

engine::Curve AnimateVoxelLight::Pulse() { return engine::Curve({{0, 0}, {0.2f, 0}, {0.5f, 1}, {0.8f, 0}, {1, 0}}); }

void AnimateVoxelLight::OnFrame(float deltaTime) {
    // Summing scaled steps lets the multiplier change without a jump in phase.
    m_currentTime += deltaTime * timeMultiplier;
    // The offset shifts the phase and leaves the clock alone: 2.3 cycles and an offset of 0.5
    // sample at 0.8.
    const float time = std::fmod(m_currentTime + timeOffset, 1.0f);
    const engine::Color color = colorOverTime.At(time);
    UpdateLens(time, color);
    UpdateVoxelLight(time, color);
}

void AnimateVoxelLight::UpdateLens(float time, engine::Color color) {
    if (!lensRenderer) return;
    static const engine::Name s_colorProperty = "_Color";
    Sceneling()->SetLocalScale(engine::Vector3::One * lensSizeOverTime.At(time));
    lensRenderer->Values().SetColor(s_colorProperty, color);
}

void AnimateVoxelLight::UpdateVoxelLight(float time, engine::Color color) {
    if (!voxelLight) return;
    voxelLight->m_color = color;
    voxelLight->SetStrenght(strengthOverTime.At(time));
}

}
