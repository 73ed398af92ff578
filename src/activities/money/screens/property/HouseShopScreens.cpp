/*
 * Sells houses, rooms and furniture for game money through one shared view and one shared
 * controller. When a screen is shown, its controller reads price and texts from the context and
 * puts them into the view's variables, and the refresh redraws those that changed. The buy action
 * calls OnBuy, the step that differs for each kind of goods, and its result decides between
 * leaving with a sound and staying with a refusal.
 */
#include "activities/money/houses/House.h"
#include "activities/money/screens/ActivityScreen.h"
#include "activities/shop/ShopFeedback.h"
#include "foundation/gui/GlobalVars.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/controls/OfferLook.h"
#include "foundation/settings/SettingsManager.h"

namespace App {

/// Offers one thing for game money.
template <PanelType Type>
class OfferView : public ActivityView<Type> {
public:
    std::function<void()> Buy;
    IntVar price{0};
    StringVar furnitureName{""}, furnitureDescription{""};

protected:
    /// The confirm action has one meaning here, wherever the focus is.
    bool IgnoreEventSystem() const override { return true; }
    void OnRegisterInputs() override {
        ActivityView<Type>::OnRegisterInputs();
        // Both the button and the confirm action buy.
        this->Bind(buttonBuy, Buy, &InputActions::Yes);
    }
    void OnRefresh(bool) override {
        const IntVar& money = this->vars->player.score;
        if (this->VarIsDirty(price)) textPrice->SetText(Feedback::Money(price.Value()));
        // Depends on the money as well as the price, so the offer's look follows when the player
        // earns or spends while the screen is open. A price of 100 is affordable with exactly 100.
        if (this->VarIsDirty(price, money)) OfferLook::Show(buttonBuy, textPrice, money.Value() >= price.Value());
        // The check of the name stands for both texts, so a layout has either both or neither.
        if (textName) this->Draw(textName, furnitureName), this->Draw(textDescription, furnitureDescription);
    }

    engine::Ref<engine::Button> buttonBuy;
    engine::Ref<engine::Text> textPrice, textName, textDescription; ///< a house has only the price
};

template <class View, class Context>
class OfferController : public BaseController<View, Context> {
protected:
    // Makes the purchase and returns whether it succeeded. On false the screen stays open.
    virtual bool OnBuy() = 0;
    void OnInitialize() override {
        BaseController<View, Context>::OnInitialize();
        this->view->Close = [this] { this->viewsManager->ShowLastGameplayView(); };
        // Calls OnBuy through the object when pressed, so the purchase of the derived controller
        // is the one that runs.
        this->view->Buy = [this] {
            if (!OnBuy()) return ShopFeedback::PlayNoMoney();
            ShopFeedback::PlayBuy();
            this->viewsManager->ShowLastGameplayView();
        };
    }
    // The IDs may be left out for goods whose view has no name and description, as the house does.
    void Offer(int price, int nameID = 0, int descriptionID = 0) {
        this->shared->scoreSnippet.SetActive(true);
        this->view->price.SetValue(price);
        this->view->furnitureName.SetValue(Feedback::Text(nameID));
        this->view->furnitureDescription.SetValue(Feedback::Text(descriptionID));
    }
};

class HouseShopView final : public OfferView<PanelType::HouseShop> {
    ENGINE_TYPE(HouseShopView)
};
class HouseRoomShopView final : public OfferView<PanelType::HouseRoomShop> {
    ENGINE_TYPE(HouseRoomShopView)
};
class FurnitureShopView final : public OfferView<PanelType::FurnitureShop> {
    ENGINE_TYPE(FurnitureShopView)
};

class HouseShopViewController final : public OfferController<HouseShopView, House> {
    ENGINE_TYPE(HouseShopViewController)
    void OnShow(bool) override {
        if (context) Offer(context->GetHousePrice());
    }
    bool OnBuy() override {
        if (!context->BuyHouse()) return false;
        // Counted only after the purchase has succeeded, so a refused one adds no progress.
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "buyHouses", 1);
        return true;
    }
};

class HouseRoomShopViewController final : public OfferController<HouseRoomShopView, HouseRoom> {
    ENGINE_TYPE(HouseRoomShopViewController)
    void OnShow(bool) override {
        if (context) Offer(context->GetPrice(), context->RoomData().NameID, context->RoomData().DescriptionID);
    }
    bool OnBuy() override { return context->BuyRoom(); }
};

class FurnitureShopViewController final : public OfferController<FurnitureShopView, FurnitureShoppingZone> {
    ENGINE_TYPE(FurnitureShopViewController)
    void OnShow(bool) override {
        if (!context) return;
        // The spawn point knows only the item's ID; its texts come from the furniture catalogue.
        const auto item = SettingsManager::FurnitureSettings()->Find(context->SpawnPoint()->itemID);
        Offer(context->GetPrice(), item->NameID(), item->DescriptionID());
    }
    bool OnBuy() override { return context->BuyFurniture(); }
};

}

// Describes a view together with its controller, whose name must be that of the view followed by
// Controller: HouseShopView also describes HouseShopViewController.
#define APP_DESCRIBE_OFFER(View)       \
    ENGINE_DESCRIBE(App::View) {       \
        ENGINE_FIELD(buttonClose);     \
        ENGINE_FIELD(buttonBuy);       \
        ENGINE_FIELD(textPrice);       \
        ENGINE_FIELD(textName);        \
        ENGINE_FIELD(textDescription); \
    }                                  \
    ENGINE_DESCRIBE(App::View##Controller) {}
APP_DESCRIBE_OFFER(HouseShopView)
APP_DESCRIBE_OFFER(HouseRoomShopView)
APP_DESCRIBE_OFFER(FurnitureShopView)
#undef APP_DESCRIBE_OFFER
