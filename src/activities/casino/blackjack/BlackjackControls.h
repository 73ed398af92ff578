#pragma once
#include "activities/casino/blackjack/BlackjackGame.h"

namespace App {

class BlackJackManager;

/// A pile of chip models that shows one stake.
class QvChipStack : public engine::Component {
    ENGINE_TYPE(QvChipStack)
public:
    void UpdateChips();
    void ResetChips();
    bool ContainsChip(const Table::Node& chip) const { return chipStack.Contains(chip); }

    bool IsDoubleDownStack = false, isSplitBetStack = false;
    bool isWinningStack = false; ///< shows twice the stake, and flies to the player

protected:
    void OnFirstFrame() override { starterChip->SetActive(false); }

private:
    void RefreshCoinAmounts();
    void RefreshPlayerChips();

    engine::Ref<QvPlayer> player;
    Table::Node starterChip;
    engine::List<std::string> chipList; ///< bottom first
    Table::Nodes chipStack;
};

struct QvChipMaterial {
    ENGINE_RECORD(QvChipMaterial)
    std::string name;
    engine::Held<engine::Material> material;
};

/// Stands on the object that carries the stacks.
class QvChipManager : public engine::Component {
    ENGINE_TYPE(QvChipManager)
public:
    struct Chip {
        int value;
        const char* name;
    };
    static constexpr Chip CHIPS[] = {{100, "pinkchip"},  {50, "blueskychip"}, {25, "redchip"},
                                     {10, "orangechip"}, {5, "greenchip"},    {1, "bluechip"}};

    void ChipClicked(int value);
    void ClearBet();
    void UpdateStacks();
    void ResetStacks();
    void HardReset();
    /// Ignores case; nothing for an unknown name.
    virtual engine::Held<engine::Material> GetMaterial(const std::string& name) const;

    engine::List<engine::Ref<QvChipStack>> stacks;

private:
    engine::Ref<QvPlayer> player;
    engine::List<QvChipMaterial> chipMaterials;
};

class QvChipOnClick : public engine::Component, public engine::IPointerDown {
    ENGINE_TYPE(QvChipOnClick)
public:
    void ToggleChip(bool enabled) { clickEnabled = enabled; }
    void OnPointerDown(const engine::PointerEvent&) override;

private:
    engine::Ref<QvChipManager> chipManager;
    int chipValue = 1;
    bool clickEnabled = true;
};

class QvChipToggle : public engine::Component {
    ENGINE_TYPE(QvChipToggle)
public:
    void ToggleChips(bool enabled);

private:
    engine::Ref<QvChipOnClick> pinkChip, blueSkyChip, redChip, orangeChip, greenChip, blueChip;
};

class QvTotalBetText : public engine::Component {
    ENGINE_TYPE(QvTotalBetText)
protected:
    void OnFrame(float) override;
    virtual int Amount() const { return player->currentBet; }

    engine::Ref<QvPlayer> player;
};

class QvSplitBetText : public QvTotalBetText {
    ENGINE_TYPE(QvSplitBetText)
    int Amount() const override { return player->splitBet; }
};

/// The action buttons, the insurance question and the winnings text.
class QvUIStates : public engine::Component {
    ENGINE_TYPE(QvUIStates)
public:
    void SetEnabled(bool enabled);
    virtual void OnStateChange();
    /// The action buttons are off while the question is open.
    void ToggleInsurancePanel(bool show, bool evenMoney);
    void CheckWinningsText();
    void HideWinningsText();
    void ShowOutcomeText() { CheckWinningsText(); }
    void Reset();

    bool buttonsEnabled = true; ///< false while cards move

protected:
    void OnFirstFrame() override;
    virtual std::string WinningsText(int amount) const;

    engine::Ref<QvPlayer> player;

private:
    /// The widget greys its own image and caption.
    static void EnableButton(const Table::Button& button, bool enabled) { button->SetInteractable(enabled); }
    void CheckDeal();
    void ShowClear(bool isShown);

    Table::Button dealButton, doubleDownButton, splitButton, standButton;
    Table::Node clearButton, gameOverPanel, gameOverText, insurancePanel;
    engine::Ref<QvChipToggle> chipToggle;
};

/// Flies the chips and then the cards off the table.
class QvTableResetManager : public engine::Component {
    ENGINE_TYPE(QvTableResetManager)
public:
    static void Cleanup();
    static engine::Event<>& Done();
    static void AddCard(const Table::Node& card) { instance->cards.Add(card); }
    static void RemoveCard(const Table::Node& card) { instance->cards.Remove(card); }
    static void AddChip(const Table::Node& chip) { instance->chips.Add(chip); }
    static void RemoveChip(const Table::Node& chip) { instance->chips.Remove(chip); }

protected:
    void OnObjectCreated() override { instance = this; }
    void OnFrame(float deltaTime) override;

private:
    const Table::Node& TargetOf(const Table::Node& piece) const;

    static inline engine::Ref<QvTableResetManager> instance;
    Table::Nodes cards, chips;
    bool cleanupCards = false, cleanupChips = false;
    Table::Node chipTray, playerChips, discardPile;
    engine::Ref<QvChipManager> chipManager;
    float SPEED = 10; ///< units per second
    float DELAY = 10; ///< seconds between the chips and the cards
};

}
