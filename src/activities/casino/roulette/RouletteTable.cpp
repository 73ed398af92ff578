/*
 * Takes bets on a roulette cloth, settles them when a result arrives and shows the outcome. A
 * click on a bet space records the selected chip's value in the bet history and adds it to that
 * space's chip stack, which takes the money out of the balance at once. SetResult later has the
 * registered spaces resolve their stacks, pays the summed gross win, forgets the history and
 * starts the win sequence, which reopens betting after a delay. The static flags in ResultManager
 * gate these steps: clicks and undos do nothing while betsEnabled is false.
 */
#include "activities/casino/roulette/RouletteTable.h"

#include "activities/casino/CasinoManagers.h"
#include "activities/casino/GamblingBonus.h"
#include "activities/casino/roulette/RouletteWheel.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SoundSettings.h"

ENGINE_DESCRIBE(App::RouletteGame::ChipStack) {
    ENGINE_FIELD(chipBlueprints);
    ENGINE_FIELD(maxVelocity);
}
ENGINE_DESCRIBE(App::RouletteGame::BetSpace) {
    ENGINE_FIELD(winningNumbers);
    ENGINE_FIELD(betSpaceRender);
}
ENGINE_DESCRIBE(App::RouletteGame::SplitBetGroup) {
    ENGINE_FIELD(spaces);
    ENGINE_FIELD(number);
}
ENGINE_DESCRIBE(App::RouletteGame::BetHistoryManager) {
    ENGINE_FIELD(spinButton);
    ENGINE_FIELD(undoButton);
    ENGINE_FIELD(clearButton);
    type.Operation("Undo", &BetHistoryManager::Undo);
    type.Operation("ClearBets", &BetHistoryManager::ClearBets);
}
ENGINE_DESCRIBE(App::RouletteGame::BalanceManager) {}
ENGINE_DESCRIBE(App::RouletteGame::Chip) { ENGINE_FIELD(value); }
ENGINE_DESCRIBE(App::RouletteGame::ToolTipManager) {
    ENGINE_FIELD(toolTip);
    ENGINE_FIELD(toolTipText);
}
ENGINE_DESCRIBE(App::RouletteGame::WinSequence) {
    ENGINE_FIELD(blackHistoryGrid);
    ENGINE_FIELD(redHistoryGrid);
    ENGINE_FIELD(textBlackHistoryBlueprint);
    ENGINE_FIELD(textRedHistoryBlueprint);
    ENGINE_FIELD(winPanel);
    ENGINE_FIELD(winText);
    ENGINE_FIELD(buttons);
    ENGINE_FIELD(resultText);
    ENGINE_FIELD(m_Results);
    ENGINE_FIELD(m_Coins);
    ENGINE_FIELD(historyLength);
    ENGINE_FIELD(redNumbers);
}

namespace App::RouletteGame {

// ShowMarker builds node names from this text, "high00" for -1 and "high17" for 17, so a new
// format would break that lookup.
std::string ResultText(int result) { return result == DoubleZero ? "00" : std::to_string(result); }

// Refunds the whole old value, then bets the whole new one, so the balance changes by the
// difference: from 10 to 15 it gets 10 and gives 15. The refund must come before Clear, which
// zeroes the value. A new value below 1 leaves the stack empty with its stake returned.
void ChipStack::SetValue(int newValue) {
    constexpr int ChipLayer = 10;
    BalanceManager::instance->Win(value);
    Clear();
    if (newValue < 1) return;
    value = newValue;
    BalanceManager::instance->Bet(newValue);
    // Builds the pile from the largest chips down: 87 becomes 50, 25, 10, 1, 1. The chip of value
    // 1 fits whatever remains, so kind can't fall below 0.
    for (int kind = NUM_CHIPS - 1, remaining = newValue; remaining > 0; remaining -= CHIP_VALUES[kind]) {
        while (CHIP_VALUES[kind] > remaining) --kind;
        const Table::Node chip = chipBlueprints[size_t(kind)]->Instantiate(Sceneling());
        const float height = chip->FindInChildren<engine::MeshRenderer>(true)->WorldBounds().Size().y;
        chip->SetLocalPosition({0, height * float(chips.Count() + 1), 0});
        chip->SetLayer(ChipLayer);
        chips.Add(chip);
    }
}

void ChipStack::Clear() {
    value = 0;
    for (const Table::Node& chip : chips) chip->Destroy();
    chips.Clear();
}

// Leaves the balance as it was, because the caller pays the total. With 10 at multiplier 36, the
// balance gets 350 here, then SetValue refunds 10 and bets 360, a net change of 0. Crediting the
// difference first means the larger bet is covered when it is taken.
int ChipStack::Win(int multiplier) {
    const int total = value * multiplier;
    BalanceManager::instance->Win(total - value);
    SetValue(total);
    if (total >= 1) CallLater(2, [this] { CollectChips(); });
    return total;
}

void ChipStack::CollectChips() {
    moveVelocity = 0;
    moving = true;
    targetPosition = engine::Scenes::FindByName("winningPosition")->Position();
    AudioManager::instance->Play("collect", 1);
}

void ChipStack::OnFrame(float) {
    if (!moving) return;
    // The speed grows by 0.03 each frame and so reaches the default limit of 1.5 after about 50
    // frames.
    moveVelocity = std::min(moveVelocity + 0.03f, maxVelocity);
    Sceneling()->SetPosition(MoveTowards(Sceneling()->Position(), targetPosition, moveVelocity));
    if (Distance(Sceneling()->Position(), targetPosition) < 1) FinishCollecting();
}

// Does nothing unless a slide is under way, so a call before a normal bet leaves the chips already
// there alone. The stack goes back to its place on the cloth for the next bet, and its value is
// dropped without a refund because the win has been paid.
void ChipStack::FinishCollecting() {
    if (!std::exchange(moving, false)) return;
    Sceneling()->SetPosition(intiialPosition);
    Clear();
}

void BetSpace::OnFirstFrame() {
    mesh = FindComponent<engine::MeshRenderer>();
    mesh->SetEnabled(false);
    manager = ServiceLocator::Get<RouletteManager>();
    chipStack = manager->ChipStackBlueprint()
                    ->Instantiate(Sceneling()->Position(), {}, Sceneling()->Parent())
                    ->FindComponent<ChipStack>();
    ResultManager::RegisterBetSpace(this);
}

// The list is static and outlives the table, so a space takes itself out, along with entries that
// are already null. SetResult and Reset use the entries unchecked.
void BetSpace::OnObjectDestroyed() {
    ResultManager::betSpaces.RemoveAll([this](const auto& space) { return !space || space.Get() == this; });
}

bool BetSpace::CanContinue() const { return manager && !manager->IsCurrencyExchangeViewActive(); }

// Only lighting up depends on CanContinue. Switching off still works while the currency exchange
// view is open, or a space left at that moment would stay lit. The manager is null before the
// first frame, when mesh isn't set either.
void BetSpace::Highlight(bool isLit) {
    if (!manager || (isLit && !CanContinue())) return;
    mesh->SetEnabled(isLit);
    for (const Table::Renderer& renderer : betSpaceRender) renderer->SetEnabled(isLit);
    if (isLit && ToolTipManager::instance) ToolTipManager::instance->target = chipStack;
}

void BetSpace::OnPointerDown(const engine::PointerEvent& event) {
    if (event.button != engine::PointerButton::Left) return;
    const int value = ChipManager::GetSelectedValue();
    if (!CanContinue() || !ResultManager::betsEnabled || !BalanceManager::instance->CanBet(value)) return;
    chipStack->FinishCollecting(); // at a low frame rate the last win, already paid, may still be sliding away
    AudioManager::instance->Play("chip", 1);
    BetHistoryManager::instance->Add(chipStack, value);
    // The stack must hold no won chips by now: SetValue refunds the old value, so a win of 360
    // still lying there would be paid twice.
    chipStack->Add(value);
}

// The multiplier includes the stake: one number gives 36, a split 36 / 2 = 18, a corner 9 and a
// group of eighteen 2. An empty number list matches no result, so the division never sees a zero
// count. A losing stake left the balance when it was placed, so the chips are just removed.
int BetSpace::ResolveBet(int result) {
    if (winningNumbers.Contains(result)) return chipStack->Win(numLenght / winningNumbers.Count());
    chipStack->Clear();
    return 0;
}

// Replaces the default numbers of the spaces, whose order in the list must match this table. For n
// = 1 the splits are 3-6, 2-5, 1-4, 6-5 and 5-4, and the corners 5-6-8-9 and 4-5-7-8. For n = 31
// the corners would run up to 39, so such a group has just the five splits.
void SplitBetGroup::OnFirstFrame() {
    const int n = number;
    const engine::List<int> numbers[] = {{n + 2, n + 5},
                                         {n + 1, n + 4},
                                         {n, n + 3},
                                         {n + 5, n + 4},
                                         {n + 4, n + 3},
                                         {n + 4, n + 5, n + 7, n + 8},
                                         {n + 3, n + 4, n + 6, n + 7}};
    for (size_t i = 0; i < (spaces.Count() >= 6 ? 7u : 5u); ++i) spaces[i]->winningNumbers = numbers[i];
}

void ResultManager::Reset() {
    spinning = false;
    betsEnabled = true;
    for (const auto& space : betSpaces) space->chipStack->Clear();
}

void ResultManager::ShowMarker(bool isShown) {
    if (const Table::Node marker = engine::Scenes::FindByName("high" + ResultText(result)))
        marker->FindComponent<engine::MeshRenderer>()->SetEnabled(isShown);
}

// Runs once per spin: the first call clears spinning, and further calls return at once. The stacks
// leave the balance unchanged, so the one Win below is the whole payment. For example, 10 on a
// single number and 20 on eighteen numbers give 360 + 40 = 400, before the bonus is applied to the
// sum.
void ResultManager::SetResult(int newResult) {
    if (!std::exchange(spinning, false)) return;
    result = newResult;
    int total = 0;
    for (const auto& space : betSpaces) total += space->ResolveBet(result);
    ShowMarker(true);
    if (total > 0) total = WithGamblingBonus(total);
    BalanceManager::instance->Win(total);
    BetHistoryManager::instance->ClearHistory();
    Feedback::Play(SettingsManager::SoundSettings()->ShopSettings.CollectMoney);
    WinSequence::instance->ShowResult(result, total);
}

void BetHistoryManager::RefreshButtons() {
    spinButton->SetInteractable(totalBet >= 1);
    undoButton->SetInteractable(!stackHistory.IsEmpty());
    clearButton->SetInteractable(!stackHistory.IsEmpty());
}

void BetHistoryManager::Add(const engine::Ref<ChipStack>& chipStack, int value) {
    totalBet += value;
    stackHistory.Add(chipStack);
    valueHistory.Add(value);
    RefreshButtons();
}

// The stack returns the money through Remove. The two lists shrink together, so their last entries
// belong to the same bet.
void BetHistoryManager::Undo() {
    if (!ResultManager::betsEnabled || stackHistory.IsEmpty()) return;
    totalBet -= valueHistory.Last();
    stackHistory.Last()->Remove(valueHistory.Last());
    stackHistory.RemoveAt(stackHistory.Count() - 1);
    valueHistory.RemoveAt(valueHistory.Count() - 1);
    RefreshButtons();
}

// The loop counts down from a fixed length because Undo refuses to work while bets are closed, and
// waiting for an empty list would then never end. In that case, as after a spin, the lists are
// emptied below without any refund.
void BetHistoryManager::ClearHistory() {
    for (int left = stackHistory.Count(); left > 0; --left) Undo();
    stackHistory.Clear();
    valueHistory.Clear();
    totalBet = 0;
    RefreshButtons();
}

// Without this check, a call during a spin would erase the history while the chips stay on the
// cloth.
void BetHistoryManager::ClearBets() {
    if (ResultManager::betsEnabled) ClearHistory();
}

// The instance is set here and not on creation, so it is null until the first frame has run.
void BalanceManager::OnFirstFrame() {
    instance = this;
    currencyMoneyGameProvider = ServiceLocator::Get<CurrencyMoneyGameProvider>();
}

void BalanceManager::Win(int quantity) {
    // SetValue passes 0 whenever the old stack was empty, and the provider isn't called for that.
    if (quantity != 0) currencyMoneyGameProvider->Win(quantity);
}

// Until a chip has been picked, the one named "bluechip" is the selection, and it is kept once
// found.
const engine::Ref<Chip>& ChipManager::Selected() {
    if (!selected) selected = Table::Named<Chip>("bluechip");
    return selected;
}

void Chip::OnFrame(float) {
    // Scales from the stored start size, so the factor doesn't build up from frame to frame.
    Sceneling()->SetLocalScale(startScale * (ChipManager::Selected().Get() == this ? SELECTED_SCALE : 1));
}

void Chip::OnPointerDown(const engine::PointerEvent& event) {
    if (event.button != engine::PointerButton::Left) return;
    if (!ServiceLocator::Get<RouletteManager>()->IsCurrencyExchangeViewActive()) ChipManager::selected = this;
}

// Runs every frame because the value changes with each bet and the screen position with the
// camera. The target stays set after the pointer leaves, and the tooltip hides when that stack is
// empty.
void ToolTipManager::OnFrame(float) {
    const bool isShown = target && target->GetValue() >= 1;
    toolTip->SetActive(isShown);
    if (!isShown) return;
    const engine::Vector3 point = engine::Camera::Main()->WorldToScreen(target->Sceneling()->Position());
    toolTip->SetPosition({point.x, point.y, 0});
    toolTipText->SetText(std::to_string(target->GetValue()));
}

void WinSequence::OnFirstFrame() {
    InitHistory(blackHistoryGrid, textBlackHistoryBlueprint);
    InitHistory(redHistoryGrid, textRedHistoryBlueprint);
}

void WinSequence::InitHistory(const Table::Node& grid, const Table::Template& text) const {
    while (grid->ChildCount() < historyLength) text->Instantiate(grid);
}

// Pushes the text in at the first row and hands each row's old text to the next. Adding "3" to
// "7", "12", "" gives "3", "7", "12", and the last row's old text is lost.
void WinSequence::AddHistoryRecord(const Table::Node& grid, std::string text) {
    for (const Table::Node& row : grid->Children()) {
        const Table::Label label = Table::LabelOf(row);
        label->SetText(std::exchange(text, label->GetText()));
    }
}

void WinSequence::ShowResult(int result, int totalWin) {
    CameraManager::instance->Bet();
    if (totalWin > 0) {
        AudioManager::instance->Play("win", 1);
        winPanel->SetActive(true);
        winText->SetText(GetFormatWithSymbol(CurrencyType::GameMoney, totalWin));
        m_Coins->Play();
    }
    const std::string text = ResultText(result);
    const bool isRed = redNumbers.Contains(result);
    m_Results->SetActive(true);
    resultText->SetText(text);
    resultText->SetColor(isRed ? Feedback::Red : result <= 0 ? Feedback::Green : engine::Color::White);
    // Both grids get a record for every result, one of them blank, so that their rows stay level.
    // Zero and double zero go to the black grid.
    AddHistoryRecord(redHistoryGrid, isRed ? text : "");
    AddHistoryRecord(blackHistoryGrid, isRed ? "" : text);
    // A winning stack starts its slide after a delay of 2, so the table opens shortly after that.
    CallLater(3, [this] { EnableBets(); });
}

void WinSequence::EnableBets() {
    winPanel->SetActive(false);
    buttons->SetActive(true);
    ResultManager::betsEnabled = true;
}

}
