#pragma once
#include "activities/money/screens/ActivityScreen.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/controls/PopupQueue.h"

namespace App {

class NoIAPOffersView;
class UIEffectBase;
enum class LockDifficulty : int32_t;

/// The popup that offers more lockpicks for an advert.
class LockpickingPopupManager final : public engine::Component {
    ENGINE_TYPE(LockpickingPopupManager)
public:
    /// Any outcome of the advert closes it.
    void ShowAddLockpicks(const std::string& adID, std::function<void(bool isCompleted)> onAdsCompleted);
    void Hide();
    bool IsShown() const { return bool(m_Queue.Open()); }

private:
    PopupQueue::Popup AddLockpicksDialog;
    engine::Ref<NoIAPOffersView> m_Offer; ///< on the dialog
    PopupQueue m_Queue;
};

/// The buttons and the count of lockpicks over the lockpicking scene, whose manager drives it.
class LockpickingView final : public ActivityView<PanelType::LockpickingMinigame> {
    ENGINE_TYPE(LockpickingView)
public:
    /// The confirm action has one meaning here, wherever the focus is.
    bool IgnoreEventSystem() const override { return true; }
    void RefreshDifficulty(LockDifficulty difficulty);
    void ShowCount(int count);
    const engine::Ref<LockpickingPopupManager>& PopupManager() const { return m_PopupManager; }

    Action Unlock, Leave;

private:
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;

    Button m_unlockButton, m_leaveButton, m_leaveOfferButton;
    Label m_lockpickingCountText;
    engine::Ref<UIEffectBase> m_lockpickingCountBoomEffect;
    engine::Ref<engine::Sceneling> diff_easy, diff_medium, diff_hard;
    engine::Ref<LockpickingPopupManager> m_PopupManager;
};

}
