/*
 * Ties a ship shop to one water and to its object's state: enabling unlocks it, and disabling
 * locks it with the Unregister type, under the ship shop's lockable type.
 */
#pragma once
#include "world/interaction/ActivityContexts.h"
#include "world/interaction/ShopContexts.h"

namespace App {

/// At a shore: sells ships.
class WaterShopTrigger final : public InteractiveObject {
    ENGINE_TYPE(WaterShopTrigger)
public:
    engine::Ref<Water> AssignedWater;

private:
    void OnObjectEnabled() override { Unlock(); }
    void OnObjectDisabled() override { Lock(App::LockType::Unregister, 0); }
    App::LockableType GetLockableType() const override { return App::LockableType::ShipShop; }
};

}
