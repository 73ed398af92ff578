#include "activities/slots/popups/PayTableController.h"
#include "activities/slots/machine/SlotController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Slots::PayLineHelper) {
    ENGINE_FIELD(m_CellSize);
    ENGINE_FIELD(m_Gap);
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
    for (size_t reel = 0; reel < line.rayCasters.size(); ++reel) {
        const auto& cells = reels[reel]->rayCasters;
        for (size_t row = 0; row < cells.size(); ++row) {
            const Vector2 at{float(reel) - float(reels.Count() - 1) / 2, float(cells.Count() - 1) / 2 - float(row)};
            AddPicture(Sceneling(), at * (m_CellSize + m_Gap), {m_CellSize, m_CellSize},
                       cells[row] == line.rayCasters[reel] ? line.lineInfoColor : line.lineInfoBGColor);
        }
    }
}

void PayTableController::RefreshWindow() {
    if (createPayLinesAuto) CreatePayLinesInfo();
    SetActiveTab(currTabIndex);
}

void PayTableController::CreatePayLinesInfo() {
    const auto slot = SlotController::CurrentSlot;
    for (const auto& line : slot->winController->linesController->Lines())
        payLineHelperBlueprint->Instantiate(payLinesGridParent)
            ->FindComponent<PayLineHelper>()
            ->Create(*line, slot->slotGroupsBeh);
}

void PayTableController::SetActiveTab(int index) {
    for (int i = 0; i < tabs.Count(); ++i) tabs[size_t(i)]->SetActive(i == std::clamp(index, 0, tabs.Count() - 1));
}

void PayTableController::Turn(int pages) {
    if (tabs.IsEmpty()) return;
    currTabIndex = (currTabIndex + pages + tabs.Count()) % tabs.Count();
    SetActiveTab(currTabIndex);
}

}
