/*
 * Binds the common inputs of the mining screens and runs the list of miners that can be assigned
 * to a deposit. Showing the assignment screen drops pending marks and loads one row per saved
 * miner; later events refresh those rows in place. The pending marks live in DepositManager, so
 * they are cleared whenever the list starts afresh. The initSort flag is lowered at the same
 * moments and lets exactly one following selection refresh reorder the rows.
 */
#include "activities/mining/screens/MiningView.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/world/DepositManager.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/EventSystem.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelperManager.h"

ENGINE_DESCRIBE(App::MiningView) { ENGINE_FIELD(closeButton); }
ENGINE_DESCRIBE(App::MinerAssignmentView) {
    ENGINE_FIELD(assignButton);
    ENGINE_FIELD(hireButton);
    ENGINE_FIELD(minerControlBlueprint);
    ENGINE_FIELD(minerList);
    ENGINE_FIELD(minersEmptyMessage);
}

namespace App {

using engine::EventSystem;
using engine::MoveDirection;

engine::Ref<DepositManager> MiningView::Deposits() { return ServiceLocator::Get<DepositManager>(); }

void MiningView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    Bind(closeButton, m_input->No, Close);
    // The arrow keys also drive this stick, but they move the selection by themselves.
    for (const auto& [stick, move] : {std::pair{Axes2UsedDirection::Down, MoveDirection::Down},
                                      {Axes2UsedDirection::Up, MoveDirection::Up},
                                      {Axes2UsedDirection::Left, MoveDirection::Left},
                                      {Axes2UsedDirection::Right, MoveDirection::Right}})
        inputs.OnStick(m_input->RightJoystick, stick, [direction = move] {
            if (InputHelperManager::IsGamepad()) EventSystem::Move(direction);
        });
}

// A confirm press on the selected button can arrive both as its click and as the input. The click
// notes the frame, and the input then does nothing in that frame, so the action does not run
// twice. For confirm, a selected active object that is not a list row counts as taken and
// suppresses the action; with a row selected, or with any other input, the action runs.
void MiningView::Bind(const Button& button, ButtonAction& input, const Action& action) {
    inputs.OnClick(button, [this, action] {
        m_PressedFrame = engine::Time::Frame();
        action();
    });
    // The confirm key also presses whatever is selected: if another action's button is selected, that one runs.
    inputs.OnClick(input, [this, action, isConfirm = &input == &m_input->Yes] {
        if (m_PressedFrame == engine::Time::Frame()) return; // that button may have moved the selection since
        const auto& selected = EventSystem::Selected();
        const bool isTaken = selected && selected->IsActive() && !selected->FindComponent<ControlItemBase>();
        if (!isConfirm || !isTaken) action();
    });
}

// Has to follow a change in the set of rows, so that the scrolling lists know the new buttons.
void MiningView::RefreshScrolling() const {
    engine::List<engine::Ref<AutoScrollToSelectedButton>> lists;
    Sceneling()->FindAllInChildren(lists);
    for (const auto& list : lists) list->RefreshSelectableButtons(true);
}

// These subscriptions are made once and also fire while the screen is hidden, so both handlers
// check that it is active. The pool must be created before any of them can touch the rows.
void MinerAssignmentView::OnInitialize() {
    MiningView::OnInitialize();
    m_Miners.Create(minerControlBlueprint, minerList);
    minerFilterButtons = FindComponent<MinerFilterButtons>();
    minerFilterButtons->ClearAndRefreshMinerSelection = [this] { ClearAndRefreshMinerSelection(); };
    Deposits()->BeforeMinersReasigned.Add(this, [this] { BeforeMinersReasigned(); });
    Deposits()->OnMinersReasigned.Add(this, [this] {
        if (IsActiveAndEnabled()) RefreshControlItems();
    });
}

// A marked miner may be the one whose contract ended, so all marks are dropped before the rows are
// redrawn.
void MinerAssignmentView::OnContractEnd() {
    Deposits()->ClearAssignmentHashSets();
    RefreshControlItems();
}

void MinerAssignmentView::OnShow(bool resume) {
    MiningView::OnShow(resume);
    Deposits()->ClearAssignmentHashSets();
    SetMinersData();
}

void MinerAssignmentView::OnRegisterInputs() {
    MiningView::OnRegisterInputs();
    inputs.OnClick(assignButton, Assign);
    inputs.OnClick(hireButton, Hire);
    minerFilterButtons->AddListeners(inputs);
    // On a keyboard this action is the arrow that moves the selection, which must not rehire anybody.
    inputs.OnClick(m_input->DPadUp, [this] {
        if (!InputHelperManager::IsGamepad() || !m_Focus || !m_Focus->FindComponent<ControlItemBase>()) return;
        // Selecting the row also makes it the focused one, which is how DoAction finds it.
        EventSystem::Select(m_Focus); // the same press has already moved the selection up
        DoAction();
    });
}

// Remembers the selection so that the DPadUp handler can return to the row that was focused before
// the press.
void MinerAssignmentView::OnRefresh(bool) { m_Focus = EventSystem::Selected(); }

void MinerAssignmentView::SetMinersData() {
    initSort = false;
    m_Miners.SetControlsData(BoringUtils::Save().MinerSaves, minersEmptyMessage);
    RefreshScrolling();
}

void MinerAssignmentView::DoAction() {
    if (const auto row = m_Miners.Focused()) row->OnAction();
}

// A deposit id of -1 tells the manager that nothing can be assigned at present.
void MinerAssignmentView::RefreshAssignButton() {
    Deposits()->RefreshAssignButton(assignButton->FindComponent<engine::Image>(), m_Miners.Rows().Count(),
                                    CanAssign() ? SelectedDepositId() : -1);
}

// The exchange sorts on the first call after initSort was lowered and not on later ones. A refresh
// after miners were reassigned therefore leaves the rows where the player saw them.
void MinerAssignmentView::RefreshSelection() {
    MinerControlItem::RefreshSelection(m_Miners.Rows(), *minerFilterButtons, SelectedDepositId(),
                                       !std::exchange(initSort, true));
    minerFilterButtons->RefreshButtonColors();
    RefreshAssignButton();
}

void MinerAssignmentView::RefreshControlItems() {
    m_Miners.RefreshData();
    RefreshSelection();
}

// The marks go first, because the tint and the assign button should reflect the cleared state. The
// first miner is selected last, once filter and sort have settled which row that is.
void MinerAssignmentView::ClearAndRefreshMinerSelection() {
    initSort = false;
    Deposits()->ClearAssignmentHashSets();
    RefreshSelection();
    SelectFirstMiner();
}

// Searches the list object instead of the pool, whose order does not follow the sorting. With no
// row found, the hire button takes the selection.
void MinerAssignmentView::SelectFirstMiner() const {
    const auto row = minerList->FindInChildren<MinerControlItem>();
    SelectFirst(row ? row->Button() : hireButton);
}

// Under the idle or assigned filter, a reassigned miner's row can vanish along with the gamepad's
// focus, so the focus moves off it beforehand. Down is tried first, and Up only if Down changed
// nothing, as on the last row. If neither moved it, the first miner is selected.
void MinerAssignmentView::BeforeMinersReasigned() const {
    if (!IsActiveAndEnabled() || !InputHelperManager::IsGamepad() || minerFilterButtons->ShowAllMiners()) return;
    const auto before = EventSystem::Selected();
    for (const MoveDirection direction : {MoveDirection::Down, MoveDirection::Up})
        if (EventSystem::Selected() == before) EventSystem::Move(direction);
    if (EventSystem::Selected() == before) SelectFirstMiner();
}

}
