/*
 * Shows reward tiles whose states belong to RewardManager; the view only reads them through
 * pointers that the controller sets on show. A click on a tile sends its slot number to the
 * manager. When the manager raises DataChanged, or the player asks for a refresh, RefreshData sets
 * a flag, and the view's next OnRefresh redraws the tiles. Hiding ends the subscription and clears
 * Data.
 */
#include "activities/loot/screens/RewardAdControls.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "world/gui/BaseController.h"

namespace App {

/// After a respawn: three rewards, each unlocked by one more advert.
class RewardSelectionView final : public BaseView {
    ENGINE_TYPE(RewardSelectionView)
public:
    PanelType GetViewType() const override { return PanelType::RewardSelection; }
    bool IsGameplayView() const override { return false; }

    std::function<void()> Refresh, Cancel;
    std::function<void(int)> SelectReward;
    // Null while hidden, which OnRefresh takes as nothing to draw. OnShow sets Rewards together
    // with it, so the one test of Data covers both.
    const RewardManager::Slots* Data = nullptr;         ///< the manager's, while the screen is shown
    const engine::List<std::string>* Rewards = nullptr; ///< likewise
    // Needed beside the pointers: the manager's lists change in place, so the pointers stay the
    // same and would not show a change.
    bool DataChanged = false;
    BoolVar isAvailable{false};

private:
    void OnInitialize() override {
        BaseView::OnInitialize();
        Sceneling()->FindAllInChildren(controls, true);
        // A tile's position in the found list is the slot number that the manager gets, so the
        // tiles must be found in slot order. SelectReward is looked up at the click, so the
        // controller may assign it after this has run.
        for (int i = 0; i < controls.Count(); ++i) controls[size_t(i)]->Clicked = [this, i](auto) { SelectReward(i); };
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(buttonCancel, Cancel);
        inputs.OnClick(m_input->No, Cancel);
        inputs.OnClick(buttonRefresh, Refresh);
        inputs.OnClick(m_input->AltGUI, Refresh);
    }
    void OnRefresh(bool) override {
        if (VarIsDirty(isAvailable)) {
            textUnavailable->Sceneling()->SetActive(!isAvailable.Value());
            buttonRefresh->Sceneling()->SetActive(!isAvailable.Value());
            textHeader->Sceneling()->SetActive(isAvailable.Value());
        }
        // With Data null the test stops before the exchange, so a change noted while hidden stays
        // pending until there is data to draw.
        if (!Data || !std::exchange(DataChanged, false)) return;
        for (size_t i = 0; i < std::min(controls.size(), Data->size()); ++i) controls[i]->SetState((*Data)[i]);
        // Shifted by one tile: Rewards[0] goes to controls[1] and Rewards[1] to controls[2], so
        // three tiles take two rewards at most.
        for (size_t i = 0; i < std::min(controls.size() - 1, Rewards->size()); ++i)
            controls[i + 1]->SetWon((*Rewards)[i]); // the first gives back what was lost
        // Looks for the first tile with an active advert button, after the loops above have
        // updated the tiles. If there is none, the focus goes to cancel, so that something is
        // always selected.
        const auto* ready =
            controls.Find([](const auto& tile) { return tile->ButtonWatchAd()->Sceneling()->IsActive(); });
        SelectFirst(ready ? (*ready)->ButtonWatchAd() : buttonCancel);
    }

    engine::Ref<engine::Button> buttonCancel, buttonRefresh;
    engine::Ref<engine::Text> textHeader, textUnavailable;
    engine::List<engine::Ref<RewardItemControl>> controls; ///< in slot order
};

class RewardSelectionViewController final : public BaseController<RewardSelectionView> {
    ENGINE_TYPE(RewardSelectionViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        manager = ServiceLocator::Get<RewardManager>();
        view->Cancel = [this] { viewsManager->BackNestedView(); };
        view->SelectReward = [this](int slot) { manager->RewardRequest(slot); };
        view->Refresh = [this] {
            // RefreshData follows directly, so the screen updates even if the request raises no
            // DataChanged.
            manager->OnRewardSelectionRefreshRequest();
            RefreshData();
        };
    }
    void OnShow(bool) override {
        manager->OnRewardSelectionActivated();
        // AddUnique keeps a second show without a hide between from subscribing twice.
        manager->DataChanged.AddUnique(this, &RewardSelectionViewController::RefreshData);
        view->Data = &manager->RewardData();
        view->Rewards = &manager->Rewards();
        RefreshData();
        shared->scoreSnippet.SetActive(true);
    }
    void OnHide(bool) override {
        manager->OnRewardSelectionDeactivated();
        manager->DataChanged.RemoveAll(this);
        view->Data = nullptr;
        shared->scoreSnippet.SetActive(false);
    }
    void RefreshData() {
        view->DataChanged = true;
        // A single unavailable slot makes the whole selection unavailable: one of three gives a
        // count of 1, and the view then shows the refresh button in place of the header.
        view->isAvailable.SetValue(std::ranges::count(manager->RewardData(), RewardState::Unavailable) == 0);
    }

    engine::Ref<RewardManager> manager;
};

}

ENGINE_DESCRIBE(App::RewardSelectionView) {
    ENGINE_FIELD(buttonCancel);
    ENGINE_FIELD(buttonRefresh);
    ENGINE_FIELD(textHeader);
    ENGINE_FIELD(textUnavailable);
}
ENGINE_DESCRIBE(App::RewardSelectionViewController) {}
