#pragma once
#include "foundation/records/ClothesKind.h"
#include "world/water/Water.h"

namespace App {

enum class PanelType : int32_t;
class DressStand;
class PlayerActionZone;
class VehicleShopManager;
class ViewsManager;

// What the screens of shops are opened with.

class IShoppingZoneContextData {
public:
    virtual ~IShoppingZoneContextData() = default;
    /// Where the hero is safe while he shops; may be missing.
    virtual engine::Ref<App::PlayerActionZone> PlayerActionZone() const { return {}; }
};

class IClothesShoppingContext {
public:
    virtual ~IClothesShoppingContext() = default;

    engine::Ref<App::DressStand> DressStand; ///< that the hero is put on; may be missing
    ClothesKind SelectedClothesKind = ClothesKind::Unsorted;
    bool IsRequiredUseLastClothesKind = false;           ///< the shop begins with that kind again
    engine::Ref<App::PlayerActionZone> PlayerActionZone; ///< where the hero is safe meanwhile; may be missing
};

class IVehicleShopContext {
public:
    virtual ~IVehicleShopContext() = default;
    /// Restores the camera and unloads the showroom.
    virtual void ExitShop() = 0;
    /// Empty while the showroom is not loaded.
    virtual engine::Ref<VehicleShopManager> ShopManager() const = 0;
};

/// Closes the screen of a shop manager.
class IShopViewController {
public:
    virtual ~IShopViewController() = default;
    /// To the game, or as the player would leave.
    virtual void Exit(bool isExitToGameScene) = 0;
};

struct ShopViewContext : engine::Object {
    ShopViewContext() = default;
    ShopViewContext(std::string category, const engine::Ref<ViewsManager>& views)
        : SelectedCategory(std::move(category)) {
        SetFromView(views);
    }

    /// The shop returns to the screen that is active now.
    void SetFromView(const engine::Ref<ViewsManager>& views);

    std::string SelectedCategory; ///< empty for the default one
    PanelType FromView{};
};

/// At a shore.
struct ShipShopViewContext final : ShopViewContext {
    using ShopViewContext::ShopViewContext;
    engine::Ref<Water> UsedWater; ///< where bought ships appear
};

struct DogShopViewContext final : engine::Object {
    bool IsSpawnOnGUI = false;
};

}
