/*
 * Three components write picture effects into the camera on their own object in each late frame,
 * and write neutral values when they are disabled. All of them go through Write, and each sets
 * different fields, so they can sit side by side on one camera without disturbing each other.
 * Changed public values show from the next late frame.
 */
#include "rendering/PostEffects.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"

ENGINE_DESCRIBE(App::GradingLook) {
    ENGINE_FIELD(saturation);
    ENGINE_FIELD(contrast);
    ENGINE_FIELD(tint);
}
ENGINE_DESCRIBE(App::ColorGrading) {
    ENGINE_FIELD(BlendAmount);
    ENGINE_FIELD(Exposure);
    ENGINE_FIELD(ExposureMultiplier);
    ENGINE_FIELD(m_First);
    ENGINE_FIELD(m_Second);
}
ENGINE_DESCRIBE(App::MobilePostProcessing) { ENGINE_FIELD(BloomAmount); }
ENGINE_DESCRIBE(App::ScreenBeautifier) { ENGINE_FIELD(Vignette); }

namespace App {
namespace {

// Exposure is divided by this, so the default 0.8 with multiplier 1 comes out as 1, the same value
// that is written on disabling.
constexpr float PlainExposure = 0.8f;

/// Each effect writes only its own values.
template <class F>
void Write(const engine::Component& component, F write) {
    // Without a camera on the object nothing is written.
    if (const auto camera = component.FindComponent<engine::Camera>()) write(camera->Effects());
}

void Grade(engine::ImageEffects& effects, const GradingLook& look, float exposure) {
    effects.exposure = exposure;
    effects.saturation = look.saturation;
    effects.contrast = look.contrast;
    effects.tint = look.tint;
}

}

void ColorGrading::OnLateFrame(float) {
    // A BlendAmount of 0.5 between the default looks gives saturation 0.925 and contrast 1.025.
    const GradingLook look{engine::Lerp(m_First.saturation, m_Second.saturation, BlendAmount),
                           engine::Lerp(m_First.contrast, m_Second.contrast, BlendAmount),
                           engine::Lerp(m_First.tint, m_Second.tint, BlendAmount)};
    // An Exposure of 1.2 with multiplier 1 is written as 1.2 / 0.8 = 1.5.
    Write(*this,
          [&](engine::ImageEffects& effects) { Grade(effects, look, Exposure * ExposureMultiplier / PlainExposure); });
}
void ColorGrading::OnObjectDisabled() {
    // The empty braces make a default look: saturation and contrast 1, white tint.
    Write(*this, [](engine::ImageEffects& effects) { Grade(effects, {}, 1); });
}

void MobilePostProcessing::OnLateFrame(float) {
    Write(*this, [&](engine::ImageEffects& effects) { effects.bloom = BloomAmount; });
}
void MobilePostProcessing::OnObjectDisabled() {
    Write(*this, [](engine::ImageEffects& effects) { effects.bloom = 0; });
}

void ScreenBeautifier::OnLateFrame(float) {
    Write(*this, [&](engine::ImageEffects& effects) { effects.vignette = Vignette; });
}
void ScreenBeautifier::OnObjectDisabled() {
    Write(*this, [](engine::ImageEffects& effects) { effects.vignette = 0; });
}

}
