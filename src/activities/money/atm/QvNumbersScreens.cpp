// Switches for authored PIN screens; the game itself needs none of them.
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/scene/Component.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace App {

// Turns on an authored canvas by a named operation; nothing here turns it off again.
class QvNumbersManager final : public engine::Component {
    ENGINE_TYPE(QvNumbersManager)
    void Show() { worldCanvas->SetActive(true); }
    engine::Ref<engine::Sceneling> worldCanvas;
};

class QvNumbersScreenViewController final : public engine::Component {
    ENGINE_TYPE(QvNumbersScreenViewController)
    void Switch(bool hasNumbers, bool hasResult) {
        // The result appears together with the numbers, not instead of them, while the menu shows
        // exactly when the numbers do not.
        numbersScreenView->SetActive(hasNumbers);
        resultScreenView->SetActive(hasResult);
        menuScreenView->SetActive(!hasNumbers);
    }
    void ShowNumbers() { Switch(true, false); }
    void ShowMenu() { Switch(false, false); }
    void ShowResult(bool isSuccess) {
        // The result screen is switched on before its text is set.
        Switch(true, true);
        resultText->SetText(Feedback::Text(isSuccess ? 17103 : 17104));
    }
    engine::Ref<engine::Sceneling> numbersScreenView, resultScreenView, menuScreenView;
    engine::Ref<engine::Text> resultText;
};

/// Keeps a late tap from closing the result screen.
class QvNumbersResultViewController final : public engine::Component {
    ENGINE_TYPE(QvNumbersResultViewController)
    void OnObjectEnabled() override {
        // The button opens for taps 1.5 seconds after the screen is enabled.
        m_Unlock = CallLater(1.5f, [this] { menuButton->SetInteractable(true); });
    }
    void OnObjectDisabled() override {
        // Without this, a screen closed after one second would have its button unlocked half a
        // second later while hidden.
        m_Unlock.Cancel();
        // Locks the button for the next opening. The button may already be gone at this point,
        // hence the check.
        if (menuButton) menuButton->SetInteractable(false);
    }
    engine::Ref<engine::Button> menuButton;
    engine::CallHandle m_Unlock;
};

// A lock picture whose animator, if it has one, follows a status of 1 for on and 0 for off.
class LockImage final : public engine::Component {
    ENGINE_TYPE(LockImage)
    void SetOn() {
        Sceneling()->SetActive(true);
        SetStatus(1);
        // Moves it to the end of its parent's children: index 3 when there are four.
        Sceneling()->SetSiblingIndex(Sceneling()->Parent()->ChildCount() - 1);
    }
    void SetOff() {
        // The status is set while the object is still active, the reverse of the order in SetOn.
        SetStatus(0);
        Sceneling()->SetActive(false);
    }
    void SetStatus(int status) {
        if (const auto animator = FindComponent<engine::Animator>()) animator->SetInteger("Status", status);
    }
    // Unlike the animator, the audio source is required.
    void PlayClip() { FindComponent<engine::AudioSource>()->Play(); }
};

}

ENGINE_DESCRIBE(App::QvNumbersManager) {
    ENGINE_FIELD(worldCanvas);
    type.Operation("Show", &QvNumbersManager::Show);
}
ENGINE_DESCRIBE(App::QvNumbersScreenViewController) {
    ENGINE_FIELD(numbersScreenView);
    ENGINE_FIELD(resultScreenView);
    ENGINE_FIELD(menuScreenView);
    ENGINE_FIELD(resultText);
    type.Operation("ShowNumbers", &QvNumbersScreenViewController::ShowNumbers);
    type.Operation("ShowMenu", &QvNumbersScreenViewController::ShowMenu);
    type.Operation("ShowResult", &QvNumbersScreenViewController::ShowResult);
}
ENGINE_DESCRIBE(App::QvNumbersResultViewController) { ENGINE_FIELD(menuButton); }
ENGINE_DESCRIBE(App::LockImage) {
    // SetStatus is not offered by name; it is reached through SetOn and SetOff, which keep it in
    // step with visibility.
    type.Operation("SetOn", &LockImage::SetOn);
    type.Operation("SetOff", &LockImage::SetOff);
    type.Operation("PlayClip", &LockImage::PlayClip);
}
