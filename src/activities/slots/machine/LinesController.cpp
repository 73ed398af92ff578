#include "activities/slots/machine/LinesController.h"
#include "activities/slots/machine/SlotController.h"
#include "activities/slots/machine/SlotControls.h"
#include "activities/slots/machine/SlotLineRenderer.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Slots::LineButtonBehavior) {
    ENGINE_FIELD(normalSprite);
    ENGINE_FIELD(pressedSprite);
}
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

void LineBehavior::InitStart(const Ref<LinesController>& controller) {
    linesController = controller;
    m_Renderer = controller->slotLineRendererBlueprint->Instantiate(Sceneling())->FindComponent<SlotLineRenderer>();
    List<Vector2> path;
    for (const auto& cell : rayCasters) {
        const Vector3 point = Sceneling()->PointToLocal(cell->Sceneling()->Position());
        path.Add({point.x, point.y});
    }
    m_Middle = (path.First() + path.Last()) * 0.5f;
    m_Renderer->Create(path, lineInfoColor);
    LineButton = FindInChildren<LineButtonBehavior>();
    if (LineButton)
        LineButton->PointerDownEvent.Add(this,
                                         [this](const TouchPadEventArgs&) { linesController->LineButton_Click(this); });
}

void LineBehavior::Select(bool burn, float delay) {
    m_IsSelected = true;
    if (LineButton) LineButton->Refresh(true);
    if (burn)
        m_Renderer->LineBurn(delay);
    else
        SetLineVisible(true);
}

void LineBehavior::DeSelect() {
    m_IsSelected = false;
    if (LineButton) LineButton->Refresh(false);
    SetLineVisible(false);
}

void LineBehavior::FindWin(const List<PayLine>& payTable) {
    win.reset();
    List<int> shown;
    for (const auto& cell : rayCasters) shown.Add(cell->GetSymbol()->IconID());
    const PayLine* best = FindBestPayLine(payTable, shown);
    if (!best) return;
    win = WinData{*best, {}, best->LineEvent};
    for (size_t i = 0; i < rayCasters.size(); ++i)
        if (best->line[i] != PayLine::Any) win->symbols.Add(rayCasters[i]->GetSymbol());
}

void LineBehavior::LineFlashing(bool isOn) {
    m_Renderer->LineFlashing(isOn);
    if (isOn && !m_WinText && linesController->showWinText && linesController->winTextBlueprint) {
        // Beside the controller, so that it is drawn over the reels.
        const Node text = linesController->winTextBlueprint->Instantiate(linesController->Sceneling()->Parent());
        text->SetPosition(Sceneling()->PointToWorld({m_Middle.x, m_Middle.y, 0}));
        m_WinText = text->FindComponent<engine::Text>();
    }
    SetShown(m_WinText, isOn);
    SetTextString(m_WinText, std::to_string(WonCoins()));
}

void LineBehavior::SetLineVisible(bool isVisible) { m_Renderer->SetLineVisible(isVisible); }

void LinesController::Initialize(const Ref<SlotController>& machine) {
    slot = machine;
    slot->controls->ChangeSelectedLinesEvent.Add(this, &LinesController::ChangeSelectedLinesHandler);
    if (createAllPossibleLines) CreateRCCombos();
    m_Lines = AllBelow<LineBehavior>(Sceneling());
    std::ranges::stable_sort(m_Lines.Span(), {}, [](const auto& line) { return line->number; });
    for (const auto& line : m_Lines) line->InitStart(this);
    if (selectAllLines)
        SelectAllLines(burnLinesAtStart);
    else
        SelectFirstLine(burnLinesAtStart);
}

void LinesController::CreateRCCombos() {
    for (const auto& authored : AllBelow<LineBehavior>(Sceneling())) authored->Sceneling()->Destroy();
    List<int> cellCounts;
    for (const auto& reel : slot->slotGroupsBeh) cellCounts.Add(reel->rayCasters.Count());
    int number = 0;
    ForEachCombination(cellCounts, [&](const List<int>& cells) {
        const auto rect =
            engine::RectTransform::Create("Line " + std::to_string(++number), FindComponent<engine::RectTransform>());
        const auto line = rect->Sceneling()->AddComponent<LineBehavior>();
        line->number = number;
        for (size_t i = 0; i < cells.size(); ++i)
            line->rayCasters.Add(slot->slotGroupsBeh[i]->rayCasters[size_t(cells[i])]);
    });
}

void LinesController::SelectAllLines(bool burn) {
    if (createAllPossibleLines && slot->controls->AnyLineSelected()) return;
    slot->controls->SetSelectedLinesCount(LinesCount(), burn);
}

void LinesController::SelectFirstLine(bool burn) { slot->controls->SetSelectedLinesCount(1, burn); }

void LinesController::LineButton_Click(const Ref<LineBehavior>& line) {
    if (line->LineButton && line->LineButton->IsInteractable())
        slot->controls->SetSelectedLinesCount(line->number - (line->IsSelected() ? 1 : 0), true);
}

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
