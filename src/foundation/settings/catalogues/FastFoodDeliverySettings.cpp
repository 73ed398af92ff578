/*
 * Registers the nested records of the food businesses with the engine's description system, from a
 * single food through the levels of a business up to the asset that lists them all.
 */
#include "foundation/settings/catalogues/FastFoodDeliverySettings.h"
#include "engine/core/Describe.h"
#include "engine/ui/Sprite.h"

ENGINE_DESCRIBE(App::FoodData) {
    ENGINE_FIELD(NameLocID);
    ENGINE_FIELD(Price);
    ENGINE_FIELD(Icon);
}
ENGINE_DESCRIBE(App::ServiceLevelData) {
    ENGINE_FIELD(UpgradePrice);
    ENGINE_FIELD(RequiredOrders);
    ENGINE_FIELD(MinOrderPrice);
    ENGINE_FIELD(MaxOrderPrice);
    ENGINE_FIELD(Foods);
}
ENGINE_DESCRIBE(App::ServiceData) {
    ENGINE_FIELD(Type);
    ENGINE_FIELD(NameLocID);
    ENGINE_FIELD(Levels);
    ENGINE_FIELD(ProductPriceMultiplier);
}
ENGINE_DESCRIBE(App::FastFoodDeliverySettings) { ENGINE_FIELD(Services); }
