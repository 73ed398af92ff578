/*
 * Declares the fight club's popups and the choice to watch an advert after a lost tournament. Most
 * popups are shown by handing their panel to the shared ShowPopup. The advert offer is split into
 * an interface, which asks for availability and reports the answer, and a manager that carries it
 * out through the reward base class.
 */
#pragma once
#include "activities/loot/RewardManagerBase.h"
#include "activities/panels/Popups.h"

namespace App {

/// The popups of the prison's fight club.
class PrisonFightPopupManager final : public PopupManager {
    ENGINE_TYPE(PrisonFightPopupManager)
public:
    void ShowQuickFightPopup() { ShowPopup(quickFightDifficultyPopup); }
    void ShowTournamentEnterPopup() { ShowPopup(tournamentEnterPopup); }
    void ShowLostPopup() { ShowPopup(lostPopup); }
    void ShowTournamentContinuePopup() { ShowPopup(tournamentContinuePopup); }
    void ShowWinMoneyPopup();
    using PopupManager::ClosePopup;
    // Overriding one overload would hide the base class's others, hence the using line above.
    void ClosePopup(const engine::Ref<engine::PanelAnimator>& popup, std::function<void()> closed) override;

private:
    engine::Ref<engine::PanelAnimator> quickFightDifficultyPopup, winMoneyPopup, lostPopup, tournamentEnterPopup,
        tournamentContinuePopup;
};

/// The offer to go on with a lost tournament for an advert.
class PrisonFightAdSkipContext {
public:
    virtual ~PrisonFightAdSkipContext() = default;
    virtual bool IsAdAvailable() const = 0;
    virtual void Finish(bool showAd) = 0;
};

class PrisonFightAdSkipManager final : public RewardManagerBase, public PrisonFightAdSkipContext {
    ENGINE_TYPE(PrisonFightAdSkipManager)
public:
    bool IsAdAvailable() const override { return CanShowRewardedVideoAd(); }
    void Finish(bool showAd) override {
        // Availability is asked again, as it may have changed since the offer was shown.
        // Declining, or an advert that is gone, does nothing here.
        if (showAd && IsAdAvailable()) ShowAd();
    }
};

}
