/*
 * Turns presses and input actions into the Unlock and Leave callbacks, and draws the difficulty
 * and the number of picks. An advert popup can lie over the lock, and its queue tells which of the
 * two the input is for: while the popup is shown, unlock presses are dropped and closing goes to
 * the popup's own button. ShowAddLockpicks opens that popup and passes the outcome on as true or
 * false.
 */
#include "activities/money/screens/LockpickingView.h"
#include "activities/shop/screens/NoIAPOffersScreen.h"

#include "engine/ui/PanelAnimator.h"
#include "engine/ui/PointerEvents.h"
#include "foundation/gui/controls/UIEffects.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::LockpickingPopupManager) {
    ENGINE_FIELD(AddLockpicksDialog);
    ENGINE_FIELD(m_Offer);
}
ENGINE_DESCRIBE(App::LockpickingView) {
    ENGINE_FIELD(m_unlockButton);
    ENGINE_FIELD(m_leaveButton);
    ENGINE_FIELD(m_leaveOfferButton);
    ENGINE_FIELD(m_lockpickingCountText);
    ENGINE_FIELD(m_lockpickingCountBoomEffect);
    ENGINE_FIELD(diff_easy);
    ENGINE_FIELD(diff_medium);
    ENGINE_FIELD(diff_hard);
    ENGINE_FIELD(m_PopupManager);
}

namespace App {

namespace {

/// Reports a press when it begins, on the object of a button: a click would come when the finger lifts, and the lock's
/// pointer runs on until then.
class PressListener final : public engine::Component, public engine::IPointerDown, public engine::ISubmit {
    ENGINE_TYPE(PressListener)
public:
    std::function<void()> Pressed;

private:
    void OnPointerDown(const engine::PointerEvent&) override { Pressed(); }
    void OnSubmit(const engine::SelectionEvent&) override { Pressed(); }
};

}

void LockpickingPopupManager::ShowAddLockpicks(const std::string& adID, std::function<void(bool)> onAdsCompleted) {
    // Runs with the advert's result. The dialog is closed before the caller hears of it, and only
    // Completed is reported as true.
    const auto close = [this, onAdsCompleted](AdsShowResultType result) {
        m_Offer->HidePanelManager();
        m_Queue.Close(this, AddLockpicksDialog, [this] {
            if (const auto next = m_Queue.TakeNext()) m_Queue.Show(next);
        });
        onAdsCompleted(result == AdsShowResultType::Completed);
    };
    m_Offer->ShowPanelManager(close, adID);
    m_Queue.Show(AddLockpicksDialog);
}

void LockpickingPopupManager::Hide() {
    m_Offer->HidePanelManager();
    m_Queue.Reset();
}

void LockpickingView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    // A resumed view keeps its popup, while a fresh one must not start under a popup left from the
    // last time.
    if (!resume) m_PopupManager->Hide();
}

void LockpickingView::OnRegisterInputs() {
    // The popup is checked at the moment of closing, not at registration, so one action serves
    // both states.
    Close = [this] { m_PopupManager->IsShown() ? m_leaveOfferButton->Click() : Leave(); };
    ActivityView::OnRegisterInputs();
    Bind(m_leaveButton, Leave);
    Bind(m_leaveOfferButton, Leave);
    const auto press = [this] {
        if (!m_PopupManager->IsShown()) Unlock();
    };
    // The listener is found again on later registrations and its callback replaced, so one press
    // does not unlock twice.
    m_unlockButton->Sceneling()->FindOrAdd<PressListener>()->Pressed = press;
    if (!m_input) return;
    inputs.OnClick(m_input->AltGUI2, [this] {
        if (m_PopupManager->IsShown()) m_leaveOfferButton->Click();
    });
    inputs.OnClick(m_input->Yes, press);
    inputs.OnClick(m_input->AltGUI, press);
}

void LockpickingView::RefreshDifficulty(LockDifficulty difficulty) {
    // At most one of the three objects is active.
    diff_easy->SetActive(difficulty == LockDifficulty::Easy);
    diff_medium->SetActive(difficulty == LockDifficulty::Medium);
    diff_hard->SetActive(difficulty == LockDifficulty::Hard);
}

void LockpickingView::ShowCount(int count) {
    m_lockpickingCountText->SetText(std::to_string(count));
    m_lockpickingCountBoomEffect->Activate(0, true, 1);
}

}

ENGINE_DESCRIBE(App::PressListener) {}
