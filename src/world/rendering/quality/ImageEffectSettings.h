#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class ColorGrading;
class EnviromentSettings;
class MobilePostProcessing;
class ScreenBeautifier;

/// The image effects of a scene in which the time of day stands still.
class FixedSceneGradonSettings final : public GameplayManager {
    ENGINE_TYPE(FixedSceneGradonSettings)
public:
    void RefreshGradonSettings();

protected:
    void OnInitialize() override;
    void OnDeinitialize() override;

private:
    void OnExposureChanged(const engine::Payload&, const engine::Payload&) { RefreshGradonSettings(); }

    float exposure = 0.8f, blend = 0, bloom = 0.2f;
    bool fxaaOn = false, DeferredShading = false; ///< nobody asks for them
    bool forceShadow = false;                     ///< shadows and fine detail whatever the player chose
    engine::Ref<ColorGrading> gradon;
    engine::Ref<engine::Component> fxaa;
    engine::Ref<MobilePostProcessing> mobilePostProcessing;
    engine::Ref<ScreenBeautifier> beautify;
};

/// The image effects of a cut scene's camera, as the player wants them.
class IntroCameraImageEffects final : public GameplayManager {
    ENGINE_TYPE(IntroCameraImageEffects)
public:
    void RefreshState();
    void EnableAll();
    /// The colour grading stays above the low quality.
    void DisableAll();

protected:
    void OnInitialize() override;

private:
    bool IsAboveLow() const;

    engine::Ref<ColorGrading> gradon;
    engine::Ref<MobilePostProcessing> mobilePostProcessing;
};

/// Lights its scene with settings of its own, as if the sun shone against the object's forward direction.
class OverrideLight final : public engine::Component {
    ENGINE_TYPE(OverrideLight)
private:
    void OnLateFrame(float) override;
    void OnObjectDisabled() override;

    engine::Held<EnviromentSettings> settings;
    bool disableShadows = false;
};

class DisableShadowsOnAwake final : public engine::Component {
    ENGINE_TYPE(DisableShadowsOnAwake)
private:
    void OnObjectCreated() override;
};

}
