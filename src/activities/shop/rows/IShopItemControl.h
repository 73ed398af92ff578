#pragma once
#include "activities/shop/ShopManagerConfig.h"
#include "activities/shop/rows/IBatchableControl.h"

namespace engine {
class RectTransform;
class Sceneling;
class Text;
}

namespace App {

class GameplayDirector;
class IShopItemControl;
class ShopManagerBase;
class ShopSubCategoryControl;
class VendorItem;

using ShopRow = engine::Ref<IShopItemControl>;

/// What a shop screen gives a new row.
struct ShopRowSetup {
    engine::Ref<ShopManagerBase> shopManager;
    engine::Ref<GameplayDirector> gameplayDirector;
    engine::Ref<VendorItem> vendorItem;
    std::function<void(const ShopRow&)> buy; ///< at once, as rewards need it; prices go through `OnPricePressed`
    std::function<void(const ShopRow&)> selected;
    std::function<int()> getCount; ///< how many the player owns; may be empty
    bool isShowCount = false;
};

/// One row of a shop list, as its screen sees it.
class IShopItemControl {
public:
    virtual ~IShopItemControl() = default;

    virtual ActionState Action() const = 0;
    virtual engine::Ref<App::VendorItem> VendorItem() const = 0;
    virtual engine::Ref<engine::Sceneling> Sceneling() const = 0;
    virtual engine::Ref<engine::RectTransform> RectFrame() const = 0;
    virtual engine::Ref<engine::Text> Price() const = 0; ///< the text of the buy button, if it has one
    virtual bool IsSelected() const = 0;
    /// After a purchase, spawn or respawn of something that can be spawned.
    virtual void CallBackAction(bool result) = 0;
    virtual void SetIsSelected(bool isSelected) = 0;
    virtual void SimulateClick() = 0;
    virtual void SimulateFavoritesClick() = 0;
    virtual bool CanBeFavored() const = 0;
    virtual void Refresh() = 0;
    virtual void Initialize(ShopRowSetup setup) = 0;
    /// Releases what it loaded; may be called twice.
    virtual void OnDestroyControl() = 0;
    virtual bool IsSpawned() const = 0;
    virtual bool IsAvaiableSpawnOrRespawn() const = 0;
    virtual void PurchaseProcessCompleted(bool result) = 0;

    const engine::Ref<ShopSubCategoryControl>& Parent() const { return m_Parent; }
    void SetParent(const engine::Ref<ShopSubCategoryControl>& parent) { m_Parent = parent; }

    bool IsAvailableItem = true; ///< cleared by the shop builder, or by a row that withdraws itself
    bool IsFromCreator = false;  ///< its list says when to load the picture

private:
    engine::Ref<ShopSubCategoryControl> m_Parent;
};

class IBatchableShopItemControl : public virtual IShopItemControl, public IBatchableControl {};

}
