/*
 * Lists the farm's plots as rows on three tabs, sorted by field state, and lets the player act on
 * a plot from its row. The controller filters the manager's plots once for each page and fills
 * that page's rows, on show and again whenever the refresh timer is done. A row button carries a
 * callback that holds its plot, so a press leads straight to skipping a wait, opening the animal
 * list, teleporting or reading notifications. Notifications appear in a popup on the same view,
 * which the shared Close action takes down before it will leave the screen.
 */
#include "gui/farming/FarmScreen.h"
#include "activities/farming/Field.h"
#include "activities/farming/FieldState.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/saves/FarmTime.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "agents/PlayerAgent.h"
#include "app/gameplay/GameplayDirector.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/assets/Asset.h"
#include "engine/core/Describe.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Sceneling.h"
#include "engine/ui/Sprite.h"
#include "gui/BaseController.h"
#include "gui/PanelType.h"
#include "gui/farming/FarmScreen.h"
#include "services/ads/AdsShowResultType.h"
#include "services/ads/RewardedAdOffer.h"
#include "settings/catalogues/FarmingSettings.h"
#include "util/time/DurationTimer.h"

namespace App {

/// All plots of the farm: empty ones, crops and pens.
class FarmingFieldsListView final : public FarmTabsView<PanelType::FarmingFieldsView> {
    ENGINE_TYPE(FarmingFieldsListView)
public:
    engine::List<engine::Ref<engine::Sceneling>> lists; ///< one for each tab
    engine::Ref<engine::Sceneling> notificationPopup, notificationsList;
    Label notificationHeaderText;
    Button buttonCloseNotification;

private:
    void OnRegisterInputs() override {
        FarmTabsView::OnRegisterInputs();
        // Shares the view's Close, which takes down just the popup while that is open.
        Bind(buttonCloseNotification, Close);
    }
};

class FarmingFieldsListViewController final : public BaseController<FarmingFieldsListView> {
    ENGINE_TYPE(FarmingFieldsListViewController)
    using Rows = engine::List<engine::Ref<FarmRow>>;
    using Plot = engine::Ref<Field>;
    // Indexes m_Rows, view->lists and the tabs alike, so all three must keep this order. PageCount
    // sizes the array and has to stay last.
    enum Page { EmptyPlots, Crops, Pens, PageCount };
    // Reaches FarmRow::SetButton as a plain number, so reordering these moves an action to another
    // button.
    enum RowButton { Skip, AnimalList, Teleport, Alert };

    void OnShow(bool resume) override {
        fieldsManager = ServiceLocator::Get<FieldsManager>(false);
        m_SkipOffer.Bind(skipWaitingAdInGameID);
        view->Close = [this] { Close(); };
        view->notificationPopup->SetActive(false);
        RefreshRows();
        // A fresh opening starts at the empty plots; a resumed one keeps the tab the player was
        // on.
        view->SelectTab(resume ? view->SelectedTab() : EmptyPlots);
    }

    void OnRefresh(bool) override {
        if (refreshTimer.Done()) RefreshRows();
    }

    // Works in two stages: with the popup open it hides that and selects the current tab again,
    // because ShowNotifications had moved the selection to the popup's button. Otherwise it clears
    // the new-notification flag and leaves.
    void Close() {
        if (view->notificationPopup->IsActiveSelf()) {
            view->notificationPopup->SetActive(false);
            return view->SelectTab(view->SelectedTab());
        }
        if (fieldsManager) fieldsManager->HasNewNotification = false;
        viewsManager->ShowLastGameplayView();
    }

    // Relies on the order of FieldState: whatever comes before Bought is an empty plot, Enclosure
    // is a pen, and the rest, Bought included, are crops.
    static Page PageOf(FieldState state) {
        return state < FieldState::Bought ? EmptyPlots : state == FieldState::Enclosure ? Pens : Crops;
    }

    void RefreshRows() {
        // Restarted before the manager is checked, so a scene without a farm also waits for the
        // timer between attempts.
        refreshTimer.Run(1);
        if (!fieldsManager) return;
        for (const Page page : {EmptyPlots, Crops, Pens}) {
            // Must not be a reference: filtering for the first page would then strip the crops and
            // pens from the manager's own list.
            auto plots = fieldsManager->Fields;
            // Drops null entries too, since FillRow dereferences the plot unchecked.
            plots.RemoveAll([&](const Plot& plot) { return !plot || PageOf(plot->State()) != page; });
            FillRows(m_Rows[page], plots.Count(), rowBlueprint, view->lists[page],
                     [&](FarmRow& row, int i) { FillRow(row, plots[size_t(i)]); });
        }
    }

    void FillRow(FarmRow& row, const Plot& plot) {
        // The texts from CuttedTextID on follow the order of FieldState, counted from Bought:
        // Bought gives 19551 + 0, the state after it 19552. A state inserted in between shifts the
        // texts of those behind it.
        constexpr int GrassyTextID = 19550, CuttedTextID = 19551, CapacityTextID = 20314, FoodTextID = 20322;
        const FieldState state = plot->State();
        const std::string name = plot->SaveEntity->GetName();
        if (state == FieldState::Enclosure)
            row.Show(animalIcon, {name, CapacityText(*plot, CapacityTextID), FoodStatusText(*plot, FoodTextID)});
        else if (state == FieldState::Grassy)
            row.Show(grassIcon, {name, Feedback::Text(GrassyTextID), ""});
        else if (state == FieldState::Cutted)
            row.Show(cuttedIcon, {name, Feedback::Text(CuttedTextID), ""});
        else
            row.Show(state == FieldState::Dead ? deadFieldIcon
                     : plot->UsedSettings      ? plot->UsedSettings->icon
                                               : resetingFieldIcon,
                     {name, Feedback::Text(CuttedTextID + int(state) - int(FieldState::Bought)), TimeLeftText(*plot)});
        // Progress comes in percent and is capped: 40 fills 0.4 of the bar, 130 fills it whole.
        // Empty plots show no progress.
        row.progress->SetFillAmount(PageOf(state) == EmptyPlots ? 0
                                                                : std::min(plot->CurrentStateProgress() / 100, 1.0f));

        // An empty function stands for a button that is not offered. The callback captures the
        // plot by value, as the filtered list in RefreshRows is gone by the time of a press.
        const auto offer = [&](RowButton button, bool isShown,
                               void (FarmingFieldsListViewController::*action)(const Plot&)) {
            row.SetButton(button,
                          isShown ? std::function<void()>([this, plot, action] { (this->*action)(plot); }) : nullptr);
        };
        offer(Skip, state == FieldState::Growing || state == FieldState::Resetting,
              &FarmingFieldsListViewController::SkipWaiting);
        offer(AnimalList, state == FieldState::Enclosure, &FarmingFieldsListViewController::ShowAnimalList);
        offer(Teleport, !gameplayDirector->Player()->GetVehicle(), &FarmingFieldsListViewController::TeleportTo);
        offer(Alert, plot->SaveEntity->HasNotifications(), &FarmingFieldsListViewController::ShowNotifications);
    }

    // Gives the time until a crop is grown, until a reset ends or until a grown crop spoils;
    // states without a countdown get an empty text, or a dash when dead.
    static std::string TimeLeftText(const Field& plot) {
        constexpr int RemainingTextID = 19560, SpoilTextID = 19561;
        switch (plot.State()) {
        case FieldState::Growing:
            return FarmText(RemainingTextID, FarmTime::Countdown(plot.SaveEntity->GetRemainingTimeToGrow(false)));
        case FieldState::Resetting:
            return FarmText(RemainingTextID, FarmTime::Countdown(plot.SaveEntity->GetRemainingTimeToReset(false)));
        case FieldState::Grown:
            return FarmText(SpoilTextID, FarmTime::Countdown(plot.SaveEntity->GetRemainingTimeToDead(false)));
        case FieldState::Dead: return "-";
        default: return "";
        }
    }

    void SkipWaiting(const Plot& plot) {
        // The state at the press is kept for comparison with the one after the advert. A completed
        // advert closes the screen even if nothing was left to skip; other results leave it open.
        m_SkipOffer.Watch(this, [this, plot, state = plot->State()](AdsShowResultType result) {
            if (result != AdsShowResultType::Completed) return;
            if (plot->State() == state) fieldsManager->SkipNextState(plot); // the wait may end during the advert
            Close();
        });
    }

    void ShowAnimalList(const Plot& plot) { viewsManager->ShowNestedView(PanelType::FarmingEnclosureView, plot); }

    void TeleportTo(const Plot& plot) {
        fieldsManager->TeleportPlayerOnField(plot);
        Close();
    }

    void ShowNotifications(const Plot& plot) {
        auto news = plot->SaveEntity->notifications;
        // Entries of type 0 get no row, so the row index counts within this filtered list.
        news.RemoveAll([](const auto& each) { return each->Type == 0; });
        view->notificationPopup->SetActive(true);
        FillRows(notifications, news.Count(), row_notificationBlueprint, view->notificationsList,
                 [&](FarmRow& row, int i) { row.Show({}, {news[size_t(i)]->Message}); });
        view->notificationHeaderText->SetText(plot->SaveEntity->GetName());
        view->SelectFirst(view->buttonCloseNotification);
        // Comes last, once the rows have their messages. The alert button itself is reconsidered
        // at the next refill of the rows.
        plot->SaveEntity->ClearNotifications();
    }

    engine::Held<engine::Blueprint> rowBlueprint, row_notificationBlueprint;
    engine::Held<engine::Sprite> grassIcon, cuttedIcon, deadFieldIcon, resetingFieldIcon, animalIcon;
    std::string skipWaitingAdInGameID;

    engine::Ref<FieldsManager> fieldsManager; ///< missing in scenes without a farm
    RewardedAdOffer m_SkipOffer;
    // Unscaled, so the countdowns keep refreshing whatever the game's time scale is.
    DurationTimer refreshTimer{TimeType::Unscaled};
    std::array<Rows, PageCount> m_Rows;
    Rows notifications;
};

}

// The first four fields are inherited from FarmTabsView.
ENGINE_DESCRIBE(App::FarmingFieldsListView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(tabs);
    ENGINE_FIELD(pages);
    ENGINE_FIELD(tabTextIDs);
    ENGINE_FIELD(lists);
    ENGINE_FIELD(notificationPopup);
    ENGINE_FIELD(notificationsList);
    ENGINE_FIELD(notificationHeaderText);
    ENGINE_FIELD(buttonCloseNotification);
}
ENGINE_DESCRIBE(App::FarmingFieldsListViewController) {
    ENGINE_FIELD(rowBlueprint);
    ENGINE_FIELD(row_notificationBlueprint);
    ENGINE_FIELD(grassIcon);
    ENGINE_FIELD(cuttedIcon);
    ENGINE_FIELD(deadFieldIcon);
    ENGINE_FIELD(resetingFieldIcon);
    ENGINE_FIELD(animalIcon);
    ENGINE_FIELD(skipWaitingAdInGameID);
}
