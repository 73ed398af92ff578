/*
 * Shows the deposits in a list and sells the next level of the selected one. The controller holds
 * the actions and the view the drawing: a picked row goes through SelectDeposit to the controller,
 * which stores the choice in the view, points the camera at it and asks the view to redraw. The
 * view's OnShow dereferences SelectedDeposit, so the controller's OnShow has to run before it. A
 * purchase takes the money first, raises the level second, and the view is redrawn whether or not
 * the payment succeeded.
 */
#include "activities/mining/BoringGameManager.h"
#include "activities/mining/BoringMiniMap.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/screens/MineMapControls.h"
#include "activities/mining/screens/MiningCameras.h"
#include "activities/mining/screens/MiningView.h"
#include "engine/core/Describe.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/InputActions.h"

namespace App {

/// Lists the deposits, and shows what the selected one's next level costs and adds.
class BoringDepositUpgradeView final : public MiningView {
    ENGINE_TYPE(BoringDepositUpgradeView)
public:
    PanelType GetViewType() const override { return PanelType::BoringDepositUpgrade; }
    void RefreshSelection() {
        m_Rows.RefreshData();
        m_Rows.Mark(SelectedDeposit);
        RefreshDepositDetails();
    }

    DepositSavePtr SelectedDeposit;
    Action Upgrade;
    std::function<void(const DepositSavePtr&)> SelectDeposit;

private:
    void OnInitialize() override {
        MiningView::OnInitialize();
        // Read before the first price is shown, as ShowPrice gets this colour with each price and
        // works on the same label.
        priceColorOrg = upgradeCostText->GetColor();
        // The lambda looks SelectDeposit up when a row is picked, so the controller may fill it in
        // after this line.
        m_Rows.Create(upgradeControlBlueprint, depositList, [this](const auto& deposit) { SelectDeposit(deposit); });
    }
    void OnShow(bool resume) override {
        MiningView::OnShow(resume);
        m_Rows.SetControlsData(BoringUtils::Save().DepositSaves);
        RefreshScrolling();
        RefreshSelection();
        m_Rows.Focus(SelectedDeposit);
        m_Rows.MoveSelectedIntoView(SelectedDeposit);
    }
    void OnRegisterInputs() override {
        MiningView::OnRegisterInputs();
        Bind(upgradeButton, m_input->Yes, Upgrade);
    }
    /// The range of a refill at this factor.
    std::string StartingAmountInfo(float factor) const {
        // Both ends are cut to whole units: a range of 100 to 205 at factor 1.5 gives 150 to 307.
        const auto [least, most] = SelectedDeposit->MineralType()->MinMaxStartingAmounts();
        return MineralType::FormatDepositAmountsRange(int(factor * float(least)), int(factor * float(most)));
    }
    void RefreshDepositDetails() const {
        const BoringGameSettings& settings = BoringUtils::Settings();
        const int level = SelectedDeposit->Level;
        const bool isMaxLevel = SelectedDeposit->IsMaxLevel();
        const float factor = settings.GetStartingAmountFactor(level);
        upgradeButton->Sceneling()->SetActive(!isMaxLevel);
        maxLevelText->SetEnabled(isMaxLevel);
        cooldownText->SetText(BoringContract(settings.GetCooldownTime(level)).remainingTimeText());
        startingAmountText->SetText(StartingAmountInfo(factor));
        // Emptied before the early return, or a deposit at its last level would keep showing the
        // price and gains of the one selected before.
        for (const Label& text : {upgradeCostText, startingAmountDifferenceText, cooldownDifferenceText})
            text->SetText("");
        if (isMaxLevel) return;
        MiningTexts::ShowPrice(upgradeCostText, SelectedDeposit->UpgradeCost(), priceColorOrg);
        // The range grows in proportion to the factor, so the difference of two factors yields the
        // gain itself: from 1.0 to 1.25, a range of 100 to 200 gains 25 to 50.
        startingAmountDifferenceText->SetText(
            "(+" + StartingAmountInfo(settings.GetStartingAmountFactor(level + 1) - factor) + ")  ");
        // The current cooldown minus the next: 600 s against 540 s shows one minute less. Below a
        // whole second the label stays empty.
        const BoringContract gain(settings.GetCooldownTime(level) - settings.GetCooldownTime(level + 1));
        if (gain.TotalSeconds() >= 1) cooldownDifferenceText->SetText("(-" + gain.simplifiedTimeText() + ") ");
    }

    Button upgradeButton;
    Label upgradeCostText, cooldownText, cooldownDifferenceText, startingAmountText, startingAmountDifferenceText,
        maxLevelText;
    engine::Held<engine::Blueprint> upgradeControlBlueprint;
    engine::Ref<engine::Sceneling> depositList;
    ControlList<DepositUpgradeControlItem> m_Rows;
    engine::Color priceColorOrg;
};

// Keeps the selection, the camera and the map icons in line while the screen is open, and handles
// the payment.
class BoringDepositUpgradeViewController final : public BaseController<BoringDepositUpgradeView, DepositSaveEntity> {
    ENGINE_TYPE(BoringDepositUpgradeViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        depositUpgradeCamera = ServiceLocator::Get<DepositUpgradeCamera>();
        // A picked row needs the redraw here; OnShow calls SelectDeposit without it because the
        // view's own OnShow redraws.
        view->SelectDeposit = [this](const DepositSavePtr& deposit) {
            SelectDeposit(deposit);
            view->RefreshSelection();
        };
        view->Upgrade = [this] { OnUpgrade(); };
        view->Close = [this] { viewsManager->BackNestedView(); };
    }
    void OnShow(bool) override {
        const auto map = app->GetGUIBehaviour<BoringMiniMap>();
        map->ToggleOreIcons(false);
        map->ToggleMinerIcons(false);
        map->ToggleDepositIcons(true);
        // The deposit must already be owned by a shared_ptr, or shared_from_this throws.
        SelectDeposit(context->shared_from_this());
    }
    void OnHide(bool) override {
        depositUpgradeCamera->ToggleActive(false);
        RevertMiniMapToggleState();
    }
    /// The map screen's toggles still hold the player's choice.
    void RevertMiniMapToggleState() const {
        engine::List<engine::Ref<BoringMiniMapToggle>> toggles;
        app->GetGUIBehaviours(toggles);
        for (const auto& toggle : toggles) toggle->ToggleAction(toggle->toggleState());
    }
    void SelectDeposit(const DepositSavePtr& deposit) {
        view->SelectedDeposit = deposit;
        depositUpgradeCamera->ToggleActive(true);
        depositUpgradeCamera->CenterOnSelectedDeposit(deposit->DepositId);
    }
    void OnUpgrade() {
        DepositSaveEntity& deposit = *view->SelectedDeposit;
        const auto input = ServiceLocator::GetInput();
        // The level is checked here too, since the view merely hides the button at the last level.
        if (deposit.IsMaxLevel() || input->IsInputDelayed()) return;
        const std::string reason = engine::Format("Upgrade.MineralTypeID.{0}", deposit.MineralTypeID);
        // The price belongs to the current level, so it has to be read before Upgrade raises the
        // level.
        const bool isPaid = BoringUtils::Wallet().Pay(deposit.UpgradeCost(), true, reason);
        if (isPaid) {
            deposit.Upgrade();
            input->SetInputDelay(0.5f); // the second of two quick presses would buy the next level, for twice as much
            ServiceLocator::Get<BoringGameManager>()->PlayDepositUpgradeSound();
        }
        BoringUtils::ShowText(this, isPaid ? depositUpgradedMessage : notEnoughMoneyMessage);
        view->RefreshSelection();
    }

    int depositUpgradedMessage = 11230, notEnoughMoneyMessage = 4099; ///< texts
    engine::Ref<DepositUpgradeCamera> depositUpgradeCamera;
};

}

// SelectedDeposit, the callbacks and priceColorOrg are absent because the controller and
// OnInitialize fill them at run time.
ENGINE_DESCRIBE(App::BoringDepositUpgradeView) {
    ENGINE_FIELD(upgradeButton);
    ENGINE_FIELD(upgradeCostText);
    ENGINE_FIELD(cooldownText);
    ENGINE_FIELD(cooldownDifferenceText);
    ENGINE_FIELD(startingAmountText);
    ENGINE_FIELD(startingAmountDifferenceText);
    ENGINE_FIELD(maxLevelText);
    ENGINE_FIELD(upgradeControlBlueprint);
    ENGINE_FIELD(depositList);
}
ENGINE_DESCRIBE(App::BoringDepositUpgradeViewController) {
    ENGINE_FIELD(depositUpgradedMessage);
    ENGINE_FIELD(notEnoughMoneyMessage);
}
