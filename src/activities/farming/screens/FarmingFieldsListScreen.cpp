/*
 * Lists the farm's plots under three tabs and lets the player act on a single plot from its row.
 * The controller sorts the plots into lists by state when the screen is shown, refreshes the rows
 * about once a second and destroys them when it is hidden. Row buttons raise events that the
 * controller turns into calls on FieldsManager, a nested pen view or a popup with the plot's news.
 * The view holds the widgets and binds its buttons to actions that the controller supplies.
 */
#include "activities/farming/Field.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/farming/screens/FarmScreen.h"
#include "activities/farming/screens/PlotRows.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

/// All plots of the farm: empty ones, crops and pens.
class FarmingFieldsListView final : public FarmTabsView {
    ENGINE_TYPE(FarmingFieldsListView)
public:
    PanelType GetViewType() const override { return PanelType::FarmingFieldsView; }

    Action TabEmpty, TabFields, TabEnclosures, CloseNotification;
    Element emptyList, fieldsList, enclosuresList, notificationsList;
    Scrollbar emptyListScroll, fieldsListScroll, enclosuresListScroll, notificationsListScroll;
    Label notificationHeaderText;
    Button buttonCloseNotification;
    Element nothing; ///< stands in for an empty page

private:
    void OnInitialize() override {
        FarmTabsView::OnInitialize();
        // The position in this array is the tab number that SelectTab passes to ShowTab, so the
        // order must follow Page and AllRows: 0 empty plots, 1 crops, 2 pens.
        tabs = {{{tabButtonEmpty, emptyContent},
                 {tabButtonFields, fieldsContent},
                 {tabButtonEnclosures, enclosuresContent}}};
    }
    void OnRegisterInputs() override {
        FarmTabsView::OnRegisterInputs();
        Bind(tabButtonEmpty, TabEmpty);
        Bind(tabButtonFields, TabFields);
        Bind(tabButtonEnclosures, TabEnclosures);
        Bind(buttonCloseNotification, CloseNotification);
    }
    Element Popup() const override { return notificationPopup; }

    Button tabButtonEmpty, tabButtonFields, tabButtonEnclosures;
    Element emptyContent, fieldsContent, enclosuresContent, notificationPopup;
};

class FarmingFieldsListViewController final : public BaseController<FarmingFieldsListView> {
    ENGINE_TYPE(FarmingFieldsListViewController)
    using Row = engine::Ref<Row_Base>;
    using Rows = engine::List<Row>;
    enum Page { EmptyPlots, Crops, Pens };

    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Close = [this] { Close(); };
        view->TabEmpty = [this] { SelectTab(EmptyPlots); };
        view->TabFields = [this] { SelectTab(Crops); };
        view->TabEnclosures = [this] { SelectTab(Pens); };
        view->CloseNotification = [this] { CloseNotification(); };
    }

    /// Coming back from a pen's screen rebuilds the lists too: the pen may have been sold.
    void OnShow(bool resume) override {
        fieldsManager = ServiceLocator::Get<FieldsManager>(false);
        view->SetPopupOpen(false);
        CreateRows();
        // Tab choice and focus wait for the view's Opened callback. The rows are built before it
        // is set, which SelectTab needs to pick the first one. A first show starts on the empty
        // plots, a return keeps the tab that was open.
        view->Opened = [this, resume] {
            SelectTab(resume ? view->SelectedTab() : EmptyPlots);
            for (const auto& bar : {view->emptyListScroll, view->fieldsListScroll, view->enclosuresListScroll})
                ScrollToTop(bar);
        };
    }

    void OnHide(bool) override {
        for (Rows* rows : AllRows()) {
            // Each row is shut down while its object still exists, before DestroyRows takes the
            // list apart.
            for (const Row& row : *rows) row->Deinitialize();
            DestroyRows(*rows);
        }
    }

    void OnRefresh(bool) override {
        // RefreshRows restarts the timer itself, so countdowns move about once a second however
        // often this is called.
        if (refreshTimer.Done()) RefreshRows();
    }

    std::array<Rows*, 3> AllRows() { return {&emptyFields, &fields, &enclosures}; }

    void CreateRows() {
        if (!fieldsManager) return;
        for (const auto& field : fieldsManager->Fields) {
            if (!field) continue;
            const Row row = CreateRow(field);
            row->OnTeleport.Add(this, &FarmingFieldsListViewController::Teleport);
            row->OnSkipFieldState.Add(this, &FarmingFieldsListViewController::SkipFieldState);
            row->OnAlert.Add(this, &FarmingFieldsListViewController::ShowNotifications);
        }
        RefreshRows();
    }

    // Sorts by state and relies on the enum placing the states of an unbought plot before Bought.
    // A plot in Growing gets a crop row; one in Enclosure gets a pen row with the extra
    // animal-list event.
    Row CreateRow(const engine::Ref<Field>& field) {
        if (field->State() < FieldState::Bought)
            return AddRow<Row_Base>(emptyFields, row_emptyBlueprint, view->emptyList, gameplayDirector, field);
        if (field->State() != FieldState::Enclosure)
            return AddRow<Row_Base>(fields, row_fieldBlueprint, view->fieldsList, gameplayDirector, field);
        const auto row = AddRow<Row_EnclosureItemControl>(enclosures, row_enclosureBlueprint, view->enclosuresList,
                                                          gameplayDirector, field);
        row->OnAnimalList.Add(this, &FarmingFieldsListViewController::ShowAnimalList);
        return row;
    }

    void RefreshRows() {
        refreshTimer.Run(1);
        for (Rows* rows : AllRows())
            for (const Row& row : *rows) row->RefreshUI();
    }

    void SelectTab(int page) {
        view->ShowTab(page, selectedTabImage, deSelectedTabImage);
        view->FindInChildren<AutoScrollToSelectedButton>()->RefreshSelectableButtons(true);
        // The index is not checked here, so page has to be 0, 1 or 2.
        const Rows& rows = *AllRows()[size_t(page)];
        // An empty list has no first row to take the focus, hence the two opposite tests.
        view->nothing->SetActive(rows.IsEmpty());
        if (!rows.IsEmpty()) rows.First()->SelectFirstButton();
    }

    // Works in two steps: with the popup open, a call closes just the popup, and the next one
    // leaves the screen. The new-notification flag is cleared on the real exit.
    void Close() {
        if (view->IsPopupOpen()) return CloseNotification();
        if (fieldsManager) fieldsManager->HasNewNotification = false;
        viewsManager->ShowLastGameplayView();
    }

    void SkipFieldState(const Row& row) {
        // Needs no null check: rows are created only when fieldsManager was found, and this event
        // comes from a row.
        fieldsManager->SkipNextState(row->fieldInstance);
        Close();
    }

    void Teleport(const Row& row) {
        fieldsManager->TeleportPlayerOnField(row->fieldInstance);
        Close();
    }

    void ShowAnimalList(const Row& row) {
        viewsManager->ShowNestedView(PanelType::FarmingEnclosureView, row->fieldInstance);
    }

    void ShowNotifications(const Row& row) {
        FarmingFieldSaveEntity& saved = *row->fieldInstance->SaveEntity;
        view->SetPopupOpen(true);
        // Drops the lines of the plot shown last time, which stay in the list after the popup
        // closes.
        DestroyRows(notifications);
        for (const auto& notification : saved.notifications)
            if (notification->Type != int(FarmingNotificationType::Unknown))
                AddRow<Row_NotificationItemControl>(notifications, row_notificationBlueprint, view->notificationsList,
                                                    *notification);
        ScrollToTop(view->notificationsListScroll);
        view->notificationHeaderText->SetText(saved.GetName());
        view->SelectFirst(view->buttonCloseNotification);
        // Comes after the lines and the header are built from the saved data. The refresh that
        // follows lets the row's alert button reflect the emptied news.
        saved.ClearNotifications();
        row->RefreshUI();
        m_AlertedRow = row;
    }

    void CloseNotification() {
        view->SetPopupOpen(false);
        // SelectFirstButton picks among the buttons still shown, so the focus does not depend on
        // the alert button that opened the popup. The row is null until some news has been opened.
        if (m_AlertedRow) m_AlertedRow->SelectFirstButton();
    }

    engine::Held<engine::Blueprint> row_emptyBlueprint, row_fieldBlueprint, row_enclosureBlueprint,
        row_notificationBlueprint;
    engine::Held<engine::Sprite> selectedTabImage, deSelectedTabImage;

    engine::Ref<FieldsManager> fieldsManager; ///< missing in scenes without a farm
    DurationTimer refreshTimer{TimeType::Unscaled};
    Rows emptyFields, fields, enclosures;
    // Kept out of AllRows: these lines have no RefreshUI and are replaced each time the popup
    // opens.
    engine::List<engine::Ref<Row_NotificationItemControl>> notifications;
    Row m_AlertedRow; ///< gets the focus back after the popup
};

}

ENGINE_DESCRIBE(App::FarmingFieldsListView) {
    ENGINE_FIELD(buttonCloseNotification);
    ENGINE_FIELD(tabButtonEmpty);
    ENGINE_FIELD(tabButtonFields);
    ENGINE_FIELD(tabButtonEnclosures);
    ENGINE_FIELD(notificationHeaderText);
    ENGINE_FIELD(emptyList);
    ENGINE_FIELD(fieldsList);
    ENGINE_FIELD(enclosuresList);
    ENGINE_FIELD(notificationsList);
    ENGINE_FIELD(emptyListScroll);
    ENGINE_FIELD(fieldsListScroll);
    ENGINE_FIELD(enclosuresListScroll);
    ENGINE_FIELD(notificationsListScroll);
    ENGINE_FIELD(emptyContent);
    ENGINE_FIELD(fieldsContent);
    ENGINE_FIELD(enclosuresContent);
    ENGINE_FIELD(notificationPopup);
    ENGINE_FIELD(nothing);
}
ENGINE_DESCRIBE(App::FarmingFieldsListViewController) {
    ENGINE_FIELD(row_emptyBlueprint);
    ENGINE_FIELD(row_fieldBlueprint);
    ENGINE_FIELD(row_enclosureBlueprint);
    ENGINE_FIELD(row_notificationBlueprint);
    ENGINE_FIELD(selectedTabImage);
    ENGINE_FIELD(deSelectedTabImage);
}
