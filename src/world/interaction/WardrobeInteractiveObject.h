/*
 * Joins a piece of furniture with the context of the clothes shop, so that the object being used
 * also holds the dress stand and safe zone.
 */
#pragma once
#include "world/interaction/FurnitureInteractiveObject.h"
#include "world/interaction/ShopContexts.h"

namespace App {

/// Opens the clothes shop at home.
class WardrobeInteractiveObject final : public FurnitureInteractiveObject, public IClothesShoppingContext {
    ENGINE_TYPE(WardrobeInteractiveObject)
protected:
    void OnInitialized() override;
    void OnDeinitialized() override { Unregister(); }
    void OnExecuteAction(const InteractiveAction&) override;
};

}
