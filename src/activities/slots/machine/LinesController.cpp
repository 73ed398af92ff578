/*
 * Builds or collects the lines across the window, keeps their selection in step with the controls,
 * and finds and shows what a line has won. `Initialize` must come first, as it gives the lines
 * their controller and renderer. A click does not select a line itself: it asks the controls for a
 * new count, and their event brings that count to `ChangeSelectedLinesHandler`, which selects the
 * lines up to it and drops the rest. `FindWin` stores a line's win, and the flashing, particles
 * and tile animations read it from there until it is reset or searched for again.
 */
#include "activities/slots/machine/LinesController.h"
#include "activities/slots/machine/SlotController.h"
#include "activities/slots/machine/SlotControls.h"
#include "activities/slots/machine/SlotLineRenderer.h"
#include "engine/core/Describe.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::Slots::LineButtonBehavior) {
    ENGINE_FIELD(normalSprite);
    ENGINE_FIELD(pressedSprite);
}
ENGINE_DESCRIBE(App::Slots::LineCreator) { ENGINE_FIELD(handlesPositions); }
ENGINE_DESCRIBE(App::Slots::LineBehavior) {
    ENGINE_FIELD(number);
    ENGINE_FIELD(rayCasters);
    ENGINE_FIELD(lineInfoColor);
    ENGINE_FIELD(lineInfoBGColor);
}
ENGINE_DESCRIBE(App::Slots::LinesController) {
    ENGINE_FIELD(slotLineRendererBlueprint);
    ENGINE_FIELD(winTextBlueprint);
    ENGINE_FIELD(showWinText);
    ENGINE_FIELD(createAllPossibleLines);
    ENGINE_FIELD(selectAllLines);
    ENGINE_FIELD(burnLinesAtStart);
    ENGINE_FIELD(burnDelay);
}

namespace App::Slots {

void LineButtonBehavior::Refresh(bool isSelected) {
    SetImageSprite(FindComponent<engine::Image>(), isSelected ? pressedSprite : normalSprite);
}

// Selecting, flashing and burning all go through the renderer made here, so this must run before
// any of them. A line without a button still works; it just can't be clicked.
void LineBehavior::InitStart(const Ref<LinesController>& controller) {
    linesController = controller;
    m_Renderer = controller->slotLineRendererBlueprint->Instantiate(Sceneling())->FindComponent<SlotLineRenderer>();
    m_Renderer->Create(*this);
    LineButton = FindInChildren<LineButtonBehavior>();
    if (LineButton)
        LineButton->PointerDownEvent.Add(this,
                                         [this](const TouchPadEventArgs&) { linesController->LineButton_Click(this); });
}

void LineBehavior::Select(bool burn, float delay) {
    m_IsSelected = true;
    if (LineButton) LineButton->Refresh(true);
    if (burn)
        LineBurn(true, delay);
    else
        SetLineVisible(true);
}

void LineBehavior::DeSelect() {
    m_IsSelected = false;
    if (LineButton) LineButton->Refresh(false);
    SetLineVisible(false);
}

// An empty cell counts as `Any` (-1). A pay line's real symbol never equals that, so such a cell
// fits only where the entry itself has `Any`.
void LineBehavior::FindWin(const List<PayLine>& payTable) {
    win.reset();
    List<int> shown;
    for (const auto& cell : rayCasters) {
        const auto tile = cell->GetSymbol();
        shown.Add(tile ? tile->IconID() : PayLine::Any);
    }
    const PayLine* best = FindBestPayLine(payTable, shown);
    if (!best) return;
    // The prize and the events are copied, so the win stays valid when the pay table is rebuilt.
    // Only tiles that the entry names are kept: {3, 3, 3, Any, Any} over tiles 3 3 3 7 1 keeps the
    // first three. None of them is null, as an empty cell can't match a named symbol.
    win = WinData{*best, {}, best->LineEvent};
    for (size_t i = 0; i < rayCasters.size(); ++i)
        if (best->line[i] != PayLine::Any) win->symbols.Add(rayCasters[i]->GetSymbol());
}

// Reads the ids written into the cells instead of the tiles on the reels, and keeps its result
// apart from `win`, so an analysis leaves the last spin's win alone.
void LineBehavior::FindWinCalc(const List<PayLine>& payTable) {
    List<int> shown;
    for (const auto& cell : rayCasters) shown.Add(cell->ID);
    winCalc.reset();
    if (const PayLine* best = FindBestPayLine(payTable, shown))
        winCalc = WinDataCalc{*best, best->line.Count() - int(std::ranges::count(best->line.Span(), PayLine::Any))};
}

void LineBehavior::LineFlashing(bool isOn) {
    m_Renderer->LineFlashing(isOn);
    // The text is made on the first flash and then reused; switching off a line that has never
    // flashed makes none.
    if (isOn && !m_WinText && linesController->showWinText && linesController->winTextBlueprint) {
        // Beside the controller, so that it is drawn over the reels.
        const Node text = linesController->winTextBlueprint->Instantiate(linesController->Sceneling()->Parent());
        // Halfway between the first and the last cell, whatever path the line takes between them.
        text->SetPosition((rayCasters.First()->Sceneling()->Position() + rayCasters.Last()->Sceneling()->Position()) *
                          0.5f);
        m_WinText = text->FindComponent<engine::Text>();
    }
    SetShown(m_WinText, isOn);
    SetTextString(m_WinText, std::to_string(WonCoins()));
}

void LineBehavior::SetLineVisible(bool isVisible) { m_Renderer->SetLineVisible(isVisible); }

void LineBehavior::LineBurn(bool burn, float delay, Callback completion) {
    m_Renderer->LineBurn(burn, delay, std::move(completion));
}

void LineBehavior::ShowWinSymbolsParticles(bool isOn) {
    if (!win) return;
    for (const auto& tile : win->symbols) tile->ShowParticles(isOn, linesController->Slot()->particlesStars);
}

Runlet LineBehavior::LineWinPlay(std::string tag, float time) {
    if (win) co_await PlayWinAnimations(win->symbols, std::move(tag), time);
}

void LineBehavior::LineWinCancel() {
    if (!win) return;
    for (const auto& tile : win->symbols) tile->DestroyWinObject();
}

void LinesController::Initialize(const Ref<SlotController>& machine) {
    slot = machine;
    // The selection at the end of this method reaches the lines only through this handler, so it
    // has to be added first.
    slot->controls->ChangeSelectedLinesEvent.Add(this, &LinesController::ChangeSelectedLinesHandler);
    if (createAllPossibleLines) CreateRCCombos();
    m_Lines = GetComponentsInChildrenSafe<LineBehavior>(Sceneling(), true);
    // A line's place in the list must follow its number, since the handler selects by place while
    // a click asks by number. Lines with equal numbers stay in the order they were found.
    std::ranges::stable_sort(m_Lines.Span(), {}, [](const auto& line) { return line->number; });
    for (const auto& line : m_Lines) line->InitStart(this);
    if (selectAllLines)
        SelectAllLines(burnLinesAtStart);
    else
        SelectFirstLine(burnLinesAtStart);
}

void LinesController::CreateRCCombos() {
    for (const auto& authored : GetComponentsInChildrenSafe<LineBehavior>(Sceneling(), true))
        authored->Sceneling()->Destroy();
    List<int> cellCounts;
    for (const auto& reel : slot->slotGroupsBeh) cellCounts.Add(reel->rayCasters.Count());
    int number = 0;
    for (ComboCounterT counter(cellCounts); counter.NextCombo();) {
        List<Ref<RayCaster>> cells;
        for (size_t i = 0; i < cellCounts.size(); ++i)
            cells.Add(slot->slotGroupsBeh[i]->rayCasters[size_t(counter.Combo()[i])]);
        CreateLine(cells, ++number);
    }
}

// The line goes below the controller, where the search in `Initialize` finds it. Its number and
// cells must be set by then, because sorting and the renderer use them.
void LinesController::CreateLine(const List<Ref<RayCaster>>& cells, int number) {
    const auto rect =
        engine::RectTransform::Create("Line " + std::to_string(number), FindComponent<engine::RectTransform>());
    const auto line = rect->Sceneling()->AddComponent<LineBehavior>();
    line->number = number;
    line->rayCasters = cells;
}

// With generated lines, a selection that the controls already hold is kept.
void LinesController::SelectAllLines(bool burn) {
    if (createAllPossibleLines && slot->controls->AnyLineSelected()) return;
    slot->controls->SetSelectedLinesCount(LinesCount(), burn);
}

void LinesController::SelectFirstLine(bool burn) { slot->controls->SetSelectedLinesCount(1, burn); }

void LinesController::LineButton_Click(const Ref<LineBehavior>& line) {
    if (line->LineButton && line->LineButton->IsInteractable())
        slot->controls->SetSelectedLinesCount(line->number - (line->IsSelected() ? 1 : 0), true);
}

// The selected lines are those at the front of the list. A count above the number of lines selects
// them all, and zero drops them all. Lines that were already on are selected again, so with `burn`
// they burn again too.
void LinesController::ChangeSelectedLinesHandler(int count, bool burn) {
    for (int i = 0; i < LinesCount(); ++i) {
        if (i < count)
            m_Lines[size_t(i)]->Select(burn, burnDelay);
        else
            m_Lines[size_t(i)]->DeSelect();
    }
}

void LinesController::SetControlActivity(bool isActive) {
    for (const auto& line : m_Lines)
        if (line->LineButton) line->LineButton->SetInteractable(isActive);
}

}
