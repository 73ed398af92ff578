#pragma once
#include "activities/slots/machine/LinesController.h"
#include "activities/slots/popups/GuiController.h"

namespace App::Slots {

/// The picture of one pay line: a grid with the line's cells lit.
class PayLineHelper final : public engine::Component {
    ENGINE_TYPE(PayLineHelper)
public:
    void Create(const LineBehavior& line, const List<Ref<SlotGroupBehavior>>& reels);

private:
    void CreateRow(const List<engine::Color>& colors);

    Held<Blueprint> imagePanel, Line; ///< a cell and a row
};

/// The pages of a game's rules.
class PayTableController final : public PopUpsController {
    ENGINE_TYPE(PayTableController)
public:
    void SetActiveTab(int index);
    void NextTab_Click() { Turn(1); }
    void PrevTab_Click() { Turn(-1); }

private:
    void RefreshWindow() override;
    void CreatePayLinesInfo();
    void Turn(int pages);

    List<Node> tabs;
    Held<Blueprint> payLineHelperBlueprint;
    Node payLinesGridParent;
    bool createPayLinesAuto = false;
    int currTabIndex = 0;
};

}
