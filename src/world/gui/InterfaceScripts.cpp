#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "engine/render/Renderer.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/sound/CameraSounds.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

// What designers hang on buttons, texts and notes. Only content names these.

namespace App {

using engine::Ref;

/// The sound of the button beside it.
class AudioButton final : public engine::Component {
    ENGINE_TYPE(AudioButton)
private:
    void OnFirstFrame() override {
        Audio = FindComponent<engine::AudioSource>();
        if (!Audio) cameraSounds = ServiceLocator::Get<CameraSounds>(false);
        AddClickListener(FindComponent<engine::Button>(), this, &AudioButton::Play);
    }
    void Play() {
        if (Audio && Audio->IsActiveAndEnabled())
            Audio->Play();
        else if (clickSound && cameraSounds)
            cameraSounds->PlayOneShot(clickSound, 1);
    }
    engine::Held<engine::AudioClip> clickSound; ///< for buttons without a source of their own
    Ref<engine::AudioSource> Audio;
    Ref<CameraSounds> cameraSounds;
};

/// What no button sounds for: the focus goes on to another control, and a key opens or closes a menu.
class InterfaceSounds final : public GUIBehaviour {
    ENGINE_TYPE(InterfaceSounds)
private:
    void OnInitialize() override {
        ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanged, this, &InterfaceSounds::OnViewChanged);
    }
    void OnDeinitialize() override {
        ServiceLocator::UnsubscribeMessage(MessageID::GUI::ViewChanged, this, &InterfaceSounds::OnViewChanged);
    }
    void OnViewChanged(const engine::Payload&, const engine::Payload&) {
        const auto view = frontend->ViewsManager()->ActiveView();
        const bool isMenu = view && !view->IsGameplayView(), wasMenu = std::exchange(m_IsMenu, isMenu);
        m_Changed = engine::Time::UnscaledNow();
        if (isMenu || wasMenu) m_Next = isMenu ? m_Open : m_Close;
    }
    void OnUpdate(float) override {
        constexpr double Soon = 0.3; // seconds
        const double now = engine::Time::UnscaledNow();
        if (engine::Input::AnyWentDown()) m_Pressed = now;
        const auto next = std::exchange(m_Next, nullptr);
        if (now - m_Pressed < Soon) Play(next); // some screens come and go by themselves

        const Ref<engine::Sceneling> focus = engine::EventSystem::Selected(), last = std::exchange(m_Focus, focus);
        const bool isPointed = engine::Input::IsHeld(engine::KeyCode::MouseLeft) || !engine::Input::Touches().IsEmpty();
        const bool hasMoved = focus && last && focus != last && last->IsActive();
        if (hasMoved && !isPointed && now - m_Changed > Soon) Play(m_Step);
    }
    /// Not over the click of a button, or what the screen itself sounds like.
    void Play(const engine::Held<engine::AudioClip>& clip) const {
        const auto sounds = ServiceLocator::Get<CameraSounds>(false);
        if (sounds && sounds->AudioSource() && !sounds->AudioSource()->IsPlaying()) sounds->PlayOneShot(clip, 1);
    }

    engine::Held<engine::AudioClip> m_Step, m_Open, m_Close;
    engine::Held<engine::AudioClip> m_Next; ///< waits whether the screen has a sound of its own
    Ref<engine::Sceneling> m_Focus;
    bool m_IsMenu = false;
    double m_Pressed = -1, m_Changed = -1; ///< when a key went down, and when the screen was another one
};

/// The player's money on the text beside it.
class ShopMoneyText final : public GUIBehaviour {
    ENGINE_TYPE(ShopMoneyText)
private:
    void OnInitialize() override {
        moneyText = FindComponent<engine::Text>();
        saves = frontend->GameplayDirector()->Saves();
        if (IsActiveAndEnabled()) OnObjectEnabled();
    }
    void OnObjectEnabled() override {
        if (!saves) return;
        saves->playerSave.Score.PropertySavedEvent.AddUnique(this, &ShopMoneyText::Show);
        Show();
    }
    void OnObjectDisabled() override {
        if (saves) saves->playerSave.Score.PropertySavedEvent.Remove(this, &ShopMoneyText::Show);
    }
    void Show() { moneyText->SetText(engine::Format("{0:N0}", saves->playerSave.Score.Value())); }

    Ref<engine::Text> moneyText;
    Ref<SaveEntities> saves;
};

/// A note that hides itself, also on a screen that pauses the game after it has appeared.
class TimeHide final : public engine::Component {
    ENGINE_TYPE(TimeHide)
private:
    void OnObjectEnabled() override { StartRunlet(Hide()); }
    engine::Runlet Hide() {
        co_await engine::RealSeconds(Timed);
        Sceneling()->SetActive(false);
    }
    float Timed = 0; ///< seconds of real time
};

/// Makes its object smaller on screens of one shape. It looks each time the object appears: windows change theirs.
class AspectRatioScaler final : public engine::Component {
    ENGINE_TYPE(AspectRatioScaler)
private:
    void OnObjectCreated() override { originalScale = Sceneling()->LocalScale(); }
    void OnObjectEnabled() override {
        const float aspect = float(engine::Window::Width()) / float(std::max(1, engine::Window::Height()));
        const bool isThatShape = std::abs(aspect - targetAspect) <= targetAspect * tolerance;
        Sceneling()->SetLocalScale(isThatShape ? targetScale : originalScale);
    }
    float targetAspect = 1.3333334f;
    float tolerance = 0.1f; ///< share of the aspect
    engine::Vector3 targetScale{0.8f, 0.8f, 0.8f}, originalScale;
};

class OpenURLButton final : public engine::Component {
    ENGINE_TYPE(OpenURLButton)
private:
    void OnObjectCreated() override {
        button = FindComponent<engine::Button>();
        AddClickListener(button, this, [this] { engine::Platform::OpenLink(link); });
    }
    std::string link;
    Ref<engine::Button> button;
};

class IOSvsAndroid_Visible final : public engine::Component {
    ENGINE_TYPE(IOSvsAndroid_Visible)
private:
    void OnObjectCreated() override {
        if (!Android) Sceneling()->SetActive(false);
    }
    bool Android = false;
};

/// The key hints of one scene are wrong in the side scene over it.
class SceneHintCleaner final : public engine::Component {
    ENGINE_TYPE(SceneHintCleaner)
private:
    void OnObjectEnabled() override { engine::Scenes::Loaded().AddUnique(this, &SceneHintCleaner::OnSceneLoaded); }
    void OnObjectDisabled() override { engine::Scenes::Loaded().Remove(this, &SceneHintCleaner::OnSceneLoaded); }
    void OnSceneLoaded(Ref<engine::Scene> scene) {
        if (scene == engine::Scenes::Active()) return;
        hintsBarManager->ClearHints(TargetHintBar::Top, false);
        hintsBarManager->ClearHints(TargetHintBar::Bottom, false);
    }
    Ref<HintsBarManager> hintsBarManager;
};

/// Keeps a billboard in step with the renderer it stands on.
class PlakorActiveMeshes final : public engine::Component {
    ENGINE_TYPE(PlakorActiveMeshes)
private:
    void OnFirstFrame() override {
        associatedObject->SetActive(false);
        thisRenderer = FindComponent<engine::Renderer>();
    }
    void OnRendererVisible() override { Follow(); }
    void OnRendererHidden() override { Follow(); }
    void Follow() {
        if (!thisRenderer || thisRenderer->IsEnabled() == memEnabled) return;
        memEnabled = thisRenderer->IsEnabled();
        associatedObject->SetActive(memEnabled);
    }
    Ref<engine::Renderer> thisRenderer;
    bool memEnabled = false;
    Ref<engine::Sceneling> associatedObject;
};

}

ENGINE_DESCRIBE(App::AudioButton) { ENGINE_FIELD(clickSound); }
ENGINE_DESCRIBE(App::InterfaceSounds) {
    ENGINE_FIELD(m_Step);
    ENGINE_FIELD(m_Open);
    ENGINE_FIELD(m_Close);
}
ENGINE_DESCRIBE(App::ShopMoneyText) {}
ENGINE_DESCRIBE(App::TimeHide) { ENGINE_FIELD(Timed); }
ENGINE_DESCRIBE(App::AspectRatioScaler) {
    ENGINE_FIELD(targetAspect);
    ENGINE_FIELD(tolerance);
    ENGINE_FIELD(targetScale);
}
ENGINE_DESCRIBE(App::OpenURLButton) { ENGINE_FIELD(link); }
ENGINE_DESCRIBE(App::IOSvsAndroid_Visible) { ENGINE_FIELD(Android); }
ENGINE_DESCRIBE(App::SceneHintCleaner) { ENGINE_FIELD(hintsBarManager); }
ENGINE_DESCRIBE(App::PlakorActiveMeshes) {
    ENGINE_FIELD(memEnabled);
    ENGINE_FIELD(associatedObject);
}
