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

WinController::Tiles WinController::WindowTiles() const {
    Tiles tiles;
    for (const auto& reel : slot->slotGroupsBeh)
        for (const auto& cell : reel->rayCasters) tiles.Add(cell->GetSymbol());
    return tiles;
}

List<Ref<LineBehavior>> WinController::WinningLines() const {
    auto lines = linesController->Lines();
    lines.RemoveAll([](const auto& line) { return !line->IsWinningLine(); });
    return lines;
}

void WinController::SearchWinSymbols() {
    for (const auto& line : linesController->Lines())
        if (line->IsSelected()) line->FindWin(slot->payTableFull);
    Tiles scatters = WindowTiles();
    scatters.RemoveAll([this](const auto& tile) { return tile->IconID() != slot->scatter_id; });
    scatterWin.reset();
    if (const ScatterPay* pay = FindScatterPay(slot->scatterPayTable, scatters.Count()); pay && slot->useScatter)
        scatterWin = WinData{*pay, scatters, pay->WinEvent};
}

JackPotType WinController::GetJackPotWin() {
    jackPotWinSymbols.Clear();
    const Tiles window = WindowTiles();
    Tiles most;
    for (const auto& candidate : window) {
        if (slot->jp_symbol_id != -1 && candidate->IconID() != slot->jp_symbol_id) continue;
        Tiles same = window;
        same.RemoveAll([&](const auto& tile) { return tile->IconID() != candidate->IconID(); });
        if (same.Count() > most.Count()) most = same;
    }
    for (const JackPotType type : JackPotTypes | std::views::reverse) {
        const int needed = slot->SymbolsForJackPot(type);
        if (needed < 1 || most.Count() < needed) continue;
        jackPotWinSymbols = most;
        return type;
    }
    return JackPotType::None;
}

bool WinController::HasAnyWinn(JackPotType& jackPot) {
    jackPot = GetJackPotWin();
    return GetWinLinesCount() > 0 || HasScatterWin() || jackPot != JackPotType::None;
}

SlotPrize WinController::Total() const {
    SlotPrize total;
    const auto add = [&](const SlotPrize& win) {
        total.pay += win.pay;
        total.freeSpins += win.freeSpins;
        total.payMult *= std::max(win.payMult, 1);
        total.freeSpinsMult *= std::max(win.freeSpinsMult, 1);
    };
    for (const auto& line : WinningLines()) add(*line->win);
    if (scatterWin) add(*scatterWin);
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

void WinController::WinEffectsShow(bool flashingLines, bool symbolParticles) {
    HideAllLines();
    Tiles tiles = jackPotWinSymbols;
    if (scatterWin) tiles.AddRange(scatterWin->symbols);
    for (const auto& line : WinningLines()) {
        line->SetLineVisible(flashingLines || symbolParticles);
        line->LineFlashing(flashingLines);
        tiles.AddRange(line->win->symbols);
    }
    for (const auto& tile : tiles) tile->ShowParticles(symbolParticles, slot->particlesStars);
}

void WinController::WinSymbolShow(bool flashLine, Callback completion) {
    StartRunlet(WinSymbolShowContinuous(flashLine, std::move(completion)));
}

Runlet WinController::WinSymbolShowContinuous(bool flashLine, Callback completion) {
    co_await WinSymbolShowOnce(flashLine);
    completion();
    for (;;) {
        co_await engine::NextFrame();
        co_await WinSymbolShowOnce(flashLine);
    }
}

Runlet WinController::WinSymbolShowOnce(bool flashLine) {
    for (const auto& line : WinningLines()) {
        if (flashLine) line->LineFlashing(true);
        line->SetLineVisible(true);
        co_await ShowTiles(line->win->symbols);
        if (flashLine) line->LineFlashing(false);
    }
    if (scatterWin) co_await ShowTiles(scatterWin->symbols);
    if (!jackPotWinSymbols.IsEmpty()) co_await ShowTiles(jackPotWinSymbols);
}

Runlet WinController::ShowTiles(Tiles tiles) {
    for (const auto& tile : tiles) tile->ShowWinBlueprint(winTag);
    co_await engine::Seconds(std::max(lineWinShowTime, 3.0f));
    for (const auto& tile : tiles) tile->DestroyWinObject();
}

void WinController::WinShowCancel() {
    StopAllRunlets();
    for (const auto& tile : WindowTiles()) tile->DestroyWinObject();
}

}
