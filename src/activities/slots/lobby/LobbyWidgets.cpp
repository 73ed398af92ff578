/*
 * Small lobby components that mostly work alone, each on its own object. The adverts are the
 * exception: the banner and lobby components reach the advert hook through its per-scene instance,
 * and do nothing where a scene has none. The hook claims that instance at creation, and the other
 * two look for it in their first frame. The descriptions at the end give the fields and click
 * operations their names.
 */
#include "activities/slots/SoundMaster.h"
#include "activities/slots/lobby/SceneLoader.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/scene/Scene.h"

namespace App::Slots {

/// The lobby's hook for adverts. No service is connected to it.
class AdsControl final : public engine::Component, public OnePerScene<AdsControl> {
    ENGINE_TYPE(AdsControl)
public:
    // Neither callback is called, so a caller must not wait for them.
    void ShowInterstitial(const Callback& /*opened*/, const Callback& /*closed*/) const { Report(); }
    void ShowRewardedAd() const { Report(); }
    void ShowBanner() const { Report(); }
    void HideBanner() const { Report(); }

private:
    // Claimed at creation because the users of the hook read the instance in their first frame.
    void OnObjectCreated() override { Claim(this); }
    static void Report() { engine::Log::Info("ADD ADDGADS sripting symbol in project settings"); }
};

enum class BannerState { Show, Hide };

/// Tells the advert hook whether its scene shows a banner.
class BannerControl final : public engine::Component {
    ENGINE_TYPE(BannerControl)
    void OnFirstFrame() override {
        const auto ads = AdsControl::Instance;
        if (ads) banner == BannerState::Show ? ads->ShowBanner() : ads->HideBanner();
    }

    BannerState banner = BannerState::Show;
};

/// Asks for an interstitial at every third start of the lobby.
class LobbyController final : public engine::Component {
    ENGINE_TYPE(LobbyController)
public:
    // The number is an index into the list of scenes. The call needs a SceneLoader in the scene.
    void SceneLoad(int scene) { SceneLoader::Instance->LoadScene(scene); }
    void SetControlActivity(bool isActive) { SetWidgetsInteractable(Sceneling(), isActive); }

private:
    void OnFirstFrame() override {
        // The count goes up before the other tests, so starts with interstitials switched off
        // count too. Starts 1 and 2 stop here, and start 3 goes on.
        if (++loadsCounter % 3 != 0 || !showInterstitial || !AdsControl::Instance) return;
        const auto sound = SlotSoundController::Instance;
        // The volume is read while the callbacks are built, before the first of them can set it to
        // 0, so the second puts back the level that was in force.
        AdsControl::Instance->ShowInterstitial([sound] { sound->SetVolume(0); },
                                               [sound, volume = sound->Volume()] { sound->SetVolume(volume); });
    }

    // Static, so that it outlives the component, which is made anew with each load of the lobby.
    static inline int loadsCounter = 0;
    bool showInterstitial = false;
};

/// Changes its button's font while it is pressed.
class MenuButtonTransition final : public engine::Component, public engine::IPointerDown, public engine::IPointerUp {
    ENGINE_TYPE(MenuButtonTransition)
    void OnPointerDown(const engine::PointerEvent&) override {
        if (buttonText && FindComponent<engine::Button>()->IsInteractable()) Show(pressedFont, pressedFontMat);
    }
    // Unlike the press, this does not ask whether the button is interactable: one that is disabled
    // while held down still gets its normal look back.
    void OnPointerUp(const engine::PointerEvent&) override {
        if (buttonText) Show(normalFont, normalFontMat);
    }
    void Show(const Held<engine::Font>& font, const Held<engine::Material>& material) {
        buttonText->SetFont(font);
        buttonText->SetMaterial(material);
    }

    Held<engine::Font> normalFont, pressedFont;           ///< missing: the default
    Held<engine::Material> normalFontMat, pressedFontMat; ///< missing: the canvas's
    Label buttonText;
};

/// Gives its canvas the main camera, which the scene makes only as it starts.
class CanvasSetCam final : public engine::Component {
    ENGINE_TYPE(CanvasSetCam)
    void OnFrame(float) override {
        // Tried again in each frame until the canvas has a camera. From then on the return below
        // ends every call early, so a camera set by someone else is left alone.
        const auto canvas = FindComponent<engine::Canvas>();
        if (canvas && canvas->GetCamera()) return;
        if (const auto camera = engine::Camera::Main(); camera && canvas) {
            canvas->SetCamera(camera);
            // Either a missing camera or a missing canvas leads to the branch below. The exchange
            // returns the old flag and sets it, so the message appears in the first such frame and
            // not in each one.
            engine::Log::Info("Camera set complete");
        } else if (!std::exchange(m_HasComplained, true)) {
            engine::Log::Info("Camera not set to canvas, canvas component not found");
        }
    }

    bool m_HasComplained = false;
};

// Hands its object to the scene system to be kept as soon as it is created, so that nothing else
// has to do it before a scene change.
class DontDestroyObj final : public engine::Component {
    ENGINE_TYPE(DontDestroyObj)
    void OnObjectCreated() override { engine::Scenes::Keep(Sceneling()); }
};

// Opens the configured address at a click. With an empty address the click does nothing.
class RateUsButton final : public engine::Component {
    ENGINE_TYPE(RateUsButton)
    void Click() {
        if (!ANDROID_RATE_URL.empty()) engine::Platform::OpenLink(ANDROID_RATE_URL);
    }

    std::string ANDROID_RATE_URL;
};

// Works as the rating button does, with an address of its own.
class SupportButton final : public engine::Component {
    ENGINE_TYPE(SupportButton)
    void Click() {
        if (!SUPPORT_URL.empty()) engine::Platform::OpenLink(SUPPORT_URL);
    }

    std::string SUPPORT_URL;
};

}

ENGINE_DESCRIBE(App::Slots::AdsControl) {}
// The numbers must match the order of the enumerators: Show is 0 and Hide is 1.
ENGINE_DESCRIBE_ENUM(App::Slots::BannerState) { type.values = {{"Show", 0}, {"Hide", 1}}; }
ENGINE_DESCRIBE(App::Slots::BannerControl) { ENGINE_FIELD(banner); }
ENGINE_DESCRIBE(App::Slots::LobbyController) {
    ENGINE_FIELD(showInterstitial);
    type.Operation("SceneLoad", &App::Slots::LobbyController::SceneLoad);
}
ENGINE_DESCRIBE(App::Slots::MenuButtonTransition) {
    ENGINE_FIELD(normalFont);
    ENGINE_FIELD(pressedFont);
    ENGINE_FIELD(normalFontMat);
    ENGINE_FIELD(pressedFontMat);
    ENGINE_FIELD(buttonText);
}
ENGINE_DESCRIBE(App::Slots::CanvasSetCam) {}
ENGINE_DESCRIBE(App::Slots::DontDestroyObj) {}
ENGINE_DESCRIBE(App::Slots::RateUsButton) {
    ENGINE_FIELD(ANDROID_RATE_URL);
    type.Operation("Click", &App::Slots::RateUsButton::Click);
}
ENGINE_DESCRIBE(App::Slots::SupportButton) {
    ENGINE_FIELD(SUPPORT_URL);
    type.Operation("Click", &App::Slots::SupportButton::Click);
}
