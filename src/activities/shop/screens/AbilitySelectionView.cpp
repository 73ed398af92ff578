/*
 * Offers a list of powers and hands the picked one back to the screen that opened it. The
 * controller fills `Abilities` from its context, and the view reads that list in its own OnShow,
 * so it must be filled by then. A click on a control reaches OnControlSelected, which calls
 * `Selected` for a power that can be picked; the controller passes the ID to the context and goes
 * back.
 */
#include "activities/shop/screens/AbilitySelectionView.h"

#include "activities/shop/screens/ArrowKeys.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/TextColors.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/input/InputActions.h"
#include "world/abilities/summons/AbilityTentaclesEscape.h"

ENGINE_DESCRIBE(App::AbilitySelectionView) {
    ENGINE_FIELD(blueprint);
    ENGINE_FIELD(list);
    ENGINE_FIELD(textEmptyMessage);
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(autoScroll);
}

ENGINE_DESCRIBE(App::AbilitySelectionViewController) {}

namespace App {

using engine::Color, engine::Ref;

// Controls are generated before SetData, which uses the index of an ability to select a control
// and so needs at least as many controls as abilities.
void AbilitySelectionView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    TryGenerateControls();
    SetData();
    autoScroll->RefreshSelectableButtons(true);
}

void AbilitySelectionView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(buttonClose, Close);
    inputs.OnClick(m_input->No, Close);
    inputs.OnClick(m_input->Yes, [this] { SelectItem(); });
    // Both sticks move the selection, so the left one ignores arrow keys; otherwise one press
    // would move two entries.
    for (const auto& [way, step] : {std::pair{Axes2UsedDirection::Down, 1}, {Axes2UsedDirection::Up, -1}}) {
        const auto move = [this, step] { MoveSelection(step); };
        inputs.OnStick(m_input->Joystick, way, UnlessArrowKey(move));
        inputs.OnStick(m_input->RightJoystick, way, move);
    }
}

void AbilitySelectionView::TryGenerateControls() {
    while (items.Count() < Abilities.Count())
        items.Add(blueprint->Instantiate(list)->FindComponent<AbilityItemControl>())
            ->Initialize({this, &AbilitySelectionView::OnControlSelected});
}

// Walks the controls, not the abilities, so leftovers of a longer offer are emptied and hidden:
// with five controls and three powers, controls 3 and 4 go.
void AbilitySelectionView::SetData() {
    for (int i = 0; i < items.Count(); ++i) {
        const bool isOffered = i < Abilities.Count();
        items[i]->SetData(isOffered ? Abilities[i] : AbilityData{});
        items[i]->Sceneling()->SetActive(isOffered);
    }
    textEmptyMessage->SetActive(Abilities.IsEmpty());
    idx_item = 0;
    MoveSelection(0);
}

void AbilitySelectionView::MoveSelection(int step) {
    if (Abilities.IsEmpty()) return;
    // Adding the count keeps a step up from going negative: with four powers, up from 0 gives (0 -
    // 1 + 4) % 4 = 3.
    idx_item = (idx_item + step + Abilities.Count()) % Abilities.Count();
    autoScroll->ButtonSelected(items[idx_item]->ButtonRect());
    items[idx_item]->Button()->Select();
}

void AbilitySelectionView::SelectItem() {
    if (!Abilities.IsEmpty()) items[idx_item]->Button()->Click();
}

void AbilitySelectionView::OnControlSelected(const Ref<AbilityItemControl>& control) {
    constexpr int NeedsTentaclesText = 4197;
    const AbilityData data = control->Data();
    if (data.CanSelect)
        Selected(data.AbilityID);
    else if (data.AbilityID == AbilityTentaclesEscape::ESCAPE_ABILITY_ID)
        ServiceLocator::SendMessage(
            MessageID::GUI::ShowText, this,
            LocalizationManager::Instance().GetColoredText(NeedsTentaclesText, TextColors::Refusal));
}

void AbilitySelectionViewController::OnInitialize() {
    BaseController::OnInitialize();
    view->Selected = [this](const std::string& abilityID) { OnAbilitySelected(abilityID); };
    view->Close = [this] { viewsManager->BackNestedView(); };
}

void AbilitySelectionViewController::OnShow(bool) {
    view->Abilities.Clear();
    if (context) context->GetAbilityData(view->Abilities);
}

void AbilitySelectionViewController::OnAbilitySelected(const std::string& abilityID) {
    context->Select(abilityID);
    viewsManager->BackNestedView();
}

}
