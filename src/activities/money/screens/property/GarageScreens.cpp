/*
 * Lets the player put vehicles into a garage or take them out, and buy or rent a stolen one. The
 * offer screen starts a deposit or opens the withdrawal screen with the same context. There the
 * controller copies the garaged vehicles of one category into the view's list, and the view draws
 * it once DataChanged is set. Clicks come back as indexes into that list, and selecting a vehicle
 * prepares its withdrawal in the context, so the selection marks and the context must change
 * together. UpdateAvailability ends each such change.
 */
#include "activities/money/garage/GarageManager.h"
#include "activities/money/screens/ActivityScreen.h"
#include "activities/shop/ShopFeedback.h"
#include "engine/loop/Time.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Layout.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/TextColors.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/gui/controls/SmallControls.h"
#include "foundation/services/ads/RewardedAdOffer.h"
#include "foundation/settings/catalogues/AdsInGameSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"

namespace App {

using engine::List, engine::Ref;

class GarageOfferView final : public ActivityView<PanelType::GarageOffer> {
    ENGINE_TYPE(GarageOfferView)
public:
    Action Deposit, Withdraw;
    BoolVar canWithdraw{false};

private:
    void OnRegisterInputs() override {
        ActivityView::OnRegisterInputs();
        Bind(buttonDeposit, Deposit);
        Bind(buttonWithdraw, Withdraw);
        SelectFirst(buttonDeposit);
    }
    void OnRefresh(bool) override {
        // Touches the button only when the value has changed since it was last drawn.
        if (VarIsDirty(canWithdraw)) buttonWithdraw->Sceneling()->SetActive(canWithdraw.Value());
    }
    Button buttonDeposit, buttonWithdraw;
};

class GarageOfferViewController final : public BaseController<GarageOfferView, IGarageManagerContext> {
    ENGINE_TYPE(GarageOfferViewController)
    void OnInitialize() override {
        view->Close = [this] { viewsManager->ShowLastGameplayView(); };
        view->Deposit = [this] { context->StartDeposit(), viewsManager->ShowLastGameplayView(); };
        // Opened as a nested view, so that closing it can lead back to this offer.
        view->Withdraw = [this] { viewsManager->ShowNestedView(PanelType::GarageWithdraw, GetContext()); };
    }
    // Without a context, or with an empty garage, there is nothing to withdraw and the button is
    // hidden.
    void OnShow(bool) override { view->canWithdraw.SetValue(context && !context->IsEmpty()); }
};

// One row's data: a copy of the garaged vehicle and the state of its row. The list is rebuilt for
// each category, so pointers into it do not outlive a change of tab.
struct VehicleGUIData {
    App::VehicleData VehicleData;
    bool IsSelected = false;
    bool IsDisabled = false; ///< no spawn point is left for it
};

struct VehiclePicture {
    ENGINE_RECORD(VehiclePicture)
    VehicleType Type{};
    engine::Held<engine::Sprite> Sprite;
};

/// A row of the withdrawal list. A stolen vehicle's row counts down to its loss.
class GaragedVehicleItemControl final : public engine::Component {
    ENGINE_TYPE(GaragedVehicleItemControl)
public:
    static constexpr float REFRESH_TIME = 0.5f; ///< seconds of real time

    // Fills the row and may be called again for another vehicle, so every part is set both ways,
    // for stolen and not stolen.
    void SetSettings(const VehicleGUIData& data) {
        constexpr int LostTextID = 4017;
        const VehicleSettingsItem& vehicle = *data.VehicleData.Settings;
        // A vehicle without a name is shown by its ID.
        const std::string& name = vehicle.Name().empty() ? vehicle.ID() : vehicle.Name();
        stolen = data.VehicleData.Stolen;
        const std::string mark = "[" + Feedback::Text(LostTextID) + "]";
        textName->SetText(
            stolen ? LocalizationManager::Instance().GetColoredText(mark, TextColors::Refusal) + " " + name : name);
        textName->SetColor(vehicle.Prices().IsPremium() ? colorPremium : colorTextDefault);
        // Looks for a picture of the vehicle's own type. As the first entry is the fallback, the
        // list must not be empty.
        const auto* known = pictures.Find([&](const VehiclePicture& each) { return each.Type == vehicle.type; });
        picture->SetSprite(known ? known->Sprite : pictures.First().Sprite);
        button->SetInteractable(!data.IsDisabled);
        imageSelected->SetActive(data.IsSelected);
        imageDisabled->SetActive(data.IsDisabled);
        lostState->SetActive(bool(stolen));
        engine::RectTransform::Of(Sceneling())->SetHeight(stolen ? expandedHeight : m_Height);
        // A timer at zero makes the call below write the time at once. Otherwise a reused row
        // could show the last vehicle's time for up to half a second.
        timer = 0;
        OnFrame(0);
    }
    std::function<void()> Selected;
    Ref<engine::Button> button;

private:
    void OnObjectCreated() override {
        // Colour and height are read here, before SetSettings changes them, as it needs both to
        // restore a row.
        colorTextDefault = textName->GetColor();
        m_Height = engine::RectTransform::Of(Sceneling())->Height();
        // The callback is looked up at the click, so the view can replace Selected on each fill
        // without adding another handler.
        button->Clicked().Add(this, [this] { Selected(); });
    }
    void OnFrame(float) override {
        // The timer runs only for a stolen vehicle. Unscaled time keeps the text going at the same
        // pace when game time is slowed or stopped.
        if (!stolen || (timer -= engine::Time::UnscaledDelta()) > 0) return;
        timer = REFRESH_TIME;
        // Duration is compared with the clock, so it holds the moment of the loss and not a
        // length. A tick is 100 nanoseconds, ten million to a second: 37,250,000,000 ticks left
        // are 3725 seconds, shown as 01:02:05. Once the moment has passed, it stays at 00:00:00.
        const int64_t seconds =
            std::max<int64_t>(0, stolen->Duration.ticks - engine::DateTime::UtcNow().ticks) / 10'000'000;
        textTimeOut->SetText(
            engine::FormatFixed("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60));
    }

    Ref<engine::Sceneling> imageDisabled, imageSelected, lostState;
    Ref<engine::Text> textName, textTimeOut;
    Ref<engine::Image> picture;
    List<VehiclePicture> pictures; ///< the first stands for all kinds without one
    engine::Color colorPremium, colorTextDefault;
    float expandedHeight = 75; ///< canvas units, while it counts down
    float m_Height = 0;        ///< otherwise
    // Empty for a vehicle that is not stolen.
    std::optional<StolenData> stolen;
    float timer = 0;
};

// Draws what the controller has put into the public members and reports clicks by index or
// category. It changes neither the list nor the selection itself.
class GarageWithdrawView final : public ActivityView<PanelType::GarageWithdraw> {
    ENGINE_TYPE(GarageWithdrawView)
public:
    Action Spawn, Buy, Rent;
    std::function<void(int index)> ItemSelected;
    std::function<void(VehicleCategory)> CategorySelected;
    List<VehicleGUIData> GUIData;
    List<VehicleCategory> Categories;
    VehicleCategory Category{};
    // Set last, after the other values; none of them is drawn without it.
    bool DataChanged = false;
    BoolVar canSpawn{false}, isBuyVisible{false}, isRentVisible{false}, hasMoneyToBuy{false};
    IntVar buyPrice{0};
    Button buttonRent;
    Label textRent;

private:
    void OnRegisterInputs() override {
        ActivityView::OnRegisterInputs();
        Bind(buttonSpawn, Spawn);
        Bind(buttonBuy, Buy);
        Bind(buttonRent, Rent);
    }
    void OnRefresh(bool force) override {
        // Clears the flag while testing it, so the lists are filled once for each change.
        if (!std::exchange(DataChanged, false)) return;
        buttonSpawn->SetInteractable(canSpawn.Value());
        buttonBuy->Sceneling()->SetActive(isBuyVisible.Value());
        buttonRent->Sceneling()->SetActive(isRentVisible.Value());
        textPrice->SetText(Feedback::Money(buyPrice.Value()));
        textPrice->SetColor(hasMoneyToBuy.Value() ? Feedback::Green : Feedback::Red);
        // Taken before the tabs are filled, to tell new ones from those kept: with 2 tabs and 4
        // categories, only tabs 2 and 3 are initialised. A kept tab needs no new callback, since
        // its own reads the category at its index when it is called.
        const int known = tabs.Count();
        FillRows(tabs, Categories.Count(), categoryItemBlueprint, categoryList, [&](SelectableItemControl& tab, int i) {
            if (i >= known) tab.Initialize([this, i](const auto&) { CategorySelected(Categories[size_t(i)]); });
            tab.SetText(LocalizationManager::GetEnumText(Categories[size_t(i)]));
            tab.SetIsSelected(Categories[size_t(i)] == Category);
        });
        FillRows(rows, GUIData.Count(), listItemBlueprint, listRect, [this](GaragedVehicleItemControl& row, int i) {
            // The index belongs to the present GUIData, and the controller uses it without a check
            // of its own.
            row.Selected = [this, i] { ItemSelected(i); };
            row.SetSettings(GUIData[size_t(i)]);
        });
        autoScrollItems->RefreshSelectableButtons(false);
        // The focus chooses a tab, so a lost focus must come back to the one that is shown.
        const int shown = Categories.IndexOf(Category);
        // An empty garage has no tabs, and then there is nothing to focus.
        if (shown < 0) return;
        engine::EventSystem::SetFirstSelected(tabs[size_t(shown)]->Sceneling());
        if (force) SelectFirst(tabs[size_t(shown)]->FindComponent<engine::Button>());
    }

    Button buttonSpawn, buttonBuy;
    Label textPrice;
    Ref<engine::Sceneling> listRect, categoryList;
    engine::Held<engine::Blueprint> listItemBlueprint, categoryItemBlueprint;
    Ref<AutoScrollToSelectedButton> autoScrollItems;
    List<Ref<GaragedVehicleItemControl>> rows;
    List<Ref<SelectableItemControl>> tabs;
};

// Keeps the view's list and the context's prepared vehicles in step, and decides what can be
// spawned, bought or rented.
class GarageWithdrawViewController final : public BaseController<GarageWithdrawView, IGarageManagerContext> {
    ENGINE_TYPE(GarageWithdrawViewController)
    void OnInitialize() override {
        BaseController::OnInitialize();
        // Leaving gives up the selection, so no vehicle stays prepared for withdrawal.
        view->Close = [this] { CancelAll(), viewsManager->BackNestedView(); };
        view->Spawn = [this] {
            // Spawns what SelectItem has prepared in the context; the list itself is not passed.
            context->SpawnVehicles(), viewsManager->ShowLastGameplayView(), ShopFeedback::PlaySlide();
        };
        view->ItemSelected = [this](int index) { SelectItem(index), ShopFeedback::PlaySlide(); };
        view->CategorySelected = [this](VehicleCategory category) {
            ShopFeedback::PlaySlide();
            // The choice is cancelled first, because ShowCategory clears the list that tells what
            // was selected. The tab already shown is skipped, or a focus returning to it would
            // drop the selection.
            if (category != view->Category) CancelAll(), ShowCategory(category);
        };
        view->Buy = [this] {
            VehicleData* stolen = SingleStolen();
            // Anything but exactly one selected stolen vehicle makes this do nothing.
            if (stolen) context->Buy(*stolen) ? ShopFeedback::PlayBuy() : ShopFeedback::PlayNoMoney();
            UpdateAvailability();
        };
        view->Rent = [this] {
            if (!m_Advert.CanWatch()) return;
            ShopFeedback::PlaySlide();
            m_Advert.Watch(this, [this](AdsShowResultType result) {
                // The vehicle is looked up after the advert and not before, since the selection
                // may have changed meanwhile and a pointer kept from before could lead into a
                // rebuilt list.
                if (VehicleData* stolen = SingleStolen(); stolen && result == AdsShowResultType::Completed)
                    context->Rent(*stolen, m_Advert.Item->Data().RewardTime());
                // Runs for every outcome, as the advert may no longer be on offer.
                UpdateAvailability();
            });
        };
    }

    void OnShow(bool resume) override {
        // A resumed screen keeps its category and selection.
        if (resume || !context) return;
        // A delivery by phone leads past this screen's exit, and the garage would keep what was chosen.
        for (const VehicleData& vehicle : Garaged()) context->CancelVehicleWithdraw(vehicle);
        m_Advert.Bind(m_StolenVehicleBonusTimeAdInGameID);
        view->Categories.Clear();
        // One tab for each category present: three vehicles of two categories give two tabs.
        for (const VehicleData& vehicle : Garaged()) view->Categories.AddUnique(vehicle.Settings->Category());
        // Ordered by the name of the enum value, not by its number.
        std::ranges::sort(view->Categories.Span(), {},
                          [](VehicleCategory category) { return engine::EnumText(category); });
        ShowCategory(view->Categories.IsEmpty() ? VehicleCategory::CommonCar : view->Categories[0]);
        // A lone vehicle is chosen for the player, unless it cannot be withdrawn. Only the
        // category shown counts, not the whole garage.
        if (view->GUIData.Count() == 1 && !view->GUIData[0].IsDisabled) SelectItem(0);
    }

    // Asks the context anew on every call, so the result is a snapshot.
    List<VehicleData> Garaged() const {
        List<VehicleData> vehicles;
        context->GetGaragedVehicles(vehicles);
        return vehicles;
    }
    void ShowCategory(VehicleCategory category) {
        view->Category = category;
        view->GUIData.Clear();
        // New entries start unselected, so whatever was selected before must have been cancelled
        // by now.
        for (const VehicleData& vehicle : Garaged())
            if (vehicle.Settings->Category() == category) view->GUIData.Add({vehicle});
        UpdateAvailability();
    }
    void SelectItem(int index) {
        VehicleGUIData& entry = view->GUIData[size_t(index)];
        // A second click on the same row takes the choice back. The mark is turned first, and its
        // new value decides what the context is told.
        entry.IsSelected = !entry.IsSelected;
        entry.IsSelected ? context->PrepareVehicleWithdraw(entry.VehicleData)
                         : context->CancelVehicleWithdraw(entry.VehicleData);
        UpdateAvailability();
    }
    // Tells the context only. The marks in the list stay, so the caller must leave the screen or
    // rebuild the list afterwards.
    void CancelAll() {
        for (const VehicleGUIData& entry : view->GUIData)
            if (entry.IsSelected) context->CancelVehicleWithdraw(entry.VehicleData);
    }
    /// The selected stolen vehicle, when there is exactly one.
    VehicleData* SingleStolen() {
        // With two stolen vehicles selected it would be unclear which one to pay for, so the
        // result is null, as with none. Selected vehicles that are not stolen do not count: one
        // stolen and two others still give the stolen one.
        const auto isOne = [](const VehicleGUIData& entry) { return entry.IsSelected && entry.VehicleData.Stolen; };
        return std::ranges::count_if(view->GUIData, isOne) == 1 ? &view->GUIData.Find(isOne)->VehicleData : nullptr;
    }
    // Must follow every change of the list or the selection, as it derives the state of all rows
    // and buttons from them.
    void UpdateAvailability() {
        // A selected row stays enabled even when no further vehicle fits, or it could not be
        // deselected.
        for (VehicleGUIData& entry : view->GUIData)
            entry.IsDisabled = !entry.IsSelected && !context->CanWithdrawVehicle(entry.VehicleData);
        view->canSpawn.SetValue(view->GUIData.Find([](const VehicleGUIData& entry) { return entry.IsSelected; }));
        const VehicleData* stolen = SingleStolen();
        view->isBuyVisible.SetValue(stolen);
        view->isRentVisible.SetValue(stolen && m_Advert.CanWatch());
        if (view->isRentVisible.Value()) m_Advert.UpdateControls(view->buttonRent, view->textRent);
        // Without a single stolen vehicle the old price stays, which is not seen because the buy
        // button is hidden.
        if (stolen) view->buyPrice.SetValue(stolen->Settings->GetPrice(gameplayDirector, ShopType::Default));
        view->hasMoneyToBuy.SetValue(context->HasMoney(view->buyPrice.Value()));
        view->DataChanged = true;
    }

    std::string m_StolenVehicleBonusTimeAdInGameID;
    RewardedAdOffer m_Advert;
};

}

ENGINE_DESCRIBE(App::GarageOfferView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(buttonDeposit);
    ENGINE_FIELD(buttonWithdraw);
}
ENGINE_DESCRIBE(App::GarageOfferViewController) {}
ENGINE_DESCRIBE(App::VehiclePicture) {
    ENGINE_FIELD(Type);
    ENGINE_FIELD(Sprite);
}
ENGINE_DESCRIBE(App::GaragedVehicleItemControl) {
    ENGINE_FIELD(picture);
    ENGINE_FIELD(pictures);
    ENGINE_FIELD(expandedHeight);
    ENGINE_FIELD(button);
    ENGINE_FIELD(imageDisabled);
    ENGINE_FIELD(imageSelected);
    ENGINE_FIELD(lostState);
    ENGINE_FIELD(textName);
    ENGINE_FIELD(textTimeOut);
    ENGINE_FIELD(colorPremium);
}
ENGINE_DESCRIBE(App::GarageWithdrawView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(buttonSpawn);
    ENGINE_FIELD(buttonBuy);
    ENGINE_FIELD(buttonRent);
    ENGINE_FIELD(textPrice);
    ENGINE_FIELD(textRent);
    ENGINE_FIELD(listRect);
    ENGINE_FIELD(categoryList);
    ENGINE_FIELD(listItemBlueprint);
    ENGINE_FIELD(categoryItemBlueprint);
    ENGINE_FIELD(autoScrollItems);
}
ENGINE_DESCRIBE(App::GarageWithdrawViewController) { ENGINE_FIELD(m_StolenVehicleBonusTimeAdInGameID); }
