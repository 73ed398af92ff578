/*
 * Describes food delivery as a nest of data: the settings hold services, a service holds levels,
 * and a level holds its foods, its price range for orders and what the upgrade asks for.
 */
#include "settings/catalogues/FastFoodDeliverySettings.h"
#include "engine/core/Describe.h"
#include "engine/ui/Sprite.h"

ENGINE_DESCRIBE(App::FoodData) {
    type.Field("NameLocID", &FoodData::NameLocID);
    type.Field("Price", &FoodData::Price);
    type.Field("Icon", &FoodData::Icon);
}
ENGINE_DESCRIBE(App::ServiceLevelData) {
    // An upgrade has two conditions in the data, a price and a number of orders.
    type.Field("UpgradePrice", &ServiceLevelData::UpgradePrice);
    type.Field("RequiredOrders", &ServiceLevelData::RequiredOrders);
    type.Field("MinOrderPrice", &ServiceLevelData::MinOrderPrice);
    type.Field("MaxOrderPrice", &ServiceLevelData::MaxOrderPrice);
    type.Field("Foods", &ServiceLevelData::Foods);
}
ENGINE_DESCRIBE(App::ServiceData) {
    type.Field("Type", &ServiceData::Type);
    type.Field("NameLocID", &ServiceData::NameLocID);
    type.Field("Levels", &ServiceData::Levels);
    // Belongs to the service, not to a level, so one value covers the levels of that service.
    type.Field("ProductPriceMultiplier", &ServiceData::ProductPriceMultiplier);
}
ENGINE_DESCRIBE(App::FastFoodDeliverySettings) { type.Field("Services", &FastFoodDeliverySettings::Services); }
