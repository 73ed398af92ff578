/*
 * Declares the state behind the bet panel, where one setter per number does the limiting and the
 * event raising. The click handlers and the Add and Load helpers are thin routes into those
 * setters, so a new rule for a value belongs in its setter. The total bet is not stored but worked
 * out from line bet, line count and hold multiplier whenever it is asked for.
 */
#pragma once
#include "activities/slots/machine/HoldFeature.h"
#include "activities/slots/machine/PayLine.h"

namespace App::Slots {

class JackPotController;
class PopUpsController;
class SlotController;

/// The bet panel's model: lines, line bet, free spins, auto mode and the jackpot amounts.
class SlotControls final : public engine::Component {
    ENGINE_TYPE(SlotControls)
public:
    // Call once before other members: it adds event handlers, and several methods use the stored
    // machine unchecked.
    void Initialize(const Ref<SlotController>& machine);
    void Translate();
    // The spin button has its own flag, so it can differ from the other buttons.
    void SetControlActivity(bool activity, bool spinButtonActivity);
    void SetDefaultData();

    void LinesPlus_Click() { AddSelectedLinesCount(1, true); }
    void LinesMinus_Click() { AddSelectedLinesCount(-1, false); }
    void LineBetPlus_Click() { AddLineBet(1); }
    void LineBetMinus_Click() { AddLineBet(-1); }
    void AutoSpinPlus_Click() { AddAutoSpins(1); }
    void AutoSpinMinus_Click() { AddAutoSpins(-1); }
    void MaxBet_Click();
    void Spin_Click();
    void AutoSpin_Click() { SetAutoMode(); }

    int LineBet() const { return m_LineBet; }
    void SetLineBet(int bet);
    void AddLineBet(int change) { SetLineBet(m_LineBet + change); }
    void SetMaxLineBet() { SetLineBet(maxLineBet); }
    void LoadLineBet() { SetLineBet(defLineBet); }
    int SelectedLinesCount() const { return m_SelectedLinesCount; }
    bool AnyLineSelected() const { return m_SelectedLinesCount > 0; }
    void SetSelectedLinesCount(int count, bool burn);
    void AddSelectedLinesCount(int change, bool burn) { SetSelectedLinesCount(m_SelectedLinesCount + change, burn); }
    const Ref<HoldFeature>& Hold() const { return hold; }
    // A hold feature that is missing or disabled counts as a multiplier of 1.
    bool UseHold() const { return hold && hold->IsActiveAndEnabled(); }
    int HoldMultipler() const { return UseHold() ? hold->GetMultiplier() : 1; }
    // For example, line bet 2 on 5 lines with a multiplier of 3 costs 30. It is 0 while no line is
    // selected.
    int TotalBet() const { return m_LineBet * m_SelectedLinesCount * HoldMultipler(); }
    /// Takes the total bet from the player; false when he cannot pay it.
    bool ApplyBet();

    int FreeSpins() const { return m_FreeSpins; }
    bool HasFreeSpin() const { return m_FreeSpins > 0; }
    bool AutoPlayFreeSpins() const { return autoPlayFreeSpins; }
    void SetFreeSpinsCount(int count);
    // Accepts negative changes; the setter stops at 0.
    void AddFreeSpins(int count) { SetFreeSpinsCount(m_FreeSpins + count); }
    void LoadFreeSpins() { SetFreeSpinsCount(0); }
    /// Takes one free spin; false when there is none.
    bool ApllyFreeSpin();

    bool Auto() const { return m_Auto; }
    int AutoSpinCount() const { return m_AutoSpinCount; }
    int AutoSpinsCounter() const { return m_AutoSpinsCounter; }
    void SetAutoSpinsCount(int count);
    // Cuts the change to the room left before adding, because the default maximum is the largest
    // int: at that count, +1 becomes +0 instead of overflowing. Negative changes pass through and
    // stop at 1 in the setter.
    void AddAutoSpins(int change) {
        SetAutoSpinsCount(m_AutoSpinCount + std::min(change, maxAutoSpins - m_AutoSpinCount));
    }
    void LoadAutoSpins() { SetAutoSpinsCount(defAutoSpins); }
    void SetAutoSpinsCounter(int count);
    void IncAutoSpinsCounter() { SetAutoSpinsCounter(m_AutoSpinsCounter + 1); }
    /// Starts auto mode, or ends it when it is on.
    void SetAutoMode();
    void ResetAutoSpinsMode();

    int JackPotStart(JackPotType type) const;
    // The entry for None is never written and stays 0.
    int GetJackPotCoins(JackPotType type) const { return m_JackPots[size_t(type)]; }
    /// Never below the start amount.
    void SetJackPotCount(int coins, JackPotType type);
    void AddJackPot(int coins, JackPotType type) { SetJackPotCount(GetJackPotCoins(type) + coins, type); }
    void JPWinShow(int coins, JackPotType type);
    void JPWinCancel();

    Event<JackPotType, int> ChangeJackPotEvent;
    // ChangeTotalBetEvent follows the line bet and the line count. A new hold multiplier does not
    // raise it; the labels listen to the hold's own event for that.
    Event<int> ChangeTotalBetEvent, ChangeLineBetEvent, ChangeFreeSpinsEvent, ChangeAutoSpinsEvent;
    Event<int, bool> ChangeSelectedLinesEvent;   ///< count, burn
    Event<int, int> ChangeAutoSpinsCounterEvent; ///< made, wanted
    // Unlike the number events, it can repeat the same state, since each reset raises false.
    Event<bool> ChangeAutoStateEvent;

private:
    void Refresh();
    void RefreshBetLines();
    void RefreshSpins();
    void LoadJackPot(JackPotType type);
    void ShowHint();

    int miniStart = 10, maxiStart = 20, megaStart = 1000; ///< coins
    bool saveData = false;                                ///< keeps the jackpots and the auto-spin count
    int maxLineBet = 20, defLineBet = 1;
    bool autoPlayFreeSpins = true;
    int defAutoSpins = 1, maxAutoSpins = std::numeric_limits<int>::max();
    std::string coinsFormat{CoinsFormat};
    // Windows shown through SlotGuiController; the next three are effects placed under the jackpot
    // display.
    Held<Blueprint> miniJackPotWinPuBlueprint, maxiJackPotWinPuBlueprint, megaJackPotWinPuBlueprint;
    Held<Blueprint> miniJackPotWinBlueprint, maxiJackPotWinBlueprint, megaJackPotWinBlueprint;
    Ref<JackPotController> jackPotController; ///< may be missing
    Ref<HoldFeature> hold;                    ///< may be missing
    Ref<SceneButton> autoSpinButton;          ///< missing: the scene's, if it has one

    Ref<SlotController> slot;
    Label LineBetSumText, TotalBetSumText, LinesCountText, FreeSpinText, FreeSpinCountText, AutoSpinsCountText,
        InfoText;
    Ref<engine::Button> m_SpinButton;
    std::shared_ptr<TweenIntValue> m_WinTween;
    // This and the effect below are kept from JPWinShow so that JPWinCancel can remove them.
    Ref<PopUpsController> m_JackPotPopUp;
    Node m_JackPotEffect;
    std::array<int, 4> m_JackPots{}; ///< by type
    // The line bet and auto-spin count start at 0, below their usual minimum of 1, so the first
    // load counts as a change and raises its events.
    int m_LineBet = 0, m_SelectedLinesCount = 0, m_FreeSpins = 0, m_AutoSpinCount = 0, m_AutoSpinsCounter = 0;
    bool m_Auto = false;
};

}
