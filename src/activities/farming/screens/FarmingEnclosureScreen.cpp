/*
 * Runs the menu of one animal pen, with a tab for its animals, one for its goods and one for the
 * pen itself. The view turns buttons and input into calls of its Action members, and the
 * controller fills these in and does the work. Showing the menu builds the rows from the field's
 * save, RefreshPages updates them about once a second and after most changes, and hiding destroys
 * them. Selling an animal or the pen goes through one shared popup, whose pending action and
 * context are set by ShowDialog and cleared by CloseDialog. The selected animal row feeds the
 * detail panel and the animal sale.
 */
#include "activities/farming/AnimalSaveEntity.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/Field.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/farming/screens/EnclosureRows.h"
#include "activities/farming/screens/FarmScreen.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/machines/animals/AnimalEmotion.h"

namespace App {

/// One pen: its animals, the goods they gave, and the sale of the whole.
class FarmingEnclosureView final : public FarmTabsView {
    ENGINE_TYPE(FarmingEnclosureView)
public:
    PanelType GetViewType() const override { return PanelType::FarmingEnclosureView; }

    void ShowTab(int index, const Sprite& selected, const Sprite& deselected) override {
        FarmTabsView::ShowTab(index, selected, deselected);
        // The lists stand in the order of the tabs, so the index picks the right one. The array
        // holds pointers, which avoids copying all three lists just to use one.
        HintBarDefinitions = *std::array{&animalsHints, &inventoryHints, &manageHints}[size_t(index)];
        RemoveHints();
        AddHints();
    }

    // Filled in by the controller. Bind keeps references to these members, so they can be assigned
    // after the inputs are registered, but each must be set before its input fires: calling an
    // empty std::function throws.
    Action TabAnimals, TabGoods, TabManage, Sell, DebugLvlUp, BuyAnimal, AcceptDialog, CloseDialog, EnclosureSell,
        Input_Yes, Input_AltGUI1, Input_AltGUI2;
    Button buttonSell, buttonBuyAnimal;
    Button buttonDebugLvlUp; ///< inactive in the shipped screen
    Element animalsList, inventoryList, animalPanelContent;
    Element animalProduction, animalProducedIngame, animalProducedInactive, animalProducedTotal;
    Label animalName, animalLevel, animalHunger, animalNextLevel, animalConsumption, animalPrice, animalOffset;
    engine::Ref<engine::Image> animalImage, animalEmotion;
    Label enclosureCapacityValueText, enclosureFoodValueText, enclosureFoodLastsValueText, enclosureWorthText,
        confirmDialogText;
    Scrollbar animalListScrollbar, animalDetailScrollbar, manageScrollbar;

private:
    void OnInitialize() override {
        FarmTabsView::OnInitialize();
        // The order must match TabType and the hint lists in ShowTab, because all three are
        // addressed by the same index.
        tabs = {{{tabButtonAnimals, animalsContent}, {tabbuttonGoods, goodsContent}, {tabbuttonManage, manageContent}}};
    }

    void OnRegisterInputs() override {
        FarmTabsView::OnRegisterInputs();
        Bind(tabButtonAnimals, TabAnimals);
        Bind(tabbuttonGoods, TabGoods);
        Bind(tabbuttonManage, TabManage);
        Bind(buttonSell, Sell);
        Bind(buttonBuyAnimal, BuyAnimal);
        Bind(buttonDebugLvlUp, DebugLvlUp);
        Bind(buttonSellEnclosure, EnclosureSell);
        // The popup's own two buttons are bound like the rest, since the Button overload of Bind
        // does not check for an open popup. What keeps the others quiet is the body, which is not
        // interactable meanwhile.
        Bind(buttonAcceptDialog, AcceptDialog);
        Bind(buttonCloseDialog, CloseDialog);
        Bind(m_input->AltGUI, Input_AltGUI1);
        Bind(m_input->AltGUI2, Input_AltGUI2);
        // One listener for both: one press must not open and confirm the popup.
        inputs.OnClick(m_input->Yes, [this] { IsPopupOpen() ? AcceptDialog() : Input_Yes(); });
        // StepTab does nothing under an open popup, so the stick needs no check of its own.
        inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Left, [this] { StepTab(-1); });
        inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Right, [this] { StepTab(1); });
    }

    Element Popup() const override { return confirmDialog; }

    Button tabButtonAnimals, tabbuttonGoods, tabbuttonManage, buttonSellEnclosure, buttonAcceptDialog,
        buttonCloseDialog;
    Element animalsContent, goodsContent, manageContent, confirmDialog;
    engine::List<HintDefinition> animalsHints, inventoryHints, manageHints;
};

/// Its context is the pen's `Field`.
class FarmingEnclosureViewController final : public BaseController<FarmingEnclosureView> {
    ENGINE_TYPE(FarmingEnclosureViewController)
    using AnimalRow = engine::Ref<AnimalListItemControl>;
    using GoodsRow = engine::Ref<Row_InventoryItemControl>;
    // The numeric value is passed to ShowTab as the tab index, so the order matters.
    enum class TabType { Animals, Inventory, Manage };
    // Tells RefreshPages which question to write into the popup, and CloseDialog whether the focus
    // goes back to an animal.
    enum class DialogContext { None, SellingAnimal, SellingEnclosure };

    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Close = [this] { Close(); };
        // Opening the menu does the same as clicking the first tab, so it starts on the animals
        // whatever tab was left last.
        view->Opened = view->TabAnimals = [this] { SelectTab(TabType::Animals); };
        view->TabGoods = [this] { SelectTab(TabType::Inventory); };
        view->TabManage = [this] { SelectTab(TabType::Manage); };
        view->Sell = [this] {
            // An empty pen has no selection, and both the question and the sale dereference the
            // selected row.
            if (selectedAnimal) ShowDialog([this] { SellAnimal(); }, DialogContext::SellingAnimal);
        };
        view->EnclosureSell = [this] { ShowDialog([this] { SellEnclosure(); }, DialogContext::SellingEnclosure); };
        view->BuyAnimal = [this] { BuyAnimal(); };
        view->DebugLvlUp = [this] { DebugLvlUp(); };
        view->AcceptDialog = [this] { AcceptDialog(); };
        view->CloseDialog = [this] { CloseDialog(); };
        // The confirm input buys on the animals tab and offers the pen for sale on the last one.
        // On the goods tab it does nothing here, as goods are sold with the button of their row.
        view->Input_Yes = [this] {
            if (currentTabType == TabType::Animals) view->BuyAnimal();
            if (currentTabType == TabType::Manage) view->EnclosureSell();
        };
        view->Input_AltGUI1 = [this] {
            if (currentTabType == TabType::Animals) view->Sell();
        };
        view->Input_AltGUI2 = [this] {
            // The input obeys the button's visibility, so a hidden button also switches off the
            // shortcut.
            if (view->buttonDebugLvlUp->Sceneling()->IsActive()) view->DebugLvlUp();
        };
    }

    /// Coming back from the shop rebuilds the rows too.
    void OnShow(bool resume) override {
        // On a resume the field from the first showing is kept and the context is not read again.
        if (!resume) Field = context.As<App::Field>();
        fieldsManager = ServiceLocator::Get<FieldsManager>(false);
        CloseDialog();
        if (!Field) return;
        CreateInventoryRows();
        CreateAnimalRows();
    }

    void OnHide(bool) override {
        // Clears the selection before the rows go, so that selectedAnimal does not keep pointing
        // at a destroyed row. This also removes the production rows, which is why they are not
        // destroyed below.
        OnListItemSelected({});
        DestroyRows(animalListItems);
        DestroyRows(inventoryItems);
    }

    void OnRefresh(bool) override {
        constexpr float ScrollSpeed = 2; // heights of the content a second
        // RefreshPages starts the timer again, which makes this repeat about every second.
        if (refreshTimer.Done()) RefreshPages();
        // On a keyboard this stick is the arrows, which choose the animal.
        if (view->IsPopupOpen() || currentTabType == TabType::Inventory || !InputHelperManager::IsGamepad()) return;
        // The offset is scaled by the frame's duration, so the speed does not depend on the frame
        // rate: a full push during a frame of 0.02 s moves 1 * 2 * 0.02 = 0.04 of the content.
        if (const float axis = input->RightJoystick.GetAxes().y; axis != 0)
            ScrollBy(currentTabType == TabType::Animals ? view->animalDetailScrollbar : view->manageScrollbar,
                     axis * ScrollSpeed * engine::Time::UnscaledDelta());
    }

    void SelectTab(TabType tab) {
        // Set before anything else, because the stick scrolling and the confirm input choose their
        // target by it.
        currentTabType = tab;
        view->ShowTab(int(tab), selectedTabImage, deSelectedTabImage);
        for (const auto& bar : {view->animalListScrollbar, view->animalDetailScrollbar, view->manageScrollbar})
            ScrollToTop(bar);
        // Fills in the texts at once; rows that were just built would otherwise stay blank until
        // the timer runs out.
        RefreshPages();
        if (tab == TabType::Animals) {
            autoScrollAnimals->RefreshSelectableButtons(true);
            // Gives a gamepad or keyboard a starting point. An empty list has no first row to
            // focus.
            if (!animalListItems.IsEmpty()) view->SelectFirst(animalListItems.First()->thisButton);
        } else if (tab == TabType::Inventory) {
            autoScrollInventory->RefreshSelectableButtons(true);
            if (!inventoryItems.IsEmpty()) view->SelectFirst(inventoryItems.First()->sellButton);
        }
    }

    // Adds without clearing first, so it relies on OnHide having emptied the list; a second call
    // in between would double the rows.
    void CreateInventoryRows() {
        for (const auto& item : Field->SaveEntity->products)
            AddRow<Row_InventoryItemControl>(inventoryItems, inventoryRowItemBlueprint, view->inventoryList, item)
                ->OnSell.Add(this, &FarmingEnclosureViewController::SellGoods);
    }

    void CreateAnimalRows() {
        DestroyRows(animalListItems);
        // Sorts a copy, so the order of the animals in the save stays as it is.
        auto animals = Field->SaveEntity->animals;
        // Highest level first, and equal levels keep their saved order: levels 2, 5, 2 become 5,
        // 2, 2.
        std::ranges::stable_sort(animals, std::greater(), &AnimalSaveEntity::level);
        for (const auto& animal : animals)
            AddRow<AnimalListItemControl>(animalListItems, animalListItemBlueprint, view->animalsList, animal)
                ->OnSelected.Add(this, &FarmingEnclosureViewController::OnListItemSelected);
        // Replaces the old selection, whose row was destroyed above. In an empty pen the empty
        // reference hides the detail panel and the sell button.
        OnListItemSelected(animalListItems.IsEmpty() ? AnimalRow() : animalListItems.First());
        // Worked out whenever the animal rows are built, so a sale that frees a place brings the
        // button back.
        view->buttonBuyAnimal->Sceneling()->SetActive(!Field->Enclosure()->FullCapacity());
    }

    // An empty row means no selection. Production rows belong to one animal, so they are thrown
    // away and built anew on each change. RefreshAnimalPanel has to follow their creation, because
    // it writes their texts.
    void OnListItemSelected(const AnimalRow& row) {
        selectedAnimal = row;
        for (const AnimalRow& each : animalListItems) each->SetSelected(each == row);
        DestroyRows(productionItems);
        view->buttonSell->Sceneling()->SetActive(bool(row));
        if (row) CreateProductionRows(*row);
        RefreshAnimalPanel();
        ScrollToTop(view->animalDetailScrollbar);
    }

    // Goods that can be sold get four rows, a rate and three totals, and other goods get the rate
    // alone. One kind of each therefore makes 4 + 1 = 5 rows. They are spread over four lists on
    // screen but kept in the single productionItems, so one DestroyRows call removes them all.
    void CreateProductionRows(const AnimalListItemControl& animal) {
        for (const AnimalGoodsPresetData& preset : animal.animalSettings->Goods().Goods()) {
            const auto add = [&](ProductionDataType type, const engine::Ref<engine::Sceneling>& list) {
                productionItems.Add(productionItemBlueprint->Instantiate(list)->FindComponent<ProductionItemControl>())
                    ->InitRow(animal.animalSave, preset, type);
            };
            add(ProductionDataType::Production, view->animalProduction);
            if (!SettingsManager::FarmingAnimalsGoodsSettings()->Find(preset.GoodsID())->CanBeSold()) continue;
            add(ProductionDataType::ProducedSinceLogin, view->animalProducedIngame);
            add(ProductionDataType::ProducedDuringInactivity, view->animalProducedInactive);
            add(ProductionDataType::ProducedTotally, view->animalProducedTotal);
        }
    }

    void RefreshPages() {
        // Restarted on every call, so a refresh caused by a click also puts off the next timed one
        // by a full second.
        refreshTimer.Run(1);
        if (!Field) return;
        FarmingFieldSaveEntity& saved = *Field->SaveEntity;
        for (const AnimalRow& row : animalListItems) {
            // The animal is brought up to date before its row is written. The detail panel comes
            // after this loop because it reads the same save entities.
            row->animalSave->UpdateAnimal(*row->animalSettings, saved);
            row->RefreshUI();
        }
        RefreshAnimalPanel();
        for (const GoodsRow& row : inventoryItems) row->RefreshUI();
        view->enclosureCapacityValueText->SetText(
            engine::Format("{0}/{1}", Field->Enclosure()->CurrentAnimalCount(), Field->Enclosure()->MaxCapacity));
        // The food level is a fraction: 0.5 reads 50.00%.
        view->enclosureFoodValueText->SetText(engine::Format("{0:00.00}%", saved.GetFoodLevel() * 100));
        view->enclosureFoodLastsValueText->SetText(saved.FoodLastsTime());
        view->enclosureWorthText->SetText(
            FarmText(enclosureWorthSellID, GetFormatWithSymbol(CurrencyType::GameMoney, saved.EnclosureWorth())));
        // The question is rewritten at every refresh, so the price in an open popup follows the
        // animal as it changes. This context implies a selection, since Sell opens the popup only
        // with one.
        if (currentDialogContext == DialogContext::SellingAnimal)
            view->confirmDialogText->SetText(
                FarmText(areYouSureAnimalSellID,
                         GetFormatWithSymbol(CurrencyType::GameMoney, selectedAnimal->SellPriceAmount())));
        if (currentDialogContext == DialogContext::SellingEnclosure)
            view->confirmDialogText->SetText(FarmText(
                areYouSureEnclosureSellID, GetFormatWithSymbol(CurrencyType::GameMoney, saved.EnclosureWorth())));
    }

    void RefreshAnimalPanel() {
        view->animalPanelContent->SetActive(bool(selectedAnimal));
        if (!selectedAnimal) return;
        const AnimalListItemControl& animal = *selectedAnimal;
        view->animalName->SetText(animal.AnimalDisplayName());
        view->animalImage->SetSprite(animal.AnimalImage());
        view->animalLevel->SetText(animal.AnimalLevel());
        view->animalHunger->SetText(animal.AnimalHunger());
        view->animalNextLevel->SetText(animal.NextLevelIn());
        view->animalConsumption->SetText(animal.Consumption());
        view->animalPrice->SetText(animal.SellPriceText());
        const int offset = int(animal.animalSave->randomValueOffset);
        // Negative numbers bring their own sign, so only the plus is added: 4 reads +4, -3 reads
        // -3, and 0 stays bare and white.
        view->animalOffset->SetText((offset > 0 ? "+" : "") + std::to_string(offset));
        view->animalOffset->SetColor(offset > 0   ? positiveOffsetColor
                                     : offset < 0 ? negativeOffsetColor
                                                  : engine::Color::White);
        // Emotions other than Sad and VeryHappy share the happy icon.
        view->animalEmotion->SetSprite(animal.CurrentEmotion() == AnimalEmotion::Sad         ? sadIcon
                                       : animal.CurrentEmotion() == AnimalEmotion::VeryHappy ? veryHappyIcon
                                                                                             : happyIcon);
        // Production rows get their texts here and nowhere else, so they are refreshed only while
        // an animal is selected.
        for (const auto& row : productionItems) row->RefreshUI();
    }

    void ShowDialog(std::function<void()> onAccept, DialogContext dialog) {
        OnDialogAcceptAction = std::move(onAccept);
        // Must be set before RefreshPages below, which uses it to choose the popup's text.
        currentDialogContext = dialog;
        input->SetInputDelay(0.5f); // the second of two quick presses would sell everything unread
        view->SetPopupOpen(true);
        RefreshPages();
    }

    void AcceptDialog() {
        // Copied first because CloseDialog clears the member. The popup is closed before the
        // action runs, since SellEnclosure ends in Close, which would otherwise dismiss just the
        // popup and leave the menu open.
        const auto accepted = OnDialogAcceptAction;
        CloseDialog();
        if (accepted) accepted();
    }

    void CloseDialog() {
        const DialogContext closed = std::exchange(currentDialogContext, DialogContext::None);
        OnDialogAcceptAction = {};
        view->SetPopupOpen(false);
        // Hands the focus back to the row the question was about. During an accepted sale this row
        // still exists, as SellAnimal runs afterwards.
        if (closed == DialogContext::SellingAnimal) view->SelectFirst(selectedAnimal->thisButton);
    }

    void SellAnimal() {
        // Paid before the removal, while the selected row and its animal are still there to give
        // the price.
        fieldsManager->AddReward(selectedAnimal->SellPriceAmount(), 0);
        Feedback::Play(m_SaleSound);
        Field->Enclosure()->RemoveAnimal(selectedAnimal->animalSave.get(), true);
        // Builds new rows without the sold animal and selects the first of them; SelectTab then
        // fills in their texts and moves the focus.
        CreateAnimalRows();
        SelectTab(TabType::Animals);
    }

    void SellGoods(const GoodsRow& row) {
        // The payout must come before the quantity is zeroed, because Value is computed from it.
        // The cast drops the fraction, so a stock worth 12.75 pays 12. The row stays in the list
        // with a quantity of 0.
        fieldsManager->AddReward(int(row->Value()), 0);
        row->inventoryItemSave->Quantity = 0;
        Field->SaveSettings();
        RefreshPages();
        Feedback::Play(m_SaleSound);
    }

    void SellEnclosure() {
        Field->DestroyEnclosure();
        Feedback::Play(m_SaleSound);
        // Leaves the menu instead of closing a popup, because AcceptDialog has closed that
        // already.
        Close();
    }

    void BuyAnimal() {
        // Needed although the buy button is hidden in a full pen, because the confirm input
        // reaches this method without the button.
        if (!Field || Field->Enclosure()->FullCapacity()) return;
        fieldsManager->FieldForShop = Field; // each time: the shop clears it when it closes
        viewsManager->ShowNestedView(PanelType::FarmingCropsShopView);
    }

    void DebugLvlUp() {
        if (!selectedAnimal || selectedAnimal->animalSave->ReachedMaxLevel(*selectedAnimal->animalSettings)) return;
        selectedAnimal->animalSave->AddLevel();
        // Shows the new level, price and countdown at once instead of at the next timed refresh.
        RefreshPages();
    }

    // The first call under an open popup only cancels the question, and a second one leaves the
    // menu. If there is no nested view to go back to, the last gameplay view is shown.
    void Close() {
        if (view->IsPopupOpen()) return CloseDialog();
        if (!viewsManager->BackNestedView()) viewsManager->ShowLastGameplayView();
    }

    engine::Held<engine::Blueprint> animalListItemBlueprint, productionItemBlueprint, inventoryRowItemBlueprint;
    engine::Held<engine::Sprite> veryHappyIcon, happyIcon, sadIcon, selectedTabImage, deSelectedTabImage;
    engine::Ref<AutoScrollToSelectedButton> autoScrollAnimals, autoScrollInventory;
    engine::Color positiveOffsetColor, negativeOffsetColor;
    engine::Held<engine::AudioClip> m_SaleSound;
    int areYouSureEnclosureSellID = 20642, areYouSureAnimalSellID = 20648, enclosureWorthSellID = 20641; ///< texts

    // The member hides the class of the same name in here, so the type has to be written as
    // App::Field.
    engine::Ref<App::Field> Field;
    engine::Ref<FieldsManager> fieldsManager;
    // Unscaled, so the refresh does not depend on the game's time scale.
    DurationTimer refreshTimer{TimeType::Unscaled};
    engine::List<AnimalRow> animalListItems;
    engine::List<engine::Ref<ProductionItemControl>> productionItems;
    engine::List<GoodsRow> inventoryItems;
    // Otherwise it refers to a row in animalListItems, so it has to be replaced or cleared
    // whenever those rows are destroyed.
    AnimalRow selectedAnimal; ///< nothing in an empty pen
    // Empty unless the popup is asking something; AcceptDialog checks for that before calling it.
    std::function<void()> OnDialogAcceptAction;
    DialogContext currentDialogContext = DialogContext::None;
    TabType currentTabType = TabType::Animals;
};

}

// The close button and the body are described with the base class, FarmTabsView.
ENGINE_DESCRIBE(App::FarmingEnclosureView) {
    ENGINE_FIELD(buttonSell);
    ENGINE_FIELD(buttonBuyAnimal);
    ENGINE_FIELD(buttonDebugLvlUp);
    ENGINE_FIELD(tabButtonAnimals);
    ENGINE_FIELD(tabbuttonGoods);
    ENGINE_FIELD(tabbuttonManage);
    ENGINE_FIELD(buttonAcceptDialog);
    ENGINE_FIELD(buttonCloseDialog);
    ENGINE_FIELD(buttonSellEnclosure);
    ENGINE_FIELD(animalsContent);
    ENGINE_FIELD(goodsContent);
    ENGINE_FIELD(manageContent);
    ENGINE_FIELD(animalsList);
    ENGINE_FIELD(inventoryList);
    ENGINE_FIELD(animalProduction);
    ENGINE_FIELD(animalProducedIngame);
    ENGINE_FIELD(animalProducedInactive);
    ENGINE_FIELD(animalProducedTotal);
    ENGINE_FIELD(animalName);
    ENGINE_FIELD(animalImage);
    ENGINE_FIELD(animalEmotion);
    ENGINE_FIELD(animalLevel);
    ENGINE_FIELD(animalHunger);
    ENGINE_FIELD(animalNextLevel);
    ENGINE_FIELD(animalConsumption);
    ENGINE_FIELD(animalPrice);
    ENGINE_FIELD(animalPanelContent);
    ENGINE_FIELD(animalOffset);
    ENGINE_FIELD(confirmDialog);
    ENGINE_FIELD(confirmDialogText);
    ENGINE_FIELD(enclosureCapacityValueText);
    ENGINE_FIELD(enclosureFoodValueText);
    ENGINE_FIELD(enclosureFoodLastsValueText);
    ENGINE_FIELD(enclosureWorthText);
    ENGINE_FIELD(animalListScrollbar);
    ENGINE_FIELD(animalDetailScrollbar);
    ENGINE_FIELD(manageScrollbar);
    ENGINE_FIELD(animalsHints);
    ENGINE_FIELD(inventoryHints);
    ENGINE_FIELD(manageHints);
}
// Lists blueprints, sprites, colours, the sound, text ids and the scroll helpers. The field, the
// rows, the selection and the popup's state are left out, as the methods above set them while the
// menu is in use.
ENGINE_DESCRIBE(App::FarmingEnclosureViewController) {
    ENGINE_FIELD(animalListItemBlueprint);
    ENGINE_FIELD(productionItemBlueprint);
    ENGINE_FIELD(inventoryRowItemBlueprint);
    ENGINE_FIELD(veryHappyIcon);
    ENGINE_FIELD(happyIcon);
    ENGINE_FIELD(sadIcon);
    ENGINE_FIELD(selectedTabImage);
    ENGINE_FIELD(deSelectedTabImage);
    ENGINE_FIELD(autoScrollAnimals);
    ENGINE_FIELD(autoScrollInventory);
    ENGINE_FIELD(positiveOffsetColor);
    ENGINE_FIELD(negativeOffsetColor);
    ENGINE_FIELD(m_SaleSound);
    ENGINE_FIELD(areYouSureEnclosureSellID);
    ENGINE_FIELD(areYouSureAnimalSellID);
    ENGINE_FIELD(enclosureWorthSellID);
}
