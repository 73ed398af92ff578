/*
 * Lets the player hire from a list that joins his miners without a contract to one candidate of
 * each kind. A picked row goes through SelectMiner to the controller, which shows the miner's
 * model, stores him in selectedMiner and has the view print his figures. OnHire hands him to
 * BoringGameManager and then rebuilds the list, since a hired miner may no longer belong in it.
 * The view calls SelectMiner from its OnShow, so the controller must have assigned it by then.
 */
#include "activities/mining/BoringGameManager.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/screens/MiningCameras.h"
#include "activities/mining/screens/MiningView.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/InputActions.h"

namespace App {

/// Offers the miners whose contracts have run out, then a new one of each kind.
class BoringHireView final : public MiningView {
    ENGINE_TYPE(BoringHireView)
public:
    PanelType GetViewType() const override { return PanelType::BoringHire; }
    void RefreshMinerDetails() const {
        m_Rows.Mark(selectedMiner);
        const BoringMinerUpgrade& level = selectedMiner->CurrentUpgradeLevel();
        levelText->SetText(std::to_string(selectedMiner->Level + 1));
        powerText->SetText(std::to_string(level.power));
        speedText->SetText(std::to_string(level.speed));
        contractTime->SetText(level.contract.remainingTimeText());
        MiningTexts::ShowPrice(hireCostText, level.hireCost, priceColorOrg);
    }
    void RefreshOnHire() {
        RefreshControlList();
        // A candidate is put back into the list at each rebuild and stays selected; a former miner
        // with a new contract drops out, and the first row takes over.
        m_Rows.Find(selectedMiner) ? RefreshMinerDetails() : SelectFirstControlItem();
    }

    MinerSavePtr selectedMiner;
    Action Hire;
    std::function<void(const MinerSavePtr&)> SelectMiner;

private:
    void OnInitialize() override {
        MiningView::OnInitialize();
        priceColorOrg = hireCostText->GetColor();
        m_Rows.Create(hireControlBlueprint, minerList, [this](const MinerSavePtr& miner) { SelectMiner(miner); });
        // Count() is evaluated before Add runs, so the candidates get the keys 0, 1, 2 and so on;
        // the id of -1 marks them as not hired.
        for (const auto& type : BoringUtils::Settings().AllMinerTypes())
            blueprintHireData.Add(std::make_shared<MinerSaveEntity>("PreviewMiner", blueprintHireData.Count()))
                ->Initialize(-1, type);
        // A contract that runs out puts its miner on offer, so the open list is rebuilt.
        WhileShown(MessageID::BoringGame::ContractEnd, [this](const engine::Payload&) { RefreshOnHire(); });
    }
    void OnShow(bool resume) override {
        MiningView::OnShow(resume);
        RefreshControlList();
        SelectFirstControlItem();
    }
    void OnRegisterInputs() override {
        MiningView::OnRegisterInputs();
        Bind(hireButton, m_input->Yes, Hire);
    }
    void RefreshControlList() {
        engine::List<MinerSavePtr> hireData = BoringUtils::Save().MinerSaves;
        // Counted before the filter, so miners without a contract still take up places: with 5
        // miners, 2 of them out of contract, it shows 5.
        minerCountText->SetText(MiningTexts::Count(hireData.Count(), BoringGameSettings::MinerCountMax));
        hireData.RemoveAll([](const MinerSavePtr& miner) { return miner->HasContractRemaining(); });
        // Highest level first, and equal levels keep their order: levels 1, 3, 1 become 3, 1, 1.
        // The candidates are added afterwards and so stay at the end.
        std::ranges::stable_sort(hireData.Span(), std::greater(), &MinerSaveEntity::Level);
        hireData.AddRange(blueprintHireData);
        m_Rows.SetControlsData(hireData);
        RefreshScrolling();
    }
    void SelectFirstControlItem() const {
        // There must be a row; the candidates supply one even when no miner is out of contract.
        const MinerSavePtr first = m_Rows.Rows().First()->GetData();
        m_Rows.Focus(first);
        SelectMiner(first);
    }

    Button hireButton;
    Label levelText, powerText, speedText, hireCostText, contractTime, minerCountText;
    engine::Held<engine::Blueprint> hireControlBlueprint;
    engine::Ref<engine::Sceneling> minerList;
    ControlList<HireControlItem> m_Rows;
    engine::Color priceColorOrg;
    engine::List<MinerSavePtr> blueprintHireData; ///< one candidate of each kind; never saved
};

/// Opened with the deposit that a hired miner joins, or with nothing.
class BoringHireViewController final : public BaseController<BoringHireView, DepositSaveEntity> {
    ENGINE_TYPE(BoringHireViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        minerPreviewCamera = ServiceLocator::Get<MinerPreviewCamera>();
        view->SelectMiner = [this](const MinerSavePtr& miner) { SelectMiner(miner); };
        view->Hire = [this] { OnHire(); };
        view->Close = [this] { viewsManager->BackNestedView(); };
    }
    void OnShow(bool) override {
        if (!BoringUtils::Save().HasTutorialStep(TutorialState::Hired))
            ServiceLocator::SendMessage(MessageID::BoringGame::TutorialHideHire, this);
    }
    void OnHide(bool) override {
        minerPreviewCamera->HideAll();
        minerPreviewCamera->ToggleActive(false);
    }
    void SelectMiner(const MinerSavePtr& miner) {
        minerPreviewCamera->ToggleActive(true);
        minerPreviewCamera->SetPreviewModel(miner->MinerTypeID);
        view->selectedMiner = miner;
        // Reads selectedMiner, so it has to follow the assignment.
        view->RefreshMinerDetails();
    }
    void OnHire() {
        // Unscaled time, so the lock lasts half a real second whatever the game's time scale: a
        // press at 10.0 blocks others until 10.5.
        const double now = engine::Time::UnscaledNow();
        if (ServiceLocator::GetInput()->IsInputDelayed() || now < m_ClosedUntil) return;
        m_ClosedUntil = now + 0.5; // the second of two quick presses would hire another miner
        // Without a deposit as context, -1 is passed, the value that stands for none.
        ServiceLocator::Get<BoringGameManager>()->HireMiner(view->selectedMiner, context ? context->DepositId : -1);
        view->RefreshOnHire();
    }

    engine::Ref<MinerPreviewCamera> minerPreviewCamera;
    double m_ClosedUntil = 0; ///< nobody is hired before; unscaled seconds since the start
};

}

// The candidates, the selection and the callbacks are set at run time and so are not listed.
ENGINE_DESCRIBE(App::BoringHireView) {
    ENGINE_FIELD(hireButton);
    ENGINE_FIELD(levelText);
    ENGINE_FIELD(powerText);
    ENGINE_FIELD(speedText);
    ENGINE_FIELD(hireCostText);
    ENGINE_FIELD(contractTime);
    ENGINE_FIELD(minerCountText);
    ENGINE_FIELD(hireControlBlueprint);
    ENGINE_FIELD(minerList);
}
ENGINE_DESCRIBE(App::BoringHireViewController) {}
