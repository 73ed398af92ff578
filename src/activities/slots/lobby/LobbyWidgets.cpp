#include "activities/slots/SoundMaster.h"
#include "activities/slots/lobby/SceneLoader.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"

namespace App::Slots {

/// The lobby's hook for adverts. No service is connected to it.
class AdsControl final : public engine::Component, public OnePerScene<AdsControl> {
    ENGINE_TYPE(AdsControl)
public:
    void ShowInterstitial(const Callback& /*opened*/, const Callback& /*closed*/) const { Report(); }
    void ShowRewardedAd() const { Report(); }
    void ShowBanner() const { Report(); }
    void HideBanner() const { Report(); }

private:
    void OnObjectCreated() override { Claim(this); }
    static void Report() { engine::Log::Info("ADD ADDGADS sripting symbol in project settings"); }
};

/// Asks for an interstitial at every third start of the lobby.
class LobbyController final : public engine::Component {
    ENGINE_TYPE(LobbyController)
public:
    void SceneLoad(int scene) { SceneLoader::Instance->LoadScene(std::to_string(scene)); }
    void SetControlActivity(bool isActive) { SetWidgetsInteractable(Sceneling(), isActive); }

private:
    void OnFirstFrame() override {
        if (++loadsCounter % 3 != 0 || !showInterstitial || !AdsControl::Instance) return;
        const auto sound = SlotSoundController::Instance;
        AdsControl::Instance->ShowInterstitial([sound] { sound->SetVolume(0); },
                                               [sound, volume = sound->Volume()] { sound->SetVolume(volume); });
    }

    static inline int loadsCounter = 0;
    bool showInterstitial = false;
};

/// Changes its button's font while it is pressed.
class MenuButtonTransition final : public engine::Component, public engine::IPointerDown, public engine::IPointerUp {
    ENGINE_TYPE(MenuButtonTransition)
    void OnPointerDown(const engine::PointerEvent&) override {
        if (buttonText && FindComponent<engine::Button>()->IsInteractable()) buttonText->SetFont(pressedFont);
    }
    void OnPointerUp(const engine::PointerEvent&) override {
        if (buttonText) buttonText->SetFont(normalFont);
    }

    Held<engine::Font> normalFont, pressedFont;
    Label buttonText;
};

class CanvasSetCam final : public engine::Component {
    ENGINE_TYPE(CanvasSetCam)
    void OnFrame(float) override {
        if (const auto canvas = FindComponent<engine::Canvas>(); canvas && !canvas->GetCamera())
            canvas->SetCamera(engine::Camera::Main());
    }
};

class DontDestroyObj final : public engine::Component {
    ENGINE_TYPE(DontDestroyObj)
    void OnObjectCreated() override { engine::Scenes::Keep(Sceneling()); }
};

/// Keeps its rectangle at the end of a bar's fill.
class ProgressSlider final : public engine::Component {
    ENGINE_TYPE(ProgressSlider)
public:
    void SetFillAmount(float fill) {
        if (progressImage) progressImage->SetFillAmount(fill);
    }

private:
    void OnFrame(float) override {
        const auto rect = FindComponent<engine::RectTransform>();
        if (!progressImage || !rect) return;
        const float fill = progressImage->FillAmount();
        rect->SetAnchoredPosition(
            {posX + (fill < 0.981f ? offset : 0) + (fill - 1) * rect->Width(), rect->AnchoredPosition().y});
        if (pointer) pointer->SetActive(fill > 0.05f);
    }

    float posX = 0, offset = 5; ///< canvas units
    Node pointer;
    Picture progressImage;
};

/// A bar of ten steps.
class ProgressBarSlider final : public engine::Component {
    ENGINE_TYPE(ProgressBarSlider)
public:
    void SetFillAmount(float fill) {
        for (int i = 0; i < full.Count(); ++i) full[size_t(i)]->SetEnabled(int(fill * 10) > i);
    }

private:
    List<Picture> full;
};

class VolumeController final : public engine::Component {
    ENGINE_TYPE(VolumeController)
    void OnFirstFrame() override {
        barSlider->SetFillAmount(SlotSoundController::Instance->Volume());
        SlotSoundController::Instance->ChangeVolumeEvent.Add(barSlider.Get(), &ProgressBarSlider::SetFillAmount);
    }
    void VolumePlusButton_Click() {
        SlotSoundController::Instance->SetVolume(SlotSoundController::Instance->Volume() + 0.1f);
    }
    void VolumeMinusButton_Click() {
        SlotSoundController::Instance->SetVolume(SlotSoundController::Instance->Volume() - 0.1f);
    }

    Ref<ProgressBarSlider> barSlider;
};

class RateUsButton final : public engine::Component {
    ENGINE_TYPE(RateUsButton)
    void Click() {
        if (!ANDROID_RATE_URL.empty()) engine::Platform::OpenLink(ANDROID_RATE_URL);
    }

    std::string ANDROID_RATE_URL;
};

class SupportButton final : public engine::Component {
    ENGINE_TYPE(SupportButton)
    void Click() {
        if (!SUPPORT_URL.empty()) engine::Platform::OpenLink(SUPPORT_URL);
    }

    std::string SUPPORT_URL;
};

}

ENGINE_DESCRIBE(App::Slots::AdsControl) {}
ENGINE_DESCRIBE(App::Slots::LobbyController) {
    ENGINE_FIELD(showInterstitial);
    type.Operation("SceneLoad", &App::Slots::LobbyController::SceneLoad);
}
ENGINE_DESCRIBE(App::Slots::MenuButtonTransition) {
    ENGINE_FIELD(normalFont);
    ENGINE_FIELD(pressedFont);
    ENGINE_FIELD(buttonText);
}
ENGINE_DESCRIBE(App::Slots::CanvasSetCam) {}
ENGINE_DESCRIBE(App::Slots::DontDestroyObj) {}
ENGINE_DESCRIBE(App::Slots::ProgressSlider) {
    ENGINE_FIELD(posX);
    ENGINE_FIELD(offset);
    ENGINE_FIELD(pointer);
    ENGINE_FIELD(progressImage);
}
ENGINE_DESCRIBE(App::Slots::ProgressBarSlider) { ENGINE_FIELD(full); }
ENGINE_DESCRIBE(App::Slots::VolumeController) {
    ENGINE_FIELD(barSlider);
    type.Operation("VolumePlusButton_Click", &App::Slots::VolumeController::VolumePlusButton_Click);
    type.Operation("VolumeMinusButton_Click", &App::Slots::VolumeController::VolumeMinusButton_Click);
}
ENGINE_DESCRIBE(App::Slots::RateUsButton) {
    ENGINE_FIELD(ANDROID_RATE_URL);
    type.Operation("Click", &App::Slots::RateUsButton::Click);
}
ENGINE_DESCRIBE(App::Slots::SupportButton) {
    ENGINE_FIELD(SUPPORT_URL);
    type.Operation("Click", &App::Slots::SupportButton::Click);
}
