#pragma once
#include "activities/casino/CurrencyMoneyGameProvider.h"
#include "activities/casino/TableParts.h"

namespace App {
class GuiParticles;
class RouletteManager;
}

namespace App::RouletteGame {

constexpr int DoubleZero = -1;
/// "00" or the number.
std::string ResultText(int result);

/// A component of which the table has one, known from its creation on.
template <class T>
struct OnePerTable {
    static inline engine::Ref<T> instance;
    static engine::Ref<T> getInstance() { return instance; }
};

/// The chips on one bet space. They have left the balance.
class ChipStack final : public engine::Component {
    ENGINE_TYPE(ChipStack)
public:
    static constexpr int NUM_CHIPS = 6;
    static constexpr int CHIP_VALUES[NUM_CHIPS] = {1, 5, 10, 25, 50, 100};

    int GetValue() const { return value; }
    void Add(int amount) { SetValue(value + amount); }
    void Remove(int amount) { SetValue(value - amount); }
    /// Moves the difference from or to the balance.
    void SetValue(int newValue);
    /// Gives nothing back.
    void Clear();
    /// Shows and returns the gross win; the caller pays it.
    int Win(int multiplier);
    void CollectChips();
    /// Ends the slide of won chips at once.
    void FinishCollecting();

private:
    void OnFirstFrame() override { intiialPosition = Sceneling()->Position(); }
    void OnFrame(float) override;

    engine::List<Table::Template> chipBlueprints; ///< in the order of `CHIP_VALUES`
    engine::Vector3 intiialPosition, targetPosition;
    int value = 0;
    Table::Nodes chips;
    bool moving = false;
    float moveVelocity = 0, maxVelocity = 1.5f; ///< units per frame
};

/// A clickable area of the cloth.
class BetSpace final : public engine::Component,
                       public engine::IPointerEnter,
                       public engine::IPointerExit,
                       public engine::IPointerDown {
    ENGINE_TYPE(BetSpace)
public:
    static constexpr int numLenght = 36; ///< divided by the count of winning numbers, it gives the payout

    bool CanContinue() const;
    /// The gross win.
    int ResolveBet(int result);

    engine::List<int> winningNumbers{1};
    engine::Ref<ChipStack> chipStack;

private:
    void OnFirstFrame() override;
    void OnObjectDestroyed() override;
    void OnPointerEnter(const engine::PointerEvent&) override { Highlight(true); }
    void OnPointerExit(const engine::PointerEvent&) override { Highlight(false); }
    void OnPointerDown(const engine::PointerEvent&) override;
    void Highlight(bool isLit);

    engine::List<Table::Renderer> betSpaceRender; ///< lit together with this space
    Table::Renderer mesh;
    engine::Ref<RouletteManager> manager;
};

/// Gives the splits and corners around one column their numbers.
class SplitBetGroup final : public engine::Component {
    ENGINE_TYPE(SplitBetGroup)
private:
    void OnFirstFrame() override;

    engine::List<engine::Ref<BetSpace>> spaces; ///< 5, or 7 with the corners
    int number = 0;                             ///< the lowest of the block's first column
};

/// The state of the table, and the settlement of a spin.
struct ResultManager {
    static void RegisterBetSpace(const engine::Ref<BetSpace>& betSpace) { betSpaces.Add(betSpace); }
    /// Chips on the table are dropped.
    static void Reset();
    static void ClearResult() { ShowMarker(false); }
    static void SetResult(int newResult);

    static inline bool spinning = false, betsEnabled = true;
    static inline int result = 0;
    static inline engine::List<engine::Ref<BetSpace>> betSpaces;

private:
    static void ShowMarker(bool isShown);
};

class BetHistoryManager final : public engine::Component, public OnePerTable<BetHistoryManager> {
    ENGINE_TYPE(BetHistoryManager)
public:
    void Add(const engine::Ref<ChipStack>& chipStack, int value);
    void Undo();
    /// Takes the bets back while the table takes bets, and forgets them otherwise.
    void ClearHistory();
    void ClearBets();

private:
    void OnObjectCreated() override { instance = this; }
    void OnFirstFrame() override { ClearHistory(); }
    void RefreshButtons();

    Table::Button spinButton, undoButton, clearButton;
    engine::List<engine::Ref<ChipStack>> stackHistory;
    engine::List<int> valueHistory; ///< in step with `stackHistory`
    int totalBet = 0;
};

class BalanceManager final : public engine::Component,
                             public ICasinoMoneyGameProvider,
                             public OnePerTable<BalanceManager> {
    ENGINE_TYPE(BalanceManager)
public:
    static engine::Ref<BalanceManager> GetInstance() { return instance; }
    void Win(int quantity) override;
    void Bet(int quantity) override { currencyMoneyGameProvider->Bet(quantity); }
    bool CanBet(int quantity) override { return currencyMoneyGameProvider->CanBet(quantity); }
    int GetQuantity() override { return currencyMoneyGameProvider->CurrencyQuantity(); }
    void PlayCashSound() override { currencyMoneyGameProvider->PlayCashSound(); }
    void PlayFailedSound() override { currencyMoneyGameProvider->PlayFailedSound(); }

private:
    void OnFirstFrame() override;

    engine::Ref<CurrencyMoneyGameProvider> currencyMoneyGameProvider;
};

/// A chip model that chooses the value of the next bets.
class Chip final : public engine::Component, public engine::IPointerDown {
    ENGINE_TYPE(Chip)
public:
    static constexpr float SELECTED_SCALE = 1.2f;
    int value = 1;

private:
    void OnFirstFrame() override { startScale = Sceneling()->LocalScale(); }
    void OnFrame(float) override;
    void OnPointerDown(const engine::PointerEvent&) override;

    engine::Vector3 startScale;
};

struct ChipManager {
    static const engine::Ref<Chip>& Selected();
    static int GetSelectedValue() { return Selected()->value; }
    static inline engine::Ref<Chip> selected;
};

/// Shows the value of the stack that was hovered last.
class ToolTipManager final : public engine::Component, public OnePerTable<ToolTipManager> {
    ENGINE_TYPE(ToolTipManager)
public:
    engine::Ref<ChipStack> target;

private:
    void OnObjectCreated() override { instance = this; }
    void OnFrame(float) override;

    Table::Node toolTip;
    Table::Label toolTipText;
};

/// Shows a result and opens the table again.
class WinSequence final : public engine::Component, public OnePerTable<WinSequence> {
    ENGINE_TYPE(WinSequence)
public:
    void ShowResult(int result, int totalWin);

private:
    void OnObjectCreated() override { instance = this; }
    void OnFirstFrame() override;
    void EnableBets();
    void InitHistory(const Table::Node& grid, const Table::Template& text) const;
    static void AddHistoryRecord(const Table::Node& grid, std::string text);

    Table::Node blackHistoryGrid, redHistoryGrid, winPanel, buttons;
    Table::Node m_Results; ///< the card of them all; shown from the first one on
    Table::Template textBlackHistoryBlueprint, textRedHistoryBlueprint;
    Table::Label winText, resultText;
    engine::Ref<GuiParticles> m_Coins;
    int historyLength = 10; ///< rows
    engine::List<int> redNumbers{1, 3, 5, 7, 9, 12, 14, 16, 18, 19, 21, 23, 25, 27, 30, 32, 34, 36};
};

}
