/*
 * Shows the hired miners with the selected one's figures, and lets the player upgrade or fire that
 * miner. The controller owns the choice: it stores the miner in the view, has the details redrawn
 * and puts the matching model before the preview camera. Upgrades and firings go to the game
 * manager, after which the list is rebuilt from the save. Firing first passes through a yes/no
 * dialog, whose answer comes back by event.
 */
#include "activities/mining/BoringGameManager.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/screens/MiningCameras.h"
#include "activities/mining/screens/MiningControlItems.h"
#include "activities/mining/screens/MiningView.h"
#include "engine/core/Describe.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/input/InputActions.h"

namespace App {

/// Lists the hired miners, and shows what the selected one's next level costs and adds.
class BoringMinerUpgradeView final : public MiningView {
    ENGINE_TYPE(BoringMinerUpgradeView)
public:
    PanelType GetViewType() const override { return PanelType::BoringMinerUpgrade; }
    // SelectedMiner must be set before this is called, because the details are read from it
    // without a null check. Marking, focusing and scrolling follow the filling of the rows, since
    // they look for the miner among them.
    void RefreshMinersList() {
        const auto& miners = BoringUtils::Save().MinerSaves;
        minerCountText->SetText(MiningTexts::Count(miners.Count(), BoringGameSettings::MinerCountMax));
        m_Rows.SetControlsData(miners);
        RefreshScrolling();
        RefreshSelection();
        m_Rows.Focus(SelectedMiner);
        m_Rows.MoveSelectedIntoView(SelectedMiner);
    }
    void RefreshSelection() const {
        m_Rows.Mark(SelectedMiner);
        RefreshMinerDetails();
    }

    MinerSavePtr SelectedMiner;
    Action Upgrade, Fire;
    std::function<void(const MinerSavePtr&)> SelectMiner;

private:
    void OnInitialize() override {
        MiningView::OnInitialize();
        // Taken before any price is drawn, as ShowPrice receives it as the label's ordinary colour
        // on each redraw.
        priceColorOrg = upgradeCostText->GetColor();
        m_Rows.Create(upgradeControlBlueprint, minerList, [this](const MinerSavePtr& miner) { SelectMiner(miner); });
    }
    void OnShow(bool resume) override {
        MiningView::OnShow(resume);
        RefreshMinersList();
    }
    void OnRegisterInputs() override {
        MiningView::OnRegisterInputs();
        Bind(upgradeButton, m_input->Yes, Upgrade);
        Bind(fireButton, m_input->AltGUI2, Fire);
    }
    void RefreshMinerDetails() const {
        const bool isMaxLevel = SelectedMiner->IsMaxLevel();
        const BoringMinerUpgrade& now = SelectedMiner->CurrentUpgradeLevel();
        // At the top level there is no entry at Level + 1, so the current one stands in for it.
        // All the differences below then come to 0 and their labels stay blank. A miner at Level 2
        // with more to gain is compared with entry 3.
        const BoringMinerUpgrade& next =
            isMaxLevel ? now : SelectedMiner->MinerType()->BoringUpgrades()[size_t(SelectedMiner->Level + 1)];
        upgradeButton->Sceneling()->SetActive(!isMaxLevel);
        maxLevelText->SetEnabled(isMaxLevel);
        powerText->SetText(std::to_string(now.power));
        speedText->SetText(std::to_string(now.speed));
        contractTime->SetText(now.contract.remainingTimeText());
        hireCostText->SetText(MiningTexts::Money(now.hireCost));
        MiningTexts::ShowPrice(upgradeCostText, now.upgradeCost, priceColorOrg);
        // Has to follow ShowPrice, which would otherwise leave a price for an upgrade that cannot
        // be bought.
        if (isMaxLevel) upgradeCostText->SetText("");

        const auto showGain = [](const Label& label, int gain, auto format) {
            // Power going from 10 to 13 shows "(+3) ". A gain of zero or a drop shows nothing.
            label->SetText(gain >= 1 ? "(+" + format(gain) + ") " : "");
        };
        const auto number = [](int gain) { return std::to_string(gain); };
        showGain(powerDifferenceText, next.power - now.power, number);
        showGain(speedDifferenceText, next.speed - now.speed, number);
        // The contract difference is reduced to whole seconds so that it passes the same test as
        // the other gains, and is turned back into a contract only to be formatted.
        showGain(contractDifferenceTime, (next.contract - now.contract).TotalSeconds(),
                 [](int gain) { return BoringContract(gain).simplifiedTimeText(); });
        showGain(hireDifferenceCostText, next.hireCost - now.hireCost, &MiningTexts::Money);
    }

    Button upgradeButton, fireButton;
    Label upgradeCostText, powerText, powerDifferenceText, speedText, speedDifferenceText, hireCostText,
        hireDifferenceCostText, contractTime, contractDifferenceTime, maxLevelText, minerCountText;
    engine::Held<engine::Blueprint> upgradeControlBlueprint;
    engine::Ref<engine::Sceneling> minerList;
    ControlList<MinerUpgradeControlItem> m_Rows;
    engine::Color priceColorOrg;
};

class BoringMinerUpgradeViewController final : public BaseController<BoringMinerUpgradeView, MinerSaveEntity> {
    ENGINE_TYPE(BoringMinerUpgradeViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        minerPreviewCamera = ServiceLocator::Get<MinerPreviewCamera>();
        // One dialog context is made here and reused for each firing, so the answer handler is
        // attached just once.
        yesNoContext = std::make_shared<YesNoViewContext>();
        yesNoContext->OnViewResult.Add(this, &BoringMinerUpgradeViewController::OnViewResult);
        view->SelectMiner = [this](const MinerSavePtr& miner) { SelectMiner(miner); };
        view->Upgrade = [this] { OnUpgrade(); };
        view->Fire = [this] { OnFire(); };
        view->Close = [this] { viewsManager->BackNestedView(); };
    }
    // The context is a plain reference to the save entity. The view needs shared ownership, so the
    // entity must already be held by a shared pointer.
    void OnShow(bool) override { SelectMiner(context->shared_from_this()); }
    void OnHide(bool) override {
        minerPreviewCamera->HideAll();
        minerPreviewCamera->ToggleActive(false);
    }
    // Used for the opening miner, for clicks on rows and for the replacement after a firing. The
    // view's miner is set before RefreshSelection, which reads it.
    void SelectMiner(const MinerSavePtr& miner) {
        context = miner.get();
        view->SelectedMiner = miner;
        view->RefreshSelection();
        minerPreviewCamera->ToggleActive(true);
        minerPreviewCamera->SetPreviewModel(miner->MinerTypeID);
    }
    void OnUpgrade() {
        // The key can call this even when the upgrade button is hidden, so the level is checked
        // again here.
        if (view->SelectedMiner->IsMaxLevel() || ServiceLocator::GetInput()->IsInputDelayed()) return;
        ServiceLocator::Get<BoringGameManager>()->UpgradeMiner(view->SelectedMiner);
        view->RefreshMinersList();
    }
    // Only asks the question. The miner is removed in OnViewResult, and only if the answer is Yes.
    void OnFire() {
        yesNoContext->SetShowViewAfterClosing(viewsManager->GetActiveView(), true);
        yesNoContext->SetMessage(fireMinerMessage);
        ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, yesNoContext);
    }
    void OnViewResult(engine::Ref<YesNoViewContext> answer) {
        if (answer->Result != DialogResult::Yes) return;
        ServiceLocator::Get<BoringGameManager>()->FireMiner(view->SelectedMiner);
        const auto& miners = BoringUtils::Save().MinerSaves;
        // With nobody left there is no miner to show details for, so the view closes. Otherwise a
        // new one is selected before the list is rebuilt, because SelectedMiner still points to
        // the miner just fired.
        if (miners.IsEmpty()) return view->Close();
        SelectMiner(miners.First());
        view->RefreshMinersList();
    }

    int fireMinerMessage = 11236; ///< text
    engine::Ref<MinerPreviewCamera> minerPreviewCamera;
    std::shared_ptr<YesNoViewContext> yesNoContext;
};

}

ENGINE_DESCRIBE(App::BoringMinerUpgradeView) {
    ENGINE_FIELD(upgradeButton);
    ENGINE_FIELD(fireButton);
    ENGINE_FIELD(upgradeCostText);
    ENGINE_FIELD(powerText);
    ENGINE_FIELD(powerDifferenceText);
    ENGINE_FIELD(speedText);
    ENGINE_FIELD(speedDifferenceText);
    ENGINE_FIELD(hireCostText);
    ENGINE_FIELD(hireDifferenceCostText);
    ENGINE_FIELD(contractTime);
    ENGINE_FIELD(contractDifferenceTime);
    ENGINE_FIELD(maxLevelText);
    ENGINE_FIELD(minerCountText);
    ENGINE_FIELD(upgradeControlBlueprint);
    ENGINE_FIELD(minerList);
}
ENGINE_DESCRIBE(App::BoringMinerUpgradeViewController) { ENGINE_FIELD(fireMinerMessage); }
