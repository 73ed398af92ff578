/*
 * Runs a slot machine's spin from the press of the button to the payout and, in auto play or free
 * spins, on to the next spin. `RunSlots` clears the last win, checks the lines and takes the free
 * spin or the bet; `RunSlotsAsync` then turns the reels, searches for wins, pays and shows them.
 * `slotsRunned` bars a second spin until the payout is done. The show of the win comes after that
 * and may be cut short by a new spin, which the older run notices by the changed `m_SpinNumber`.
 */
#include "activities/slots/machine/SlotController.h"
#include "activities/slots/SlotPlayer.h"
#include "activities/slots/SoundMaster.h"
#include "activities/slots/SuitsSlotLocalization.h"
#include "activities/slots/bonus/SlotEvents.h"
#include "activities/slots/lobby/Menus.h"
#include "activities/slots/machine/SlotControls.h"
#include "activities/slots/popups/GuiController.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"

ENGINE_DESCRIBE_ENUM(App::Slots::WinLineFlashing) { type.values = {{"All", 0}, {"Sequenced", 1}, {"None", 2}}; }
ENGINE_DESCRIBE(App::Slots::SlotController) {
    ENGINE_FIELD(slotIcons);
    ENGINE_FIELD(payTable);
    ENGINE_FIELD(scatterPayTable);
    ENGINE_FIELD(scatter_id);
    ENGINE_FIELD(wild_id);
    ENGINE_FIELD(jp_symbol_id);
    ENGINE_FIELD(useWild);
    ENGINE_FIELD(useScatter);
    ENGINE_FIELD(useWildInFirstPosition);
    ENGINE_FIELD(slotGroupsBeh);
    ENGINE_FIELD(winSymbolBehaviors);
    ENGINE_FIELD(particlesStars);
    ENGINE_FIELD(bottomJumpTarget);
    ENGINE_FIELD(topJumpTarget);
    ENGINE_FIELD(linebet);
    ENGINE_FIELD(tileBlueprint);
    ENGINE_FIELD(BigWinBlueprint);
    ENGINE_FIELD(inRotType);
    ENGINE_FIELD(outRotType);
    ENGINE_FIELD(mainRotateType);
    ENGINE_FIELD(inRotTime);
    ENGINE_FIELD(outRotTime);
    ENGINE_FIELD(inRotAngle);
    ENGINE_FIELD(outRotAngle);
    ENGINE_FIELD(mainRotateTime);
    ENGINE_FIELD(mainRotateTimeRandomize);
    ENGINE_FIELD(slotTilesCount);
    ENGINE_FIELD(winLineFlashing);
    ENGINE_FIELD(winSymbolParticles);
    ENGINE_FIELD(RandomGenerator);
    ENGINE_FIELD(useLineBetMultiplier);
    ENGINE_FIELD(useLineBetFreeSpinMultiplier);
    ENGINE_FIELD(useLineBetProgressMultiplier);
    ENGINE_FIELD(useMiniJacPot);
    ENGINE_FIELD(useMaxiJacPot);
    ENGINE_FIELD(useMegaJacPot);
    ENGINE_FIELD(miniJackPotCount);
    ENGINE_FIELD(maxiJackPotCount);
    ENGINE_FIELD(megaJackPotCount);
    ENGINE_FIELD(jackPotIncType);
    ENGINE_FIELD(jackPotIncValue);
    ENGINE_FIELD(loseSpinLevelProgress);
    ENGINE_FIELD(winSpinLevelProgress);
}

namespace App::Slots {

namespace {

// Looks ten times a second, and goes straight on if no pop-up is open.
Runlet WaitForPopUps() {
    while (!SlotGuiController::Instance->HasNoPopUp()) co_await engine::Seconds(0.1);
}

}

// The order matters: limits are corrected before anything reads them, and the controls and the win
// controller must be found before they are set up. The lines come after the controls, because they
// subscribe to them and set the first selection through them.
void SlotController::OnFirstFrame() {
    Validate();
    menuController = engine::Scenes::Find<SlotMenuController>(true);
    controls = FindInChildren<SlotControls>();
    winController = FindComponent<WinController>();
    List<ReelData> reels;
    for (const auto& reel : slotGroupsBeh) {
        reels.Add({reel->symbOrder});
        reel->CreateSlotCylinder(slotIcons, slotTilesCount, tileBlueprint);
    }
    CreateFullPaytable();
    // Until the generator exists, `OnFrame` passes over it and `RunSlots` refuses to start.
    rng.emplace(RandomGenerator, std::move(reels));
    rng->Update();
    winController->InitCalc(this);
    controls->Initialize(this);
    winController->linesController->Initialize(this);
    SetInputActivity(true);
    CurrentSlot = this;
}

// A larger jackpot must need more symbols than the next smaller one in use, so the counts are
// corrected from small to large. With all in use, counts of 3, 3 and 3 become 3, 4 and 5.
void SlotController::Validate() {
    jackPotIncValue = std::max(jackPotIncValue, 0);
    miniJackPotCount = std::max(miniJackPotCount, 1);
    maxiJackPotCount = std::max(maxiJackPotCount, useMiniJacPot ? miniJackPotCount + 1 : 1);
    megaJackPotCount = std::max(megaJackPotCount, useMaxiJacPot ? maxiJackPotCount + 1 : 1);
    // Multipliers apply to the whole spin's win, so a zero here would wipe out the coins of the
    // lines too.
    for (ScatterPay& pay : scatterPayTable) pay.payMult = std::max(pay.payMult, 1);
}

void SlotController::OnFrame(float) {
    if (rng) rng->Update();
}

// May be called again, as the old table is cleared first; pointers into it are then no longer
// valid. The clamping works on a copy, so the authored `payTable` keeps its full lines. Each entry
// is followed by its own wild variants.
void SlotController::CreateFullPaytable() {
    payTableFull.Clear();
    PayTable table{slotGroupsBeh.Count(), payTable};
    table.Rebuild();
    for (const PayLine& entry : table.payLines) {
        payTableFull.Add(entry);
        if (useWild)
            payTableFull.AddRange(
                entry.GetWildLines({slotIcons, wild_id, slotGroupsBeh.Count(), useWildInFirstPosition}));
    }
}

// Zero means that the jackpot is not in use, and `IncreaseJackPots` skips it.
int SlotController::SymbolsForJackPot(JackPotType type) const {
    switch (type) {
    case JackPotType::Mini: return useMiniJacPot ? miniJackPotCount : 0;
    case JackPotType::Maxi: return useMaxiJacPot ? maxiJackPotCount : 0;
    case JackPotType::Mega: return useMegaJacPot ? megaJackPotCount : 0;
    default: return 0;
    }
}

// Betting stays locked while free spins are left, even between spins. The second flag stays on
// throughout auto play, also while the reels turn.
void SlotController::SetInputActivity(bool activity) {
    const bool canBet = activity && !controls->HasFreeSpin();
    if (menuController) menuController->SetControlActivity(canBet);
    controls->SetControlActivity(canBet, activity || controls->Auto());
}

void SlotController::SpinPress() {
    SpinPressEvent.Raise();
    RunSlots();
}

// No run is started after a refusal that could end auto play later, so it is ended here.
void SlotController::Refuse(const std::string& reason) {
    SlotGuiController::Instance->ShowMessage("", reason, 1.5f);
    controls->ResetAutoSpinsMode();
}

void SlotController::RunSlots() {
    CurrentSlot = this;
    // A press during the spin or the payout stops here. Once the win is merely being shown the
    // flag is already clear, so a press then starts a new spin.
    if (slotsRunned || !rng) return;
    // Raised before the checks, so even a refused spin ends the waiting of the run before it.
    ++m_SpinNumber;
    winController->WinEffectsShow(false, false);
    winController->WinShowCancel();
    winController->ResetLineWinning();
    controls->JPWinCancel();

    const auto& texts = *SuitsSlotLocalization::Instance;
    // Checked before the free spin and the bet, so a refusal for lack of lines touches neither.
    if (!controls->AnyLineSelected()) return Refuse(texts.pleaseSelectAnyLine);
    // Keeps the previous spin's kind while storing the new one, so that the start event is raised
    // only for the first free spin in a row. A free spin also skips `ApplyBet` below.
    const bool wasFreeSpin = std::exchange(isFreeSpin, controls->ApllyFreeSpin());
    if (isFreeSpin && !wasFreeSpin) StartFreeGamesEvent.Raise();
    if (!isFreeSpin && !controls->ApplyBet()) return Refuse(texts.youHaveNoMoney);
    StartRunlet(RunSlotsAsync());
}

Runlet SlotController::RunSlotsAsync() {
    const int spin = m_SpinNumber;
    const auto sound = SlotSoundController::Instance;
    StartSpinEvent.Raise();
    jackPotWinCoins = 0;
    slotsRunned = true;
    // Free spins don't count towards the limit of auto play.
    if (controls->Auto() && !isFreeSpin) controls->IncAutoSpinsCounter();
    SlotPlayer::Instance->SetWinCoinsCount(0);
    SetInputActivity(false);
    sound->StopAllClip(false);
    sound->SoundPlayRotation(0);
    co_await RotateSlots();
    sound->StopLoopClip();

    EndSpinEvent.Raise();
    BeginWinCalcEvent.Raise();
    winController->SearchWinSymbols();
    // Comes before `PayWin`, so a jackpot won now includes this spin's increase.
    IncreaseJackPots();
    const bool hasWon = winController->HasAnyWinn(jackPotType);
    if (hasWon) {
        co_await PayWin();
    } else {
        sound->SoundPlaySlotLoose(0);
        SlotPlayer::Instance->AddLevelProgress(loseSpinLevelProgress);
        // Needed after a loss as well: if that was the last free spin, the series ends here.
        SettleFreeSpins(0);
    }
    // Cleared only after the payout, so no new spin can overlap it, but before the show, so that
    // the player need not sit through it.
    slotsRunned = false;
    // After a win with free spins to follow, the input stays locked, as the next spin starts by
    // itself.
    SetInputActivity(!hasWon || !playFreeSpins);
    sound->PlayCurrentMusic();
    if (hasWon) co_await ShowWin();

    co_await WaitForPopUps();
    if (spin != m_SpinNumber) co_return; // the player did not wait; the new spin carries on
    // The counter went up when this spin began, so with a limit of 10 auto play ends after the
    // tenth spin. Free spins that are still due carry on regardless.
    if (controls->Auto() && controls->AutoSpinsCounter() >= controls->AutoSpinCount()) controls->ResetAutoSpinsMode();
    if (controls->Auto() || playFreeSpins) RunSlots();
}

Runlet SlotController::RotateSlots() {
    const ReelMotion motion{
        mainRotateType, inRotType,  outRotType, mainRotateTime, float(mainRotateTimeRandomize) / 100,
        inRotTime,      outRotTime, inRotAngle, outRotAngle};
    // Holds count only if there is one for each reel; otherwise the index below could miss.
    const bool canHold = controls->UseHold() && controls->Hold()->Length() == slotGroupsBeh.Count();
    for (size_t i = 0; i < slotGroupsBeh.size(); ++i) {
        if (canHold && controls->Hold()->GetHoldReels()[i]) continue;
        // Counted before the reel starts, so its callback can't come too early. A held reel is not
        // counted, as it would never report back.
        ++m_TurningReels;
        slotGroupsBeh[i]->NextRotateCylinderEase(motion, rng->GetRandSymbols()[i], [this] { --m_TurningReels; });
    }
    // Waits at least once, so a spin with every reel held still takes 0.2 seconds.
    do co_await engine::Seconds(0.2);
    while (m_TurningReels > 0);
}

void SlotController::IncreaseJackPots() {
    for (const JackPotType type : JackPotTypes) {
        if (SymbolsForJackPot(type) == 0) continue;
        // The percentage is taken from the jackpot's starting amount, so increases don't compound,
        // and fractions are dropped: 5 percent of 150 adds 7.
        const int increment = jackPotIncType == JackPotIncType::Const
                                  ? jackPotIncValue
                                  : int(float(controls->JackPotStart(type)) * float(jackPotIncValue) / 100);
        controls->AddJackPot(increment, type);
    }
}

Runlet SlotController::ShowJackPot() {
    if (jackPotWinCoins < 1) co_return;
    SlotPlayer::Instance->SetWinCoinsCount(jackPotWinCoins);
    controls->JPWinShow(jackPotWinCoins, jackPotType);
    // If play goes on by itself, the display stays for 5 seconds and is removed here. Otherwise
    // the wait is 3 seconds and the display remains until the next `RunSlots` cancels it.
    const bool goesOn = controls->HasFreeSpin() || controls->Auto();
    co_await engine::Seconds(goesOn ? 5 : 3);
    if (goesOn) controls->JPWinCancel();
}

Runlet SlotController::PayWin() {
    const auto player = SlotPlayer::Instance;
    const auto sound = SlotSoundController::Instance;
    // Wins are counted per unit of line bet, and a factor that is switched off becomes 1. For
    // example, 20 coins with a multiplier of 2 and a line bet of 5 pay 200.
    const auto betFactor = [this](bool isUsed) { return isUsed ? controls->LineBet() : 1; };
    // Paid before the show, so that leaving in the middle of it loses nothing, and finds no jackpot still there.
    const int winCoins =
        winController->GetWinCoins() * winController->GetPayMultiplier() * betFactor(useLineBetMultiplier);
    // The amount must be read before the jackpot is set back to zero. It is added as it stands,
    // without multipliers or line bet.
    jackPotWinCoins = controls->GetJackPotCoins(jackPotType);
    controls->SetJackPotCount(0, jackPotType);
    player->AddCoins(winCoins + jackPotWinCoins);

    winController->WinEffectsShow(winLineFlashing == WinLineFlashing::All, winSymbolParticles);
    co_await WaitForPopUps();
    co_await ShowJackPot();
    // `ShowJackPot` may have put the jackpot alone on the counter; now the whole win replaces it.
    player->SetWinCoinsCount(winCoins + jackPotWinCoins);
    // Whether a win is big is judged without the jackpot, which has had its own display.
    if (winCoins > 0 && player->IsBigWin(winCoins)) {
        co_await WaitForPopUps();
        SlotGuiController::Instance->ShowMessage(BigWinBlueprint, "", FormatCoins(winCoins), 3);
    } else if (winCoins > 0) {
        sound->SoundPlayWinCoins(0);
    }

    const int wonSpins = winController->GetWinSpins() * winController->GetFreeSpinsMultiplier() *
                         betFactor(useLineBetFreeSpinMultiplier);
    if (wonSpins > 0) sound->SoundPlayWinFreeSpin(winCoins + jackPotWinCoins > 0 ? 1.5f : 0);
    SettleFreeSpins(wonSpins);
    winController->StartScatterEvent();
    EndWinCalcEvent.Raise();

    co_await WaitForPopUps();
    player->AddLevelProgress(winSpinLevelProgress *
                             float(winController->GetWinLinesCount() * betFactor(useLineBetProgressMultiplier)));
    // Line events can start a mini game. The spin counts as running until that and its pop-ups are
    // over, so no new spin can begin beneath them.
    winController->StartLineEvents();
    while (SlotEvents::Instance && SlotEvents::Instance->MiniGameStarted()) co_await engine::Seconds(0.1);
    co_await WaitForPopUps();
}

// The new spins are added before the check, so winning more on the last free spin prolongs the
// series instead of ending it.
void SlotController::SettleFreeSpins(int wonSpins) {
    controls->AddFreeSpins(wonSpins);
    playFreeSpins = controls->AutoPlayFreeSpins() && controls->HasFreeSpin();
    if (isFreeSpin && !playFreeSpins) EndFreeGamesEvent.Raise();
}

Runlet SlotController::ShowWin() {
    const int spin = m_SpinNumber;
    // Reset before the show starts, since its completion sets the flag. The wait also ends on a
    // new spin, because that cancels the show and the completion may then not come.
    m_WasWinShown = false;
    winController->WinSymbolShow(
        winLineFlashing == WinLineFlashing::Sequenced,
        {.line = [](const WinData& win) { engine::Log::Info("lineWin : {0}", win.ToString()); },
         .completion = [this] { m_WasWinShown = true; }});
    while (!m_WasWinShown && spin == m_SpinNumber) co_await engine::Seconds(0.2);
}

}
