#pragma once
#include "agents/world/InteractiveObject.h"
#include "agents/world/Water.h"
#include "clothes/ClothesKind.h"
#include "gui/PanelType.h"

namespace App {

class DressStand;
class PlayerActionZone;
class ViewsManager;

// What the screens of shops are opened with.
class IShoppingZoneContextData {
public:
    virtual ~IShoppingZoneContextData() = default;
};
class IClothesShoppingContext {
public:
    virtual ~IClothesShoppingContext() = default;
    engine::Ref<App::DressStand> DressStand; ///< that the hero is put on; may be missing
    ClothesKind SelectedClothesKind = ClothesKind::Unsorted;
    bool IsRequiredUseLastClothesKind = false;           ///< the shop begins with that kind again
    engine::Ref<App::PlayerActionZone> PlayerActionZone; ///< where the hero is left in peace meanwhile; may be missing
};
class IVehicleShopContext {
public:
    virtual ~IVehicleShopContext() = default;
};

struct ShopViewContext : engine::Object {
    ShopViewContext() = default;
    ShopViewContext(std::string category, const engine::Ref<ViewsManager>& views)
        : SelectedCategory(std::move(category)) {
        SetFromView(views);
    }
    /// The shop returns to the screen that is active now.
    void SetFromView(const engine::Ref<ViewsManager>& views);

    std::string SelectedCategory; ///< empty for the first one
    PanelType FromView = PanelType::Unknown;
};

/// At a shore.
struct ShipShopViewContext final : ShopViewContext {
    using ShopViewContext::ShopViewContext;
    engine::Ref<Water> UsedWater; ///< where bought ships appear
};

struct DogShopViewContext final : engine::Object {
    bool IsSpawnOnGUI = false;
};

class AirplaneShoppingZone final : public InteractiveObject {
    ENGINE_TYPE(AirplaneShoppingZone)
public:
    std::shared_ptr<App::ShopViewContext> ShopViewContext =
        std::make_shared<App::ShopViewContext>("Category.Airplanes", nullptr);
};

class HouseShoppingZone final : public InteractiveObject {
    ENGINE_TYPE(HouseShoppingZone)
public:
    engine::Ref<engine::Object> Context() const;
};

class FurnitureShoppingZone final : public InteractiveObject {
    ENGINE_TYPE(FurnitureShoppingZone)
};

class HouseRoomShoppingZone final : public InteractiveObject {
    ENGINE_TYPE(HouseRoomShoppingZone)
public:
    engine::Ref<engine::Component> Room; ///< may be missing
};

class DogInteractiveShoppingZone final : public InteractiveObject {
    ENGINE_TYPE(DogInteractiveShoppingZone)
};

/// One kind of clothes, in the clothes shop.
class SelectableClothesKindButton final : public engine::Component {
    ENGINE_TYPE(SelectableClothesKindButton)
};

}
