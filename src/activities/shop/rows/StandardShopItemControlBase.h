/*
 * Declares the common shop row as a fixed public face over steps that subclasses replace.
 * Initialize, Refresh, CallBackAction and the other final methods run protected virtual hooks, so
 * a subclass can change a step but not the order around it. The item, manager and count come from
 * m_Setup, and the current action decides what the buy button says. That action is private and
 * changes only through SetAction, which asks IsAllowedAction first.
 */
#pragma once
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/rows/IShopItemControl.h"
#include "engine/scene/Component.h"
#include "engine/ui/Font.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Button;
class Image;
}

namespace App {

class IVendorProduct;

/// The badge of a row that says how many the player owns.
class CountControl final : public engine::Component {
    ENGINE_TYPE(CountControl)
public:
    void Initialize(std::string text);

private:
    engine::Ref<engine::Text> m_TextCount;
};

/// A shop row: title, picture, owned count, and a button that buys, spawns or respawns.
class StandardShopItemControlBase : public engine::Component,
                                    public virtual IShopItemControl,
                                    public engine::IPointerEnter,
                                    public engine::IPointerExit {
    ENGINE_TYPE(StandardShopItemControlBase)
public:
    ActionState Action() const final { return m_Action; }
    engine::Ref<App::VendorItem> VendorItem() const final { return m_Setup.vendorItem; }
    engine::Ref<engine::Sceneling> Sceneling() const final { return Component::Sceneling(); }
    engine::Ref<engine::RectTransform> RectFrame() const final;
    engine::Ref<engine::Text> Price() const final { return m_TextButtonText; }
    bool IsSelected() const final { return m_IsSelected; }
    void CallBackAction(bool result) final { OnActionCallBack(result); }
    void SetIsSelected(bool isSelected) final;
    void SimulateClick() override;
    // Rows have no favourites by default; a subclass that offers them overrides this together with
    // CanBeFavored.
    void SimulateFavoritesClick() override {}
    bool CanBeFavored() const override { return false; }
    void Refresh() final;
    void Initialize(ShopRowSetup setup) final;
    void OnDestroyControl() final { OnDestroyControl_Internal(); }
    bool IsSpawned() const final { return IsSpawned_Internal(); }
    bool IsAvaiableSpawnOrRespawn() const final { return IsAvaiableSpawnOrRespawn_Internal(); }
    void PurchaseProcessCompleted(bool result) final { OnPurchaseProcessCompleted(result); }
    void OnPointerEnter(const engine::PointerEvent&) override { SetSelectedImages(true); }
    // Falls back to the selected state, so a selected row stays lit when the pointer leaves.
    // Hovering does not touch m_IsSelected.
    void OnPointerExit(const engine::PointerEvent&) override { SetSelectedImages(m_IsSelected); }

    // A row without a counter is treated as not bought. With one, a count of 1 or of 5 both mean
    // bought; IsOneBuyItem decides whether that closes the sale.
    virtual bool IsBought() const { return m_Setup.getCount && m_Setup.getCount() != 0; }
    /// Once owned, it is not sold again.
    virtual bool IsOneBuyItem() const { return false; }

protected:
    virtual void InitializeImage();
    // The product must not be null, as its ID is read at once.
    virtual void SetFavourites(const engine::Ref<IVendorProduct>& product);
    // Asked by IsAllowedAction and SetInitAction to tell Spawn from Respawn. By default nothing
    // can be spawned, so a plain row can only ever offer Buy.
    virtual bool IsSpawned_Internal() const { return false; }
    virtual bool IsAvaiableSpawnOrRespawn_Internal() const { return false; }
    virtual void InitBuyButton();
    // An override should call this one as well, or the shop's list of allowed actions no longer
    // counts.
    virtual bool IsAllowedAction(ActionState value) const;
    virtual void SetCount();
    virtual void SetPrice();
    virtual void SetTopDescription();
    // Runs after the image is set and before the first action is chosen and the row refreshed.
    // Product() can be used here, but the button does not yet show its price.
    virtual void Initialize_Internal() {}
    virtual void OnDestroyControl_Internal() {}
    virtual void OnActionCallBack(bool result);
    virtual void SetInitAction();
    virtual void Configure(engine::Sceneling&) {}
    // Call it only when getCount is set; SetCount makes sure of that.
    virtual std::string GetCountText() const { return std::to_string(m_Setup.getCount()); }
    virtual std::string GetSpawnText() const;
    virtual std::string GetRespawnText() const;
    // Feeds both the price on the button and the amount in the spawn captions. An empty result
    // means no price is shown.
    virtual std::optional<ShopPriceSettings> GetPriceSettings_Internal() const;
    virtual void SetBuy();
    virtual void SetBuyButton();
    virtual void SetSpawn() { SetCaption(GetSpawnText(), true); }
    virtual void SetRespawn() { SetCaption(GetRespawnText(), true); }
    // Skipped while the tutorial locks the row, so an override must not count on running at each
    // Refresh.
    virtual void Refresh_Internal();
    virtual void OnButtonBuyClick();
    virtual void SetSelectedImages(bool isSelected);
    virtual void OnPurchaseProcessCompleted(bool) {}

    const App::ShopManagerConfig& ShopManagerConfig() const;
    engine::Ref<IVendorProduct> Product() const;
    /// Ignored unless `IsAllowedAction`.
    void SetAction(ActionState value);
    void SetPrice(const ShopPriceSettings& price);
    void OnButtonBodyClick();
    /// A word on the buy button in place of a price.
    void SetCaption(std::string text, bool isEnabled);
    void HidePriceIcon();
    virtual bool IsLockedByTutorial() const;
    void ShowLocked();

    // Authored. Only the buy button, its text and the image are required.
    engine::Ref<engine::Sceneling> m_Frame; ///< hidden while the row is far outside its list's view
    engine::Ref<engine::Text> m_TextTopDescription, m_TextButtonText;
    engine::Ref<engine::Image> m_Image, m_ImagePrice, m_ImageFavourites, m_ImageBodyButton, m_ImageBuyButton;
    engine::Ref<engine::Button> m_ButtonBody, m_ButtonBuy, m_ButtonFavourites;
    engine::Held<engine::Sprite> m_SpriteIsNotInFavourites, m_SpriteIsInFavourites;
    engine::Held<engine::Sprite> m_SelectedBodyButtonImageSprite, m_NotSelectedBodyButtonImageSprite;
    engine::Held<engine::Sprite> m_SelectedBuyButtonImageSprite, m_NotSelectedBuyButtonImageSprite,
        m_OffBuyButtonImageSprite; ///< the last while there is nothing to buy
    engine::Ref<CountControl> m_CountControl;
    engine::Held<engine::Font> m_TextFont, m_NumericFont;       ///< for captions; for prices
    engine::Vector2 m_PriceWithSymbolAnchored{20, 0};           ///< of the price beside an icon, canvas units
    engine::Vector2 m_OffsetMin{25, 10}, m_OffsetMax{-25, -10}; ///< margins of the price without an icon

    // Moved in by Initialize. Before that it is empty, and methods that reach for the shop manager
    // must not be called.
    ShopRowSetup m_Setup;
    // Written by SetFavourites, and only as fresh as its last call.
    bool m_IsOwned = false, m_IsInFavourites = false;

private:
    // Shares its hook with OnDestroyControl, so a row closed by its owner and then destroyed runs
    // the hook twice. An override has to bear that.
    void OnObjectDestroyed() override { OnDestroyControl_Internal(); }
    std::string WithPrice(int textID) const;
    void OnLateFrame(float) override;
    void ShowBuyButton();

    ActionState m_Action = ActionState::Buy;
    // The authored text colour, restored when the buy button opens again.
    engine::Color m_PriceColor;
    // In turn: chosen in the list, drawn as lit through choice or hovering, and the button's
    // disabled state when last painted.
    bool m_IsSelected = false, m_IsBuyLit = false, m_IsClosed = false;
};

}
