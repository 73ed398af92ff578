/*
 * Pairs a view and a controller for each of the two carousel shops and keeps what they share in a
 * template base. The views know nothing of the slider: they expose variables that the controller
 * writes, and pass input on through callbacks or message buttons. The controllers hold the slider
 * and answer the messages.
 */
#pragma once
#include "engine/ui/Sprite.h"
#include "foundation/gui/PanelType.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/gui/BaseController.h"
#include "world/interaction/ShopContexts.h"

namespace engine {
class Image;
}

namespace App {

class AbstractMessageButton;
class GunSliderControl;

/// Shows the focused item of the weapon shop's carousel.
class GunShopView final : public BaseView {
    ENGINE_TYPE(GunShopView)
public:
    PanelType GetViewType() const override { return PanelType::GunShop; }
    bool IsGameplayView() const override { return false; }

    // SetFocusedItemData writes these variables together. The name and price texts each combine
    // several of them, so updating only some could show a mix of two items.
    StringVar itemName{"~Name~"}, buyText{""};
    IntVar price{1999}, upgradePrice{999};
    IntVar ammo{199}; ///< that one purchase gives
    BoolVar itemBuyed{false}, itemIsUpgradable{false}, itemIsGun{false}, itemIsMelee{false}, itemIsArmor{false},
        isQuestItem{false}, isItemLocked{false}, isOffered{true};
    engine::Held<engine::Sprite> CurrencyIcon; ///< may be missing
    // Called without a check, so the controller must set them before input arrives. They capture
    // the controller and must not outlive it.
    std::function<void()> RightClicked, LeftClicked;

private:
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;
    void OnRefresh(bool force) override;
    std::string NameText() const;
    std::string PriceText() const;

    engine::Ref<engine::Text> nameLabel, priceLabel, buyLabel;
    engine::Ref<engine::Image> imageCurrency;
    engine::Ref<engine::Button> buyButton;
};

class SkateShopView final : public BaseView {
    ENGINE_TYPE(SkateShopView)
public:
    PanelType GetViewType() const override { return PanelType::SkateShop; }
    bool IsGameplayView() const override { return false; }

    IntVar price{0};

private:
    void OnRegisterInputs() override;
    void OnRefresh(bool force) override;

    engine::Ref<engine::Text> priceLabel;
    engine::Ref<AbstractMessageButton> moveLeftButton, moveRightButton, buyButton, exitButton;
};

/// Runs the carousel of the shop that the player stands in, and turns the screen's messages into moves and purchases.
template <class View>
class CarouselController : public BaseController<View, IShoppingZoneContextData> {
protected:
    // An override has to call this first, because it looks up `slider`.
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    virtual void OnShopBuyClicked() = 0;
    virtual void OnItemFocused() = 0;
    virtual void OnItemBought(const engine::Payload& item) = 0;
    /// Until the screen hides.
    void Listen(engine::Name messageID, std::function<void(const engine::Payload& sender)> handler);

    engine::Ref<GunSliderControl> slider;
    // Unscaled, so the lock also runs out while game time is slowed or stopped. The base doesn't
    // check it; each OnShopBuyClicked has to.
    DurationTimer m_PriceLock{TimeType::Unscaled}; ///< no price answers while it runs

private:
    // One entry for each Listen call, including those of derived controllers, so OnHide ends them
    // all.
    std::vector<std::function<void()>> m_Unsubscribers;
};

class GunShopViewController final : public CarouselController<GunShopView> {
    ENGINE_TYPE(GunShopViewController)
private:
    void OnShow(bool resume) override;
    void OnShopBuyClicked() override;
    void OnItemFocused() override { SetFocusedItemData(); }
    // Also answers ItemUpgraded, so ammunition bought for an owned weapon counts towards
    // challenges.
    void OnItemBought(const engine::Payload& item) override;
    void OnBuyObjectiveActivated(const engine::Payload& objective);
    void SetFocusedItemData();

    int buyTextID = 0, ownedTextID = 0; ///< texts
};

class SkateShopViewController final : public CarouselController<SkateShopView> {
    ENGINE_TYPE(SkateShopViewController)
private:
    void OnShow(bool resume) override;
    void OnShopBuyClicked() override;
    void OnItemFocused() override;
    void OnItemBought(const engine::Payload& item) override;
};

}
