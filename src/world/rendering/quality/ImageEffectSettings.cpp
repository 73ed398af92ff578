/*
 * Applies saved graphics options and fixed values to grading, bloom, lighting and shadows in
 * scenes and cut scenes. The two gameplay managers find their effects on initialisation and then
 * set them from the saves, the first again whenever the exposure option changes. OverrideLight
 * instead writes its lighting every late frame, and DisableShadowsOnAwake acts once on creation.
 */
#include "world/rendering/quality/ImageEffectSettings.h"
#include "engine/core/Describe.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/Shader.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "world/rendering/PostEffects.h"
#include "world/rendering/voxel/EnviromentSettings.h"

ENGINE_DESCRIBE(App::FixedSceneGradonSettings) {
    ENGINE_FIELD(exposure);
    ENGINE_FIELD(blend);
    ENGINE_FIELD(bloom);
    ENGINE_FIELD(fxaaOn);
    ENGINE_FIELD(forceShadow);
    ENGINE_FIELD(DeferredShading);
    ENGINE_FIELD(fxaa);
}
ENGINE_DESCRIBE(App::IntroCameraImageEffects) {
    type.Operation("EnableAll", &IntroCameraImageEffects::EnableAll);
    type.Operation("DisableAll", &IntroCameraImageEffects::DisableAll);
}
ENGINE_DESCRIBE(App::OverrideLight) {
    ENGINE_FIELD(settings);
    ENGINE_FIELD(disableShadows);
}
ENGINE_DESCRIBE(App::DisableShadowsOnAwake) {}

namespace App {

void FixedSceneGradonSettings::OnInitialize() {
    gradon = FindComponent<ColorGrading>();
    // A grading on the same object is preferred; the scene is searched only without one.
    if (!gradon) gradon = engine::Scenes::Find<ColorGrading>();
    mobilePostProcessing = FindComponent<MobilePostProcessing>();
    beautify = FindComponent<ScreenBeautifier>();
    RefreshGradonSettings();

    const SettingsSaveEntity& options = m_GameplayDirector->Saves()->settingsSave;
    // Grading is off only when the quality is Low and image effects are switched off.
    if (gradon) gradon->SetEnabled(options.graphicQuality > 0 || options.enableImageEffecs);
    if (beautify) beautify->SetEnabled(false);
    if (mobilePostProcessing) mobilePostProcessing->BloomAmount = bloom;
    if (forceShadow) {
        // Quality::Current() is shared state: HeightBasedQualityManager writes the same
        // detailBias.
        engine::Quality::Current().shadows = engine::Quality::Shadows::All;
        engine::Quality::Current().detailBias = 2;
    }
    ServiceLocator::SubscribeMessage(MessageID::GUI::ExposureChanged, this,
                                     &FixedSceneGradonSettings::OnExposureChanged);
}

void FixedSceneGradonSettings::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::ExposureChanged, this,
                                       &FixedSceneGradonSettings::OnExposureChanged);
}

void FixedSceneGradonSettings::RefreshGradonSettings() {
    if (!gradon) return;
    // Maps the saved 0 to 1 onto 0.75 to 1.25, so a saved 0.5 gives a neutral 1.
    gradon->ExposureMultiplier =
        0.75f + 0.5f * engine::Clamp01(m_GameplayDirector->Saves()->settingsSave.exposureMultiplier);
    gradon->Exposure = exposure;
    gradon->BlendAmount = blend;
}

void IntroCameraImageEffects::OnInitialize() {
    gradon = FindComponent<ColorGrading>();
    mobilePostProcessing = FindComponent<MobilePostProcessing>();
    RefreshState();
}

void IntroCameraImageEffects::RefreshState() {
    const auto saves = m_GameplayDirector->Saves();
    if (!saves) return; // the effects stay as authored
    if (saves->settingsSave.enableImageEffecs)
        EnableAll();
    else
        DisableAll();
}

bool IntroCameraImageEffects::IsAboveLow() const {
    return m_GameplayDirector->Saves()->settingsSave.graphicQuality > 0;
}

void IntroCameraImageEffects::EnableAll() {
    if (gradon) gradon->SetEnabled(true);
    // At Low this leaves the mobile post-processing as it was instead of switching it off.
    if (mobilePostProcessing && IsAboveLow()) mobilePostProcessing->SetEnabled(true);
}

void IntroCameraImageEffects::DisableAll() {
    // Above Low the grading stays on even with image effects off, matching
    // FixedSceneGradonSettings.
    if (gradon) gradon->SetEnabled(IsAboveLow());
    if (mobilePostProcessing) mobilePostProcessing->SetEnabled(false);
}

void OverrideLight::OnLateFrame(float) {
    if (!settings) return;
    settings->SetLighting(-Sceneling()->Forward());
    // The keyword is global to shaders; clearing it every late frame undoes what was set since the
    // last one.
    if (disableShadows) engine::Shader::SetGlobalKeyword("SHADOWS_SCREEN", false);
}

void OverrideLight::OnObjectDisabled() { EnviromentSettings::PopLighting(); }

void DisableShadowsOnAwake::OnObjectCreated() {
    // Only a MeshRenderer found by this lookup is changed; an object without one is left alone.
    if (const auto renderer = FindComponent<engine::MeshRenderer>()) renderer->SetCastsShadows(false);
}

}
