/*
 * Passes the settings of several components to the image effects of the camera at or above them.
 * Each late frame they write their values again, and when disabled most of them put back a resting
 * value. The colours are shared, so any component that affects them has ComposeColors work out the
 * whole result. Bloom, blur, vignette and the underwater weight are written directly, while the
 * lens effect is a draw of its own after the other effects.
 */
#include "world/rendering/PostEffects.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/TargetPool.h"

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
ENGINE_DESCRIBE(App::MobilePostProcessing) {
    ENGINE_FIELD(BloomAmount);
    ENGINE_FIELD(BlurAmount);
    ENGINE_FIELD(ChromaticAberration);
    ENGINE_FIELD(ChromaticOffset);
    ENGINE_FIELD(Distortion);
    ENGINE_FIELD(LensDistortion);
    ENGINE_FIELD(ImageFiltering);
    ENGINE_FIELD(RestingBloom);
}
ENGINE_DESCRIBE(App::DesaturateEffect) { ENGINE_FIELD(Amount); }
ENGINE_DESCRIBE(App::UnderwaterVolume) {}
ENGINE_DESCRIBE(App::ScreenBeautifier) { ENGINE_FIELD(Vignette); }

namespace App {
namespace {

// The exposure that leaves the picture as it is: a grading with 0.8 and a multiplier of 1 gives a
// factor of 1.
constexpr float PlainExposure = 0.8f;

/// Each effect writes only its own values.
template <class F>
void Write(const engine::Component& component, F write) {
    if (const auto camera = component.FindInParents<engine::Camera>(true)) write(camera->Effects());
}

// Multiplies onto what is there, so several filters add up and settings of zero change nothing. An
// exposure and a brightness of 6 each, with no gamma, give a factor of 1.5.
void Filter(engine::ImageEffects& effects, const MobilePostProcessing& filter) {
    // The camera has one factor for brightness; the three settings that lift the picture share it.
    effects.exposure *= 1 + (filter.Exposure + filter.Brightness + filter.Gamma) / 24;
    effects.contrast *= 1 + filter.Contrast / 2;
    effects.saturation *= 1 + filter.Saturation / 2;
    effects.tint = effects.tint * filter.Color;
}

/// Several effects change the colours: they are worked out anew from all that are on.
void ComposeColors(const engine::Component& component) {
    const auto camera = component.FindInParents<engine::Camera>(true);
    if (!camera) return;
    engine::ImageEffects& effects = camera->Effects();
    const auto grading = camera->FindComponent<ColorGrading>();
    const bool isGraded = grading && grading->IsActiveAndEnabled();
    const GradingLook look = isGraded ? grading->Look() : GradingLook();
    // From here to the tint, values are assigned and not multiplied. This clears the last result,
    // so that several calls in one frame do not pile up; the filters and the grey must come after
    // it.
    effects.exposure = isGraded ? grading->Exposure * grading->ExposureMultiplier / PlainExposure : 1;
    effects.saturation = look.saturation;
    effects.contrast = look.contrast;
    effects.tint = look.tint;

    static engine::List<engine::Ref<MobilePostProcessing>> filters;
    filters.Clear();
    camera->Sceneling()->FindAllInChildren(filters);
    for (const auto& filter : filters)
        if (filter->IsEnabled() && filter->ImageFiltering) Filter(effects, *filter.Get());
    // Scales what grading and filters have left: a saturation of 1.2 with an amount of 0.25
    // becomes 0.9, and an amount of 1 takes all colour away.
    if (const auto grey = camera->FindComponent<DesaturateEffect>(); grey && grey->IsActiveAndEnabled())
        effects.saturation *= 1 - grey->Amount;
}

}

// A blend of 0 gives the first look and 1 the second; saturations of 1 and 0.6 at 0.25 give 0.9.
GradingLook ColorGrading::Look() const {
    return {engine::Lerp(m_First.saturation, m_Second.saturation, BlendAmount),
            engine::Lerp(m_First.contrast, m_Second.contrast, BlendAmount),
            engine::Lerp(m_First.tint, m_Second.tint, BlendAmount)};
}
void ColorGrading::OnLateFrame(float) { ComposeColors(*this); }
// Composes once more, or the camera would keep this grading if no other colour effect is on.
void ColorGrading::OnObjectDisabled() { ComposeColors(*this); }

/// The first dive must not wait for the file.
static const engine::AtStartUp s_ReadLens("lens shader", 0, [] { engine::Shader::Find("Lens"); });

// `m_LensCommands` also tells whether the lens is on, so repeated calls with the same wish do
// nothing. Hiding it empties the field while handing the old commands over for removal.
void MobilePostProcessing::ShowLens(bool isShown) {
    const auto camera = FindInParents<engine::Camera>(true);
    if (!camera || isShown == bool(m_LensCommands)) return;
    if (!isShown) return camera->RemoveCommands(engine::CameraStage::AfterEffects, std::exchange(m_LensCommands, {}));
    m_LensMaterial = engine::NewAsset<engine::Material>("Lens", engine::Shader::Find("Lens"));
    m_LensCommands = engine::NewAsset<engine::CommandBuffer>("Lens");
    // The commands hold the material itself and not the component. The picture is copied first,
    // because the shader cannot read the target while drawing into it.
    m_LensCommands->Add([material = m_LensMaterial] {
        const engine::DrawTarget target = engine::Drawing::CameraTarget();
        const engine::Rect area = target.area.value();
        const auto copy = engine::TargetPool::Take({.width = int(area.width), .height = int(area.height)});
        engine::Device::Copy(target, area, {.color = copy.Get()}, {0, 0, area.width, area.height});
        engine::Drawing::Blit(copy, target, material.Get());
    });
    camera->AddCommands(engine::CameraStage::AfterEffects, m_LensCommands);
}

void MobilePostProcessing::OnLateFrame(float) {
    // Comes first, as it creates the material that the next lines fill. One of the two effects is
    // enough to show the lens, and the other then gets a zero.
    ShowLens(ChromaticAberration || Distortion);
    if (m_LensCommands)
        m_LensMaterial->Values().SetVector(
            "_Lens", {ChromaticAberration ? ChromaticOffset : 0, Distortion ? LensDistortion : 0, 0, 0});
    ComposeColors(*this);
    Write(*this, [&](engine::ImageEffects& effects) {
        effects.bloom = Bloom ? BloomAmount : 0;
        effects.blur = Blur ? BlurAmount : 0;
    });
}
void MobilePostProcessing::OnObjectDisabled() {
    ShowLens(false);
    ComposeColors(*this);
    Write(*this, [&](engine::ImageEffects& effects) {
        // Bloom goes back to its resting strength and not to zero, unlike the blur.
        effects.bloom = RestingBloom;
        effects.blur = 0;
    });
}

void DesaturateEffect::OnLateFrame(float) { ComposeColors(*this); }
void DesaturateEffect::OnObjectDisabled() { ComposeColors(*this); }

// Writes at once and not in each frame, so the camera keeps this weight until the next call.
void UnderwaterVolume::SetWeight(float weight) {
    m_Weight = weight;
    Write(*this, [&](engine::ImageEffects& effects) { effects.underwater = weight; });
}

void ScreenBeautifier::OnLateFrame(float) {
    Write(*this, [&](engine::ImageEffects& effects) { effects.vignette = Vignette; });
}
// Without this the camera would keep the last vignette.
void ScreenBeautifier::OnObjectDisabled() {
    Write(*this, [](engine::ImageEffects& effects) { effects.vignette = 0; });
}

}
