/*
 * Scores the window after a spin, adds up the prizes and plays the show of the wins.
 * SearchWinSymbols stores the line and scatter wins and HasAnyWinn adds the jackpot; totals,
 * events and effects read these stored results, so the search has to come first. The show is a
 * runlet that goes through lines, scatter and jackpot in turn until WinShowCancel. SearchWinCalc
 * is a separate path that reads the ids set on the cells and keeps its results in fields of its
 * own.
 */
#include "activities/slots/machine/WinController.h"
#include "activities/slots/bonus/SlotEvents.h"
#include "activities/slots/machine/SlotController.h"
#include "engine/core/Describe.h"

#include <ranges>

ENGINE_DESCRIBE(App::Slots::WinController) {
    ENGINE_FIELD(linesController);
    ENGINE_FIELD(winTag);
    ENGINE_FIELD(lineWinShowTime);
}

namespace App::Slots {

namespace {

void AddPrize(SlotPrize& total, const SlotPrize& win) {
    total.pay += win.pay;
    total.freeSpins += win.freeSpins;
    // Multipliers combine by product, so wins of 2 and 3 make 6. A multiplier of 0 would wipe out
    // the product, so it counts as 1.
    total.payMult *= std::max(win.payMult, 1);
    total.freeSpinsMult *= std::max(win.freeSpinsMult, 1);
}

}

WinController::Tiles WinController::WindowTiles() const {
    Tiles tiles;
    for (const auto& reel : slot->slotGroupsBeh)
        for (const auto& cell : reel->rayCasters)
            if (const auto tile = cell->GetSymbol()) tiles.Add(tile);
    return tiles;
}

List<Ref<LineBehavior>> WinController::WinningLines() const {
    auto lines = linesController->Lines();
    lines.RemoveAll([](const auto& line) { return !line->IsWinningLine(); });
    return lines;
}

void WinController::SearchWinSymbols() {
    // A line that isn't selected is skipped, and a result it already holds is left as it is.
    for (const auto& line : linesController->Lines())
        if (line->IsSelected()) line->FindWin(slot->payTableFull);
    scatterWinSymbols.Clear();
    Tiles onReel;
    // `onReel` is refilled for each reel, so its tiles are collected before the next call.
    for (const auto& reel : slot->slotGroupsBeh)
        if (reel->HasSymbolInAnyRayCaster(slot->scatter_id, onReel)) scatterWinSymbols.AddRange(onReel);
    scatterWin.reset();
    // Scatter tiles that don't pay are dropped from the list, since WinEffectsShow puts particles
    // on whatever is in it.
    const ScatterPay* pay = FindScatterPay(slot->scatterPayTable, scatterWinSymbols.Count());
    if (pay && slot->useScatter)
        scatterWin = WinData{*pay, scatterWinSymbols, pay->WinEvent};
    else
        scatterWinSymbols.Clear();
}

void WinController::SearchWinCalc() {
    m_LinesCalc = {};
    m_WinLinesCalc = 0;
    for (const auto& line : linesController->Lines()) {
        if (!line->Sceneling()->IsActive()) continue;
        line->FindWinCalc(slot->payTableFull);
        if (!line->IsWinningLineCalc()) continue;
        AddPrize(m_LinesCalc, *line->winCalc);
        ++m_WinLinesCalc;
    }
    int scatters = 0;
    for (const auto& reel : slot->slotGroupsBeh)
        for (const auto& cell : reel->rayCasters) scatters += cell->ID == slot->scatter_id;
    const ScatterPay* pay = FindScatterPay(slot->scatterPayTable, scatters);
    scatterWinCalc = pay && slot->useScatter ? WinDataCalc{*pay, scatters} : WinDataCalc{};
}

JackPotType WinController::GetJackPotWin() {
    jackPotWinSymbols.Clear();
    const Tiles window = WindowTiles();
    Tiles most;
    for (const auto& candidate : window) {
        // With -1 any symbol can make the jackpot. The largest group of equal tiles counts,
        // wherever they lie, and on a tie the group found first stays.
        if (slot->jp_symbol_id != -1 && candidate->IconID() != slot->jp_symbol_id) continue;
        Tiles same = window;
        same.RemoveAll([&](const auto& tile) { return tile->IconID() != candidate->IconID(); });
        if (same.Count() > most.Count()) most = same;
    }
    // Goes from the back of the list, so if a count is enough for several types, the one listed
    // last wins.
    for (const JackPotType type : JackPotTypes | std::views::reverse) {
        const int needed = slot->SymbolsForJackPot(type);
        // A need below 1 rules a type out; otherwise even an empty window would win it.
        if (needed < 1 || most.Count() < needed) continue;
        jackPotWinSymbols = most;
        return type;
    }
    return JackPotType::None;
}

bool WinController::HasAnyWinn(JackPotType& jackPot) {
    // Kept out of the condition below, where a line win would skip it and leave `jackPot` and the
    // jackpot tiles out of date.
    jackPot = GetJackPotWin();
    return GetWinLinesCount() > 0 || HasScatterWin() || jackPot != JackPotType::None;
}

SlotPrize WinController::Total() const {
    SlotPrize total;
    for (const auto& line : WinningLines()) AddPrize(total, *line->win);
    if (scatterWin) AddPrize(total, *scatterWin);
    return total;
}

void WinController::StartLineEvents() const {
    for (const auto& line : WinningLines()) SlotEvents::Run(line->win->winEvent);
}

void WinController::StartScatterEvent() const {
    if (scatterWin) SlotEvents::Run(scatterWin->winEvent);
}

void WinController::ResetLineWinning() {
    for (const auto& line : linesController->Lines()) line->ResetLineWinning();
}

void WinController::HideAllLines() {
    for (const auto& line : linesController->Lines()) {
        line->LineFlashing(false);
        line->SetLineVisible(false);
    }
}

void WinController::ShowSelectedLines(bool flashing) {
    for (const auto& line : linesController->Lines()) {
        line->SetLineVisible(line->IsSelected());
        line->LineFlashing(flashing && line->IsSelected());
    }
}

void WinController::WinEffectsShow(bool flashingLines, bool symbolParticles) {
    HideAllLines();
    // Particles are switched off here too, but just for lines that still count as winning, so
    // clear the effects before resetting the wins.
    for (const auto& line : WinningLines()) {
        line->SetLineVisible(flashingLines || symbolParticles);
        line->LineFlashing(flashingLines);
        line->ShowWinSymbolsParticles(symbolParticles);
    }
    for (const Tiles* tiles : {&scatterWinSymbols, &jackPotWinSymbols})
        for (const auto& tile : *tiles) tile->ShowParticles(symbolParticles, slot->particlesStars);
}

void WinController::WinSymbolShow(bool flashLine, WinShowCallbacks callbacks) {
    winLineFlashing = flashLine;
    // This doesn't stop a show that is already running, so cancel that one first.
    StartRunlet(WinSymbolShowContinuous(std::move(callbacks)));
}

Runlet WinController::WinSymbolShowContinuous(WinShowCallbacks callbacks) {
    co_await WinSymbolShowOnce(std::move(callbacks));
    for (;;) {
        // Without this wait, passes with nothing to show would return at once and the loop would
        // never give up control.
        co_await engine::NextFrame();
        co_await WinSymbolShowOnce({});
    }
}

Runlet WinController::WinSymbolShowOnce(WinShowCallbacks callbacks) {
    const float time = std::max(lineWinShowTime, 3.0f);
    for (const auto& line : WinningLines()) {
        if (winLineFlashing) line->LineFlashing(true);
        line->SetLineVisible(true);
        co_await line->LineWinPlay(winTag, time);
        if (winLineFlashing) line->LineFlashing(false);
        // Read after the wait, so the line's win must not be reset while the show runs.
        if (callbacks.line) callbacks.line(*line->win);
    }
    if (scatterWin) {
        co_await PlayWinAnimations(scatterWinSymbols, winTag, time);
        if (callbacks.scatter) callbacks.scatter(*scatterWin);
    }
    if (!jackPotWinSymbols.IsEmpty()) {
        co_await PlayWinAnimations(jackPotWinSymbols, winTag, time);
        if (callbacks.jackPot) callbacks.jackPot();
    }
    if (callbacks.completion) callbacks.completion();
}

void WinController::WinShowCancel() {
    // Comes first so that the show can't move on to the next win. PlayWinAnimations may be cut off
    // before its own clean-up, hence the removal below.
    StopAllRunlets();
    for (const auto& line : linesController->Lines()) line->LineWinCancel();
    for (const Tiles* tiles : {&scatterWinSymbols, &jackPotWinSymbols})
        for (const auto& tile : *tiles) tile->DestroyWinObject();
}

}
