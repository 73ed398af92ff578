#pragma once
#include "activities/mining/screens/MiningView.h"
#include "foundation/gui/PanelType.h"

namespace App {

/// The mine's hub: deposits and miners side by side.
class BoringManagerView final : public MinerAssignmentView {
    ENGINE_TYPE(BoringManagerView)
public:
    PanelType GetViewType() const override { return PanelType::BoringManager; }
    void RefreshSelection() override;
    void RefreshControlItems() override;

    IntVar selectedDepositId{-1}; ///< survives hiding
    Action Sell;
    std::function<void(const DepositSavePtr&)> SelectDeposit;

private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRefresh(bool force) override;
    void OnRegisterInputs() override;
    int SelectedDepositId() const override { return selectedDepositId.Value(); }
    void DoAction() override;
    void SetData();
    void OnCollapse(const engine::Payload& sender, const engine::Payload&);
    DepositSavePtr SelectedDeposit() const;
    /// Keys and sticks that cross to the other list arrive at its selected deposit or first miner.
    void FollowStepBetweenLists() const;
    /// Marks the list that has the focus.
    void RefreshCategories();

    Button sellButton;
    Label minerCountText;
    engine::Held<engine::Blueprint> depositControlBlueprint;
    engine::Ref<engine::Sceneling> depositList, depositsEmptyMessage;
    engine::Ref<engine::Image> depositsCategoryBg, minersCategoryBg;
    engine::Color categorySelectedColor, categoryDefaultColor;
    HintDefinition sellHint, hireHint;

    ControlList<DepositControlItem> m_Deposits;
    bool depositsSelected = false; ///< else the miners have the focus
};

class BoringManagerViewController final : public BaseController<BoringManagerView> {
    ENGINE_TYPE(BoringManagerViewController)
public:
    void SelectDeposit(const DepositSavePtr& deposit);
    void DeselectAllDeposits();

private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnClose();

    engine::Ref<DepositManager> depositManager;
    int selectedDepositTypeId = 0; ///< the mineral that the storage screen preselects
};

}
