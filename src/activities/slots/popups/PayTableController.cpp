/*
 * Fills the rules window and turns its pages. On opening, it can build a picture of every pay line
 * of the current slot, in which PayLineHelper makes a row of cells for each row of the reels and
 * colours those on the line. The page buttons go through Turn, which wraps around at both ends.
 */
#include "activities/slots/popups/PayTableController.h"
#include "activities/slots/machine/SlotController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Slots::PayLineHelper) {
    ENGINE_FIELD(imagePanel);
    ENGINE_FIELD(Line);
}
ENGINE_DESCRIBE(App::Slots::PayTableController) {
    ENGINE_FIELD(tabs);
    ENGINE_FIELD(payLineHelperBlueprint);
    ENGINE_FIELD(payLinesGridParent);
    ENGINE_FIELD(createPayLinesAuto);
    type.Operation("NextTab_Click", &App::Slots::PayTableController::NextTab_Click);
    type.Operation("PrevTab_Click", &App::Slots::PayTableController::PrevTab_Click);
}

namespace App::Slots {

void PayLineHelper::Create(const LineBehavior& line, const List<Ref<SlotGroupBehavior>>& reels) {
    size_t rows = 0;
    // Reels may differ in length. The longest sets the number of rows, and a shorter one shows the
    // background colour below its end.
    for (const auto& reel : reels) rows = std::max(rows, reel->rayCasters.size());
    for (size_t row = 0; row < rows; ++row) {
        List<engine::Color> colors;
        // Entry i of the line is its cell on reel i, so a line may not have more entries than
        // there are reels. If the entry is at index 2 of its reel, the cell is lit in row 2 only.
        for (size_t i = 0; i < line.rayCasters.size(); ++i)
            colors.Add(reels[i]->rayCasters.IndexOf(line.rayCasters[i]) == int(row) ? line.lineInfoColor
                                                                                    : line.lineInfoBGColor);
        CreateRow(colors);
    }
}

void PayLineHelper::CreateRow(const List<engine::Color>& colors) {
    const Node row = Line->Instantiate(Sceneling());
    for (const engine::Color color : colors)
        imagePanel->Instantiate(row)->FindComponent<engine::Image>()->SetColor(color);
}

void PayTableController::RefreshWindow() {
    if (createPayLinesAuto) CreatePayLinesInfo();
    SetActiveTab(currTabIndex);
}

void PayTableController::CreatePayLinesInfo() {
    const auto slot = SlotController::CurrentSlot;
    if (!slot) return;
    for (const auto& line : slot->winController->linesController->Lines())
        payLineHelperBlueprint->Instantiate(payLinesGridParent)
            ->FindComponent<PayLineHelper>()
            ->Create(*line, slot->slotGroupsBeh);
}

void PayTableController::SetActiveTab(int index) {
    // Without tabs the loop does not run, so the clamp is never reached with an upper bound of -1.
    for (int i = 0; i < tabs.Count(); ++i) tabs[size_t(i)]->SetActive(i == std::clamp(index, 0, tabs.Count() - 1));
}

void PayTableController::Turn(int pages) {
    if (tabs.IsEmpty()) return;
    // Adding the count keeps the remainder from going negative: with 4 tabs, back from 0 gives (0
    // - 1 + 4) % 4 = 3.
    currTabIndex = (currTabIndex + pages + tabs.Count()) % tabs.Count();
    SetActiveTab(currTabIndex);
}

}
