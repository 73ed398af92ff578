/*
 * Declares three shop screens, each a view with its controller. The views share their bindings
 * through ShopViewBase and differ in panel type and in the extra inputs they add. Two controllers
 * implement IShopViewController and can be told to exit from outside; the trailer shop's
 * controller closes through its private OnExit instead.
 */
#pragma once
#include "foundation/gui/PanelType.h"
#include "world/gui/BaseController.h"
#include "world/interaction/ShopContexts.h"

namespace App {

class ShopManagerBase;

/// A shop screen with categories: hands the player's input to the shop manager on its own object.
class ShopViewBase : public BaseView {
    ENGINE_TYPE(ShopViewBase)
public:
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

    // Empty until the controller's OnShow has run, and set anew on each show. Bindings must call
    // it through the view and not keep a copy.
    std::function<void()> Exit; ///< set by the controller

protected:
    /// The exit button, confirm, categories and rows.
    void OnRegisterInputs() override;
    void BindSubCategoriesAndFavourites();
    void BindExitKeys();
    // Wraps a manager operation as an input callback; the manager must already be on this object.
    std::function<void()> Call(void (ShopManagerBase::*operation)()) const;

private:
    engine::Ref<engine::Button> m_ButtonExit;
};

class ShopView final : public ShopViewBase {
    ENGINE_TYPE(ShopView)
public:
    PanelType GetViewType() const override { return PanelType::ShopView; }

private:
    void OnRegisterInputs() override;
};

class CityShopView final : public ShopViewBase {
    ENGINE_TYPE(CityShopView)
public:
    PanelType GetViewType() const override { return PanelType::CityShop; }

private:
    void OnRegisterInputs() override;
};

class TrailerShopView final : public ShopViewBase {
    ENGINE_TYPE(TrailerShopView)
public:
    PanelType GetViewType() const override { return PanelType::TrailerShopView; }

private:
    void OnRegisterInputs() override;
};

class ShopViewController final : public BaseController<ShopView, ShopViewContext>, public IShopViewController {
    ENGINE_TYPE(ShopViewController)
public:
    // True ends in the game panel, false in the view the shop was opened from.
    void Exit(bool isExitToGameScene) override;

private:
    void OnShow(bool resume) override;
    void GoBack();
};

class CityShopViewController final : public BaseController<CityShopView, ShopViewContext>, public IShopViewController {
    ENGINE_TYPE(CityShopViewController)
public:
    void Exit(bool) override;

private:
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
};

// Takes no context, unlike the other two controllers.
class TrailerShopViewController final : public BaseController<TrailerShopView> {
    ENGINE_TYPE(TrailerShopViewController)
private:
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnExit();
    // The payloads are not read: a purchase of whatever item closes the shop.
    void OnItemBought(const engine::Payload&, const engine::Payload&) { OnExit(); }
};

}
