#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

/// Fills the slot screen's fixed labels and keeps the texts that its code shows.
class SuitsSlotLocalization final : public engine::Component, public OnePerScene<SuitsSlotLocalization> {
    ENGINE_TYPE(SuitsSlotLocalization)
public:
    /// Translates the labels below `root` that it knows by their objects' names.
    static void PopUpLocalization(const Node& root);
    void Translate();
    const std::string& GetMoneyName(int count) const { return count < 2 ? coin : coins; }

    std::string holdToAutoSpin, autoText, coin, coins, pleaseSelectAnyLine, youHaveNoMoney, reelIcon, reel, payLineReel,
        payout, payoutPercent, paylineSharp, any, failed, clickToSpinToStart, selectAnySlotline, free;

private:
    void OnObjectCreated() override {
        if (Claim(this)) Translate();
    }

    Label GameNameText, GameNameHeadlineText, LobbyText, BalanceText, LevelText, LinesText, LineBetText, AutoSpinsText,
        TotalBetText, MaxBetText, FreeText, SpinText, HoldToAutospinText;
};

class SuitSlotPopUpLocalization final : public engine::Component {
    ENGINE_TYPE(SuitSlotPopUpLocalization)
    void OnFirstFrame() override {
        if (SuitsSlotLocalization::Instance) SuitsSlotLocalization::PopUpLocalization(Sceneling());
    }
};

}
