/*
 * Keeps the bet, the spin counters and the jackpot amounts of a slot machine and shows them on
 * labels looked up in the scene by name. A click or a game step ends in a setter that limits the
 * value, stores it and raises an event if it changed; the label refreshes hang on those events and
 * read the current values back. Initialize has to come first, since it stores the machine through
 * which the line, auto and button code works.
 */
#include "activities/slots/machine/SlotControls.h"
#include "activities/slots/SlotPlayer.h"
#include "activities/slots/SuitsSlotLocalization.h"
#include "activities/slots/lobby/SceneLoader.h"
#include "activities/slots/machine/JackPotController.h"
#include "activities/slots/machine/SlotController.h"
#include "activities/slots/popups/GuiController.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Preferences.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

// Lists only the configured fields; the labels, the spin button and the running counters are
// filled by Initialize and the setters.
ENGINE_DESCRIBE(App::Slots::SlotControls) {
    ENGINE_FIELD(miniStart);
    ENGINE_FIELD(maxiStart);
    ENGINE_FIELD(megaStart);
    ENGINE_FIELD(saveData);
    ENGINE_FIELD(maxLineBet);
    ENGINE_FIELD(defLineBet);
    ENGINE_FIELD(autoPlayFreeSpins);
    ENGINE_FIELD(defAutoSpins);
    ENGINE_FIELD(maxAutoSpins);
    ENGINE_FIELD(coinsFormat);
    ENGINE_FIELD(miniJackPotWinPuBlueprint);
    ENGINE_FIELD(maxiJackPotWinPuBlueprint);
    ENGINE_FIELD(megaJackPotWinPuBlueprint);
    ENGINE_FIELD(miniJackPotWinBlueprint);
    ENGINE_FIELD(maxiJackPotWinBlueprint);
    ENGINE_FIELD(megaJackPotWinBlueprint);
    ENGINE_FIELD(jackPotController);
    ENGINE_FIELD(hold);
    ENGINE_FIELD(autoSpinButton);
    type.Operation("AutoSpin_Click", &App::Slots::SlotControls::AutoSpin_Click);
}

namespace App::Slots {

namespace {

// Uses the type as an index, so the enum has to keep the order none, mini, maxi, mega. Index 0
// gives an empty T.
template <class T>
T ByJackPot(JackPotType type, T mini, T maxi, T mega) {
    return std::array<T, 4>{T{}, mini, maxi, mega}[size_t(type)];
}

// The scene name in front gives each machine scene its own saved values.
std::string SceneKey(const char* suffix) { return SceneLoader::GetCurrentSceneName() + suffix; }

// Needs a real jackpot type: index 0 would yield a null suffix.
std::string JackPotKey(JackPotType type) {
    return SceneKey(
        ByJackPot<const char*>(type, "_zr_slot_minijackpot", "_zr_slot_maxijackpot", "_zr_slot_megajackpot"));
}

template <class T>
Ref<T> FindNamed(std::string_view name) {
    const Node object = engine::Scenes::FindByName(name);
    return object ? object->FindComponent<T>() : Ref<T>();
}

}

void SlotControls::Initialize(const Ref<SlotController>& machine) {
    slot = machine;
    LineBetSumText = FindNamed<engine::Text>("TextLineBetSum");
    TotalBetSumText = FindNamed<engine::Text>("TextTotalBetSum");
    LinesCountText = FindNamed<engine::Text>("TextLinesCount");
    FreeSpinText = FindNamed<engine::Text>("FreeText");
    FreeSpinCountText = FindNamed<engine::Text>("TextFreeSpinCount");
    AutoSpinsCountText = FindNamed<engine::Text>("TextAutoSpinsCount");
    InfoText = FindNamed<engine::Text>("TextInfo");
    m_SpinButton = FindNamed<engine::Button>("ButtonSpin");
    if (!autoSpinButton) autoSpinButton = FindNamed<SceneButton>("ButtonAutoSpin");

    // Subscribed before the loads below, so that the first values already reach the labels and the
    // jackpot display.
    ChangeTotalBetEvent.Add(this, &SlotControls::RefreshBetLines);
    ChangeFreeSpinsEvent.Add(this, &SlotControls::RefreshSpins);
    ChangeAutoSpinsEvent.Add(this, &SlotControls::RefreshSpins);
    ChangeAutoSpinsCounterEvent.Add(this, &SlotControls::RefreshSpins);
    ChangeAutoStateEvent.Add(this, &SlotControls::RefreshSpins);
    ChangeSelectedLinesEvent.Add(this, &SlotControls::ShowHint);
    if (hold) hold->ChangeBetMultiplierEvent.Add(this, &SlotControls::RefreshBetLines);
    if (jackPotController) ChangeJackPotEvent.Add(jackPotController.Get(), &JackPotController::ShowAmount);
    m_WinTween = std::make_shared<TweenIntValue>(
        this, 0, 0.5f, 2.0f, true, [this](int win) { SetTextString(InfoText, FormatCoins(win, coinsFormat)); });
    // The running win is written to the same label as the hint, which is why Translate checks what
    // the label holds.
    SlotPlayer::Instance->ChangeWinCoinsEvent.Add(this, [this](int win) { m_WinTween->Tween(win, 100); });

    for (const JackPotType type : JackPotTypes) LoadJackPot(type);
    LoadLineBet();
    LoadFreeSpins();
    LoadAutoSpins();
    ResetAutoSpinsMode();
    ShowHint();
    Refresh();
}

// Without saving it asks for 0, which SetJackPotCount raises to the start amount.
void SlotControls::LoadJackPot(JackPotType type) {
    SetJackPotCount(saveData ? engine::Preferences::Shared().GetInt(JackPotKey(type)) : 0, type);
}

void SlotControls::ShowHint() {
    const auto& texts = *SuitsSlotLocalization::Instance;
    SetTextString(InfoText, AnyLineSelected() ? texts.clickToSpinToStart : texts.selectAnySlotline);
}

// The label is compared with the hints before the texts change language; afterwards the old
// wording would no longer match. A win amount in the label is therefore left alone.
void SlotControls::Translate() {
    const auto texts = SuitsSlotLocalization::Instance;
    const std::string info = InfoText ? InfoText->GetText() : "";
    const bool isHint = info == texts->clickToSpinToStart || info == texts->selectAnySlotline;
    texts->Translate();
    if (isHint) ShowHint();
    Refresh();
}

void SlotControls::Refresh() {
    RefreshBetLines();
    RefreshSpins();
}

void SlotControls::RefreshBetLines() {
    SetTextString(LineBetSumText, std::to_string(m_LineBet));
    SetTextString(TotalBetSumText, FormatCoins(TotalBet(), coinsFormat));
    SetTextString(LinesCountText, std::to_string(m_SelectedLinesCount));
}

// In auto mode the label reads made/wanted, such as 3/10; otherwise just the wanted count, 10.
void SlotControls::RefreshSpins() {
    SetTextString(AutoSpinsCountText,
                  (m_Auto ? std::to_string(m_AutoSpinsCounter) + "/" : "") + std::to_string(m_AutoSpinCount));
    SetTextString(FreeSpinText, HasFreeSpin() ? SuitsSlotLocalization::Instance->free : "");
    SetTextString(FreeSpinCountText, HasFreeSpin() ? std::to_string(m_FreeSpins) : "");
}

void SlotControls::SetControlActivity(bool activity, bool spinButtonActivity) {
    for (const auto& button : GetComponentsInChildrenSafe<SceneButton>(Sceneling(), true))
        button->SetInteractable(activity);
    // Has to follow the loop, which may have switched this same button off.
    if (autoSpinButton) autoSpinButton->SetInteractable(activity || m_Auto); // it can also end the run
    if (m_SpinButton) m_SpinButton->SetInteractable(spinButtonActivity);
    slot->winController->linesController->SetControlActivity(activity);
}

// Asking for 0 puts each jackpot back to its start amount. Free spins and the selected lines keep
// their values.
void SlotControls::SetDefaultData() {
    for (const JackPotType type : JackPotTypes) SetJackPotCount(0, type);
    LoadLineBet();
    LoadAutoSpins();
}

void SlotControls::MaxBet_Click() {
    slot->winController->linesController->SelectAllLines(true);
    SetMaxLineBet();
}

void SlotControls::Spin_Click() {
    if (m_Auto)
        ResetAutoSpinsMode();
    else
        slot->SpinPress();
}

// The exchange stores the new bet before the events go out, so listeners see it, and an unchanged
// bet raises nothing. With a maximum of 20, asking for 25 while at 20 ends at the return.
void SlotControls::SetLineBet(int bet) {
    bet = std::min(std::max(bet, 1), maxLineBet);
    if (std::exchange(m_LineBet, bet) == bet) return;
    ChangeLineBetEvent.Raise(bet);
    ChangeTotalBetEvent.Raise(TotalBet());
}

// Limited to 1 up to the machine's number of lines, so taking a line away at 1 changes nothing.
// The flag burn is only passed on to the listeners.
void SlotControls::SetSelectedLinesCount(int count, bool burn) {
    count = std::min(std::max(count, 1), slot->winController->linesController->LinesCount());
    if (std::exchange(m_SelectedLinesCount, count) == count) return;
    ChangeSelectedLinesEvent.Raise(count, burn);
    ChangeTotalBetEvent.Raise(TotalBet());
}

// The amount is checked first, so a refused bet leaves the coins untouched.
bool SlotControls::ApplyBet() {
    if (!SlotPlayer::Instance->HasMoneyForBet(TotalBet())) return false;
    SlotPlayer::Instance->AddCoins(-TotalBet());
    return true;
}

void SlotControls::SetFreeSpinsCount(int count) {
    count = std::max(count, 0);
    if (std::exchange(m_FreeSpins, count) != count) ChangeFreeSpinsEvent.Raise(count);
}

bool SlotControls::ApllyFreeSpin() {
    if (!HasFreeSpin()) return false;
    AddFreeSpins(-1);
    return true;
}

void SlotControls::SetAutoSpinsCount(int count) {
    count = std::min(std::max(count, 1), maxAutoSpins);
    if (std::exchange(m_AutoSpinCount, count) == count) return;
    if (saveData) engine::Preferences::Shared().SetInt(SceneKey("_zr_slot_autospins"), count);
    ChangeAutoSpinsEvent.Raise(count);
}

void SlotControls::SetAutoSpinsCounter(int count) {
    count = std::max(count, 0);
    if (std::exchange(m_AutoSpinsCounter, count) != count) ChangeAutoSpinsCounterEvent.Raise(count, m_AutoSpinCount);
}

// The mode and the pressed button are set before SpinPress, because a refusal runs
// ResetAutoSpinsMode inside that call and must find them set to undo them. The counter restarts at
// 0 for each run.
void SlotControls::SetAutoMode() {
    if (m_Auto) return ResetAutoSpinsMode();
    SetAutoSpinsCounter(0);
    m_Auto = true;
    if (autoSpinButton) autoSpinButton->SetPressed(true);
    slot->SpinPress();
    if (m_Auto) ChangeAutoStateEvent.Raise(true); // a refused bet has ended it again
}

// Raises the event even when the mode was already off.
void SlotControls::ResetAutoSpinsMode() {
    m_Auto = false;
    if (autoSpinButton && autoSpinButton->Pressed()) autoSpinButton->Release();
    // With m_Auto now false this also disables the auto button, which had stayed usable to end the
    // run. It must come after m_Auto is cleared.
    if (slot->IsSpinning()) SetControlActivity(false, false);
    ChangeAutoStateEvent.Raise(false);
}

int SlotControls::JackPotStart(JackPotType type) const { return ByJackPot(type, miniStart, maxiStart, megaStart); }

// Amounts below the start are raised to it: with a mini start of 10, asking for 0 stores 10. The
// None test stands before the exchange and the save, so that type neither changes an entry nor
// reaches JackPotKey.
void SlotControls::SetJackPotCount(int coins, JackPotType type) {
    coins = std::max(coins, JackPotStart(type));
    if (type == JackPotType::None || std::exchange(m_JackPots[size_t(type)], coins) == coins) return;
    if (saveData) engine::Preferences::Shared().SetInt(JackPotKey(type), coins);
    ChangeJackPotEvent.Raise(type, coins);
}

// The effect needs both its blueprint and the jackpot display as parent, and the blueprint must
// carry a JackPotWin component. The pop-up is shown whether or not there is an effect; both are
// remembered for JPWinCancel.
void SlotControls::JPWinShow(int coins, JackPotType type) {
    const auto effect = ByJackPot(type, miniJackPotWinBlueprint, maxiJackPotWinBlueprint, megaJackPotWinBlueprint);
    if (effect && jackPotController) {
        m_JackPotEffect = effect->Instantiate(jackPotController->Sceneling());
        m_JackPotEffect->FindComponent<JackPotWin>()->ShowAmount(coins);
    }
    const auto popUp = ByJackPot(type, miniJackPotWinPuBlueprint, maxiJackPotWinPuBlueprint, megaJackPotWinPuBlueprint);
    m_JackPotPopUp = SlotGuiController::Instance->ShowMessage(popUp, "", FormatCoins(coins, coinsFormat), 5);
}

void SlotControls::JPWinCancel() {
    if (m_JackPotPopUp) m_JackPotPopUp->CloseWindow();
    if (m_JackPotEffect) m_JackPotEffect->Destroy();
}

}
