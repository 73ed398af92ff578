/*
 * Runs the menu of one pen, where the player looks over animals, sells them or their goods, opens
 * the shop or sells the whole pen. The view holds the widgets and a set of action slots; the
 * controller fills those slots when shown and writes the widgets from the pen's save entity.
 * Handlers change the saved data, the selected animal or the dialog state, then redraw through
 * `RefreshPages`, which also runs on a timer. One confirmation dialog serves both sales, and its
 * state decides what accepting and closing mean.
 */
#include "gui/farming/FarmScreen.h"
#include "activities/farming/AnimalSaveEntity.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/FarmingTypes.h"
#include "activities/farming/Field.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/saves/FarmTime.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "ai/machines/animals/AnimalEmotion.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/assets/Asset.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/Text.h"
#include "engine/math/Vector.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Sceneling.h"
#include "engine/ui/Image.h"
#include "engine/ui/Sprite.h"
#include "gui/BaseController.h"
#include "gui/DialogContextBase.h"
#include "gui/PanelType.h"
#include "gui/farming/FarmScreen.h"
#include "input/InputActions.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/FarmingSettings.h"
#include "util/time/DurationTimer.h"

namespace App {

/// One pen: its animals, the goods they gave, and the sale of the whole.
class FarmingEnclosureView final : public FarmTabsView<PanelType::FarmingEnclosureView> {
    ENGINE_TYPE(FarmingEnclosureView)
public:
    // The values are indices into `tabs` and `pages`, so their order must match the order of those
    // lists.
    enum TabType { Animals, Inventory, Manage };

    // These slots get their handlers in the controller's `OnShow`.
    Action Sell, BuyAnimal, EnclosureSell, AcceptDialog;
    Button buttonSell, buttonBuyAnimal, buttonSellEnclosure, buttonAcceptDialog, buttonCloseDialog;
    engine::Ref<engine::Sceneling> animalsList, inventoryList, animalProduction, animalPanelContent, confirmDialog;
    Label animalName, animalLevel, animalHunger, animalNextLevel, animalConsumption, animalPrice, animalOffset;
    engine::Ref<engine::Image> animalImage, animalEmotion;
    Label enclosureCapacityValueText, enclosureFoodValueText, enclosureFoodLastsValueText, enclosureWorthText,
        confirmDialogText;

private:
    void OnRegisterInputs() override {
        // The base call adds the pause and shoulder button inputs, so it must stay.
        FarmTabsView::OnRegisterInputs();
        // Selling and buying an animal are also tied to an input action; the bindings after them
        // name only a button.
        Bind(buttonSell, Sell, &InputActions::AltGUI);
        Bind(buttonBuyAnimal, BuyAnimal, &InputActions::AltGUI2);
        Bind(buttonSellEnclosure, EnclosureSell);
        Bind(buttonAcceptDialog, AcceptDialog);
        // The dialog's close button shares the slot of the screen itself. The controller's `Close`
        // tells the two apart by the dialog state.
        Bind(buttonCloseDialog, Close);
    }
};

/// Its context is the pen's `Field`.
class FarmingEnclosureViewController final : public BaseController<FarmingEnclosureView> {
    ENGINE_TYPE(FarmingEnclosureViewController)
    using Rows = engine::List<engine::Ref<FarmRow>>;
    using Record = std::shared_ptr<AnimalSaveEntity>;
    // `None` means that no dialog is open.
    enum class DialogContext { None, SellingAnimal, SellingEnclosure };

    void OnShow(bool resume) override {
        // The context is read only on a fresh show; on resume the pen from before is kept.
        if (!resume) Field = context.As<App::Field>();
        fieldsManager = ServiceLocator::Get<FieldsManager>(false);
        view->Close = [this] { Close(); };
        view->Sell = [this] {
            // The slot is also bound to an input, so the tab and the selection are checked here
            // and not left to the button.
            if (selectedAnimal && IsOnAnimals()) SetDialog(DialogContext::SellingAnimal);
        };
        view->BuyAnimal = [this] { BuyAnimal(); };
        view->EnclosureSell = [this] { SetDialog(DialogContext::SellingEnclosure); };
        view->AcceptDialog = [this] { AcceptDialog(); };
        // Both are reset before the refresh, which reads them. With no selection, the refresh
        // picks the first animal in the sorted list.
        selectedAnimal = {};
        currentDialogContext = DialogContext::None;
        RefreshPages();
        // Comes after the refresh, because `SelectTab` looks for the first button in the page and
        // the rows must be there by then.
        view->SelectTab(FarmingEnclosureView::Animals);
    }

    void OnRefresh(bool) override {
        // Any refresh restarts the timer, so one caused by a click also puts off the next timed
        // one.
        if (refreshTimer.Done()) RefreshPages();
    }

    // Callers use the result without a check, so each animal's settings ID must exist in the
    // settings.
    static engine::Ref<BreedAnimalSettingsItem> Breed(const Record& animal) {
        return SettingsManager::FarmingAnimalsSettings()->Find(animal->AnimalSettingsID);
    }
    // The panel, the dialog and the payout all take the price from here, which keeps the shown and
    // the paid amount on one formula.
    static int SellPrice(const Record& animal) {
        return Breed(animal)->GetSellPrice(animal->blueprintVariationId, animal->level, animal->randomValueOffset);
    }
    static std::string HungerText(const Record& animal) {
        // Decimals are cut off, not rounded: 0.876 becomes 87%.
        return engine::FormatFixed("{0}%", int(animal->hungerPercentage * 100));
    }
    static std::string Amount(float amount, int unitTextID) {
        return engine::Format("{0:00.00} {1}", amount, Feedback::Text(unitTextID));
    }
    // Also false while a dialog is open, so a click on a row cannot swap the animal that is about
    // to be sold.
    bool IsOnAnimals() const {
        return view->SelectedTab() == FarmingEnclosureView::Animals && currentDialogContext == DialogContext::None;
    }

    // Redraws everything from the saved data and the current state. Handlers therefore only change
    // state and call this, without touching widgets one by one.
    void RefreshPages() {
        refreshTimer.Run(1);
        // The dialog's visibility follows from the state, and is set even when there is no pen.
        view->confirmDialog->SetActive(currentDialogContext != DialogContext::None);
        if (!Field) return;
        RefreshAnimals();
        RefreshGoods();
        FarmingFieldSaveEntity& saved = *Field->SaveEntity;
        // With 3 animals and room for 8 this reads "3/8".
        view->enclosureCapacityValueText->SetText(
            engine::Format("{0}/{1}", saved.animals.Count(), Field->Enclosure()->MaxCapacity));
        view->enclosureFoodValueText->SetText(engine::Format("{0:00.00}%", saved.GetFoodLevel() * 100));
        view->enclosureFoodLastsValueText->SetText(saved.FoodLastsTime());
        view->enclosureWorthText->SetText(FarmText(enclosureWorthSellID, saved.EnclosureWorth()));
        // With no dialog open the enclosure text is written as well, which does not matter because
        // the panel is inactive.
        view->confirmDialogText->SetText(currentDialogContext == DialogContext::SellingAnimal && selectedAnimal
                                             ? FarmText(areYouSureAnimalSellID, SellPrice(selectedAnimal))
                                             : FarmText(areYouSureEnclosureSellID, saved.EnclosureWorth()));
    }

    void RefreshAnimals() {
        constexpr int LevelTextID = 19325, HungerTextID = 19320;
        // A copy of the list, so the sort below leaves the saved order alone. The records are
        // shared pointers, so the updates still reach the saved animals.
        auto animals = Field->SaveEntity->animals;
        // Runs before the sort and the texts, so both use the updated values.
        for (const Record& animal : animals) animal->UpdateAnimal(*Breed(animal), *Field->SaveEntity);
        // Highest level first. Equal levels keep their saved order: levels 2, 5, 2 become 5, 2, 2
        // with the two 2s in the order they had, so rows do not jump between refreshes.
        std::ranges::stable_sort(animals, std::greater(), [](const Record& animal) { return animal->level; });
        // Compares pointers, not contents. An empty selection or an animal that has left the pen
        // is replaced by the first of the sorted list, or by null if the pen is empty.
        if (!animals.Contains(selectedAnimal)) selectedAnimal = animals.IsEmpty() ? nullptr : animals[0];
        FillRows(animalListItems, animals.Count(), animalListItemBlueprint, view->animalsList,
                 [&](FarmRow& row, int i) {
                     const Record animal = animals[size_t(i)];
                     row.Show(Breed(animal)->SmallIcon(),
                              {Breed(animal)->GetVariantName(animal->blueprintVariationId),
                               FarmText(LevelTextID, animal->level), FarmText(HungerTextID, HungerText(animal))});
                     // This list uses `progress` to mark the selected animal, so its blueprint
                     // must have that image even though other rows may lack it.
                     row.progress->SetEnabled(animal == selectedAnimal);
                     // Captures the record and not the index, so the click still means the same
                     // animal after the order changes.
                     row.SetButton(0, [this, animal] {
                         if (IsOnAnimals()) selectedAnimal = animal;
                         RefreshPages();
                     });
                 });
        view->buttonBuyAnimal->Sceneling()->SetActive(!Field->Enclosure()->FullCapacity());
        view->buttonSell->Sceneling()->SetActive(bool(selectedAnimal));
        view->animalPanelContent->SetActive(bool(selectedAnimal));
        if (selectedAnimal) RefreshAnimalPanel(selectedAnimal);
    }

    void RefreshAnimalPanel(const Record& animal) {
        const auto breed = Breed(animal);
        // Any fraction is dropped toward zero, so an offset smaller than 1 either way counts as 0
        // for both sign and colour.
        const int offset = int(animal->randomValueOffset);
        view->animalName->SetText(breed->GetVariantName(animal->blueprintVariationId));
        view->animalImage->SetSprite(breed->GetVariantIcon(animal->blueprintVariationId));
        view->animalLevel->SetText(std::to_string(animal->level));
        view->animalHunger->SetText(HungerText(animal));
        // At the top level there is nothing left to count down to, so a dash is shown.
        view->animalNextLevel->SetText(
            animal->ReachedMaxLevel(*breed) ? "-" : FarmTime::Countdown(animal->GetSecondsToNextLevel(*breed)));
        view->animalConsumption->SetText(engine::Format("{0:0.00}", breed->FoodConsumptionAdditionByLevel()));
        view->animalPrice->SetText(engine::Format("{0}₡", SellPrice(animal)));
        // `std::to_string` writes the minus but no plus: 5 gives "+5", -3 gives "-3" and 0 gives
        // "0".
        view->animalOffset->SetText((offset > 0 ? "+" : "") + std::to_string(offset));
        view->animalOffset->SetColor(offset > 0   ? positiveOffsetColor
                                     : offset < 0 ? negativeOffsetColor
                                                  : engine::Color::White);
        // Every emotion other than `Sad` and `VeryHappy` gets the happy icon.
        view->animalEmotion->SetSprite(animal->currentEmotion == AnimalEmotion::Sad         ? sadIcon
                                       : animal->currentEmotion == AnimalEmotion::VeryHappy ? veryHappyIcon
                                                                                            : happyIcon);

        // There is a row for each kind of goods the breed can give, even if this animal has no
        // record of it yet.
        const auto& presets = breed->Goods().Goods();
        FillRows(productionItems, presets.Count(), productionItemBlueprint, view->animalProduction,
                 [&](FarmRow& row, int i) {
                     const AnimalGoodsPresetData& preset = presets[size_t(i)];
                     const auto goods = SettingsManager::FarmingAnimalsGoodsSettings()->Find(preset.GoodsID());
                     // Null when the animal has no record for these goods.
                     const auto* product = animal->animalProducts.Find(
                         [&](const auto& each) { return each->GoodsID == preset.GoodsID(); });
                     // The member pointer picks which of the three counters to show. The text is
                     // empty without a record or if the goods cannot be sold, and a negative
                     // amount shows as 0.
                     const auto produced = [&](float AnimalProductSaveEntity::* amount) {
                         return product && goods->CanBeSold()
                                    ? Amount(std::max((**product).*amount, 0.0f), goods->UnitsTotalID())
                                    : "";
                     };
                     row.Show(goods->Icon(),
                              {Feedback::Text(goods->TitleID()),
                               Amount(float(preset.GetIncrementedValue(animal->level, animal->randomValueOffset)),
                                      goods->UnitsID()),
                               produced(&AnimalProductSaveEntity::CumulatedIngame),
                               produced(&AnimalProductSaveEntity::CumulatedInactivity),
                               produced(&AnimalProductSaveEntity::CumulatedLifetimeTotal)});
                 });
    }

    void RefreshGoods() {
        // A reference this time: nothing is sorted, so rows follow the saved order.
        const auto& stock = Field->SaveEntity->products;
        FillRows(inventoryItems, stock.Count(), inventoryRowItemBlueprint, view->inventoryList,
                 [&](FarmRow& row, int i) {
                     const auto item = stock[size_t(i)];
                     const auto goods = SettingsManager::FarmingAnimalsGoodsSettings()->Find(item->GoodsID);
                     row.Show(goods->Icon(),
                              {Feedback::Text(goods->TitleID()), Amount(item->Quantity, goods->UnitsTotalID()),
                               engine::Format("{0:00.00} ₡", goods->GetTotalSellPrice(item->Quantity))});
                     row.SetButton(0, [this, item, goods] {
                         // `std::exchange` empties the stock and passes the old quantity on to the
                         // price, so a second click finds 0 to sell. The payout drops decimals:
                         // goods worth 12.75 pay 12, while the row shows the fraction.
                         fieldsManager->AddReward(int(goods->GetTotalSellPrice(std::exchange(item->Quantity, 0))), 0);
                         // Must follow the line above, so that the stock is already zero when the
                         // pen is saved.
                         Field->SaveSettings();
                         Feedback::Play(m_SaleSound);
                         RefreshPages();
                     });
                 });
    }

    void BuyAnimal() {
        // Repeats the capacity check that hides the button, because the input action can also lead
        // here.
        if (!Field || !IsOnAnimals() || Field->Enclosure()->FullCapacity()) return;
        // The pen is passed through this field, as the nested view is opened without a context.
        fieldsManager->FieldForShop = Field;
        viewsManager->ShowNestedView(PanelType::FarmingCropsShopView);
    }

    void SetDialog(DialogContext dialog) {
        currentDialogContext = dialog;
        // Comes before the focus change, so the dialog is active by the time its accept button is
        // selected.
        RefreshPages();
        // Selecting the current tab again moves the focus from the closed dialog back to the page.
        if (dialog == DialogContext::None)
            view->SelectTab(view->SelectedTab());
        else
            view->SelectFirst(view->buttonAcceptDialog);
    }

    void AcceptDialog() {
        // Kept in a local, because `SetDialog` below resets the state and the last step still
        // needs it.
        const DialogContext accepted = currentDialogContext;
        if (accepted == DialogContext::None || !Field) return;
        Feedback::Play(m_SaleSound);
        if (accepted == DialogContext::SellingEnclosure) {
            // Selling the whole pen leaves everything to the field; no reward is added in this
            // method.
            Field->DestroyEnclosure();
        } else if (const Record sold = std::exchange(selectedAnimal, {})) {
            // The price is worked out before the animal is removed. `sold` holds the record alive
            // through both calls, while the cleared selection lets the next refresh choose another
            // animal.
            fieldsManager->AddReward(SellPrice(sold), 0);
            Field->Enclosure()->RemoveAnimal(sold.get(), true);
        }
        SetDialog(DialogContext::None);
        // Only after the dialog state is back to `None`; before that, `Close` would just dismiss
        // the dialog and stay on the screen.
        if (accepted == DialogContext::SellingEnclosure) Close();
    }

    // Closes one layer at a time: first an open dialog, then the nested view, and if there was
    // none to go back from, it returns to the last gameplay view.
    void Close() {
        if (currentDialogContext != DialogContext::None) return SetDialog(DialogContext::None);
        if (!viewsManager->BackNestedView()) viewsManager->ShowLastGameplayView();
    }

    engine::Held<engine::Blueprint> animalListItemBlueprint, productionItemBlueprint, inventoryRowItemBlueprint;
    engine::Held<engine::Sprite> veryHappyIcon, happyIcon, sadIcon;
    engine::Color positiveOffsetColor, negativeOffsetColor;
    engine::Held<engine::AudioClip> m_SaleSound;
    // Not among the described fields below, unlike the icons and colours above.
    int areYouSureEnclosureSellID = 20642, areYouSureAnimalSellID = 20648, enclosureWorthSellID = 20641; ///< texts

    // The member hides the class name within this class, so the type has to be written
    // `App::Field`.
    engine::Ref<App::Field> Field;
    engine::Ref<FieldsManager> fieldsManager;
    DurationTimer refreshTimer{TimeType::Unscaled};
    Rows animalListItems, productionItems, inventoryItems;
    // Null when the pen has no animals.
    Record selectedAnimal;
    DialogContext currentDialogContext = DialogContext::None;
};

}

ENGINE_DESCRIBE(App::FarmingEnclosureView) {
    ENGINE_FIELD(buttonClose);
    // `SelectTab` walks these three lists with one index, so each tab needs a page and a text ID
    // at the same position.
    ENGINE_FIELD(tabs);
    ENGINE_FIELD(pages);
    ENGINE_FIELD(tabTextIDs);
    ENGINE_FIELD(buttonSell);
    ENGINE_FIELD(buttonBuyAnimal);
    ENGINE_FIELD(buttonSellEnclosure);
    ENGINE_FIELD(buttonAcceptDialog);
    ENGINE_FIELD(buttonCloseDialog);
    ENGINE_FIELD(animalsList);
    ENGINE_FIELD(inventoryList);
    ENGINE_FIELD(animalProduction);
    ENGINE_FIELD(animalPanelContent);
    ENGINE_FIELD(confirmDialog);
    ENGINE_FIELD(animalName);
    ENGINE_FIELD(animalLevel);
    ENGINE_FIELD(animalHunger);
    ENGINE_FIELD(animalNextLevel);
    ENGINE_FIELD(animalConsumption);
    ENGINE_FIELD(animalPrice);
    ENGINE_FIELD(animalOffset);
    ENGINE_FIELD(animalImage);
    ENGINE_FIELD(animalEmotion);
    ENGINE_FIELD(enclosureCapacityValueText);
    ENGINE_FIELD(enclosureFoodValueText);
    ENGINE_FIELD(enclosureFoodLastsValueText);
    ENGINE_FIELD(enclosureWorthText);
    ENGINE_FIELD(confirmDialogText);
}
// Lists the blueprints, icons, colours and sound; the pen, the selection and the dialog state are
// left out because `OnShow` sets them.
ENGINE_DESCRIBE(App::FarmingEnclosureViewController) {
    ENGINE_FIELD(animalListItemBlueprint);
    ENGINE_FIELD(productionItemBlueprint);
    ENGINE_FIELD(inventoryRowItemBlueprint);
    ENGINE_FIELD(veryHappyIcon);
    ENGINE_FIELD(happyIcon);
    ENGINE_FIELD(sadIcon);
    ENGINE_FIELD(positiveOffsetColor);
    ENGINE_FIELD(negativeOffsetColor);
    ENGINE_FIELD(m_SaleSound);
}
