/*
 * Lets the player choose a deposit, assign miners to it, and go on to hiring or selling. The view
 * raises callbacks that its controller fills in during initialisation. When a deposit is picked,
 * the controller writes the id back into selectedDepositId and passes it to the deposit manager,
 * and the view's next refresh sees the variable as dirty and marks the row again. An id of -1
 * stands for no selection. Messages about digging, cooldowns, contracts and collapses keep the
 * rows current in between.
 */
#include "activities/mining/screens/BoringManagerView.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/world/DepositManager.h"
#include "activities/quests/tutorials/TutorialIDs.h"
#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelperManager.h"

ENGINE_DESCRIBE(App::BoringManagerView) {
    ENGINE_FIELD(sellButton);
    ENGINE_FIELD(minerCountText);
    ENGINE_FIELD(depositControlBlueprint);
    ENGINE_FIELD(depositList);
    ENGINE_FIELD(depositsEmptyMessage);
    ENGINE_FIELD(depositsCategoryBg);
    ENGINE_FIELD(minersCategoryBg);
    ENGINE_FIELD(categorySelectedColor);
    ENGINE_FIELD(categoryDefaultColor);
    ENGINE_FIELD(sellHint);
    ENGINE_FIELD(hireHint);
}
ENGINE_DESCRIBE(App::BoringManagerViewController) {}

namespace App {

using engine::Payload;

void BoringManagerView::OnInitialize() {
    MinerAssignmentView::OnInitialize();
    m_Deposits.Create(depositControlBlueprint, depositList,
                      [this](const DepositSavePtr& deposit) { SelectDeposit(deposit); });
    // Unlike the messages registered through WhileShown, this one must also arrive while the view
    // is hidden: the selected id outlives hiding and would go on naming a collapsed deposit.
    ServiceLocator::SubscribeMessage(MessageID::BoringGame::Collapse, this, &BoringManagerView::OnCollapse);
    const auto refreshDepositData = [this](const Payload& sender) {
        if (const auto row = m_Deposits.Find(sender.As<DepositSaveEntity>()->shared_from_this())) row->RefreshData();
    };
    WhileShown(MessageID::BoringGame::Mine, refreshDepositData);
    WhileShown(MessageID::BoringGame::CooldownConsume, refreshDepositData);
    WhileShown(MessageID::BoringGame::ContractEnd, [this](const Payload&) { OnContractEnd(); });
}

void BoringManagerView::OnShow(bool resume) {
    MinerAssignmentView::OnShow(resume);
    // The count is taken from the miner rows, not from the save, so it is right only once those
    // rows have been filled.
    minerCountText->SetText(MiningTexts::Count(m_Miners.Rows().Count(), BoringGameSettings::MinerCountMax));
    SetData();
    // Looked up after SetData, which may just have chosen a deposit. With no selected row the
    // focus starts on the hire button.
    const auto row = m_Deposits.Find(SelectedDeposit());
    SelectFirst(row ? row->Button() : hireButton);
}

void BoringManagerView::OnRegisterInputs() {
    MinerAssignmentView::OnRegisterInputs();
    inputs.OnClick(sellButton, Sell);
    // One key serves both lists. The flag is read at the moment of the press, so the key follows
    // the focus without being registered again.
    inputs.OnClick(m_input->AltGUI2, [this] { depositsSelected ? Sell() : Hire(); });
    RefreshCategories();
}

void BoringManagerView::FollowStepBetweenLists() const {
    const auto& focus = engine::EventSystem::Selected();
    // A mouse click already names its exact target, so only steps made by other input are
    // redirected.
    if (!m_Focus || !focus || InputHelperManager::WasMouseClick()) return;
    if (m_Focus->FindInParents<MinerControlItem>() && focus->FindInParents<DepositControlItem>())
        m_Deposits.Focus(SelectedDeposit());
    else if (m_Focus->FindInParents<DepositControlItem>() && focus->FindInParents<MinerControlItem>())
        SelectFirstMiner();
}

void BoringManagerView::OnRefresh(bool force) {
    // Comes before the base refresh because it compares m_Focus, the focus remembered so far, with
    // what the event system has selected now.
    FollowStepBetweenLists();
    MinerAssignmentView::OnRefresh(force);
    if (VarIsDirty(selectedDepositId)) RefreshSelection();
    if (bool(m_Deposits.Focused()) != depositsSelected) RefreshCategories();
}

void BoringManagerView::RefreshCategories() {
    // Focus that lies on no deposit row counts as being on the miners' side, even when it is on a
    // button.
    depositsSelected = bool(m_Deposits.Focused());
    depositsCategoryBg->SetColor(depositsSelected ? categorySelectedColor : categoryDefaultColor);
    minersCategoryBg->SetColor(depositsSelected ? categoryDefaultColor : categorySelectedColor);
    MiningTexts::ShowHint(sellHint, depositsSelected);
    MiningTexts::ShowHint(hireHint, !depositsSelected);
}

DepositSavePtr BoringManagerView::SelectedDeposit() const {
    const auto deposit = Deposits()->FindDepositById(SelectedDepositId());
    return deposit ? deposit->DepositSave() : nullptr;
}

void BoringManagerView::SetData() {
    const auto& deposits = BoringUtils::Save().DepositSaves;
    m_Deposits.SetControlsData(deposits, depositsEmptyMessage);
    RefreshScrolling();
    RefreshSelection();
    // Selecting goes through the controller, which sets the id. That makes the variable dirty, so
    // the mark drawn above for no selection is replaced at the next refresh. The line below looks
    // the deposit up again and therefore scrolls to the new choice.
    if (SelectedDepositId() < 0 && !deposits.IsEmpty()) SelectDeposit(deposits.First());
    m_Deposits.MoveSelectedIntoView(SelectedDeposit());
}

void BoringManagerView::RefreshSelection() {
    m_Deposits.Mark(SelectedDeposit());
    MinerAssignmentView::RefreshSelection();
}

void BoringManagerView::RefreshControlItems() {
    m_Deposits.RefreshData();
    MinerAssignmentView::RefreshControlItems();
}

void BoringManagerView::DoAction() {
    if (const auto row = m_Deposits.Focused()) return row->OnAction();
    MinerAssignmentView::DoAction();
}

void BoringManagerView::OnCollapse(const Payload& sender, const Payload&) {
    // Must precede SetData, which picks a deposit only when the id is negative. If deposit 4 is
    // selected and collapses, the id becomes -1 and SetData moves on to the first deposit in the
    // save. If the view is hidden, the id stays -1 until the next show.
    if (sender.As<DepositSaveEntity>()->DepositId == SelectedDepositId()) selectedDepositId.SetValue(-1);
    if (!IsActiveAndEnabled()) return;
    Deposits()->ClearAssignmentHashSets();
    SetMinersData();
    SetData();
}

void BoringManagerViewController::OnInitialize() {
    BaseController::OnInitialize();
    depositManager = ServiceLocator::Get<DepositManager>();
    view->SelectDeposit = [this](const DepositSavePtr& deposit) { SelectDeposit(deposit); };
    view->Assign = [this] { depositManager->AssignSelectedMiners(); };
    view->Hire = [this] { viewsManager->ShowNestedView(PanelType::BoringHire); };
    view->Sell = [this] { viewsManager->ShowNestedView(PanelType::BoringSell, selectedDepositTypeId); };
    view->Close = [this] { OnClose(); };
}

void BoringManagerViewController::OnShow(bool) {
    depositManager->SelectDeposit(view->selectedDepositId.Value());
    const BoringGameSaveEntity& save = BoringUtils::Save();
    // Judged by the first deposit alone: starting at 500 with 480 remaining means something has
    // been dug, while 500 of 500 does not.
    const bool hasOre = !save.DepositSaves.IsEmpty() &&
                        save.DepositSaves.First()->RemainingAmount < save.DepositSaves.First()->StartingAmount;
    if (hasOre && save.HasTutorialStep(TutorialState::Blasted) && save.HasTutorialStep(TutorialState::Hired) &&
        !save.HasTutorialStep(TutorialState::Sold))
        ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, TutorialIDs::Boring::SELL_MINERAL3);
}

void BoringManagerViewController::SelectDeposit(const DepositSavePtr& deposit) {
    // Picking the selected deposit again changes nothing, so the miners already gathered for
    // assignment are kept. A different deposit clears them below.
    if (deposit->DepositId == view->selectedDepositId.Value()) return;
    view->selectedDepositId.SetValue(deposit->DepositId);
    depositManager->SelectDeposit(deposit->DepositId);
    selectedDepositTypeId = deposit->MineralTypeID;
    depositManager->ClearAssignmentHashSets();
    view->RefreshAssignButton();
}

void BoringManagerViewController::DeselectAllDeposits() {
    view->selectedDepositId.SetValue(-1);
    depositManager->ClearAssignmentHashSets();
    view->RefreshControlItems();
}

void BoringManagerViewController::OnClose() {
    viewsManager->BackNestedView();
    if (!BoringUtils::Save().IsTutorialCompleted())
        ServiceLocator::SendMessage(MessageID::Tutorials::CloseTutorialView, this);
}

}
