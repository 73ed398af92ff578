/*
 * Names the values of FastFoodDeliveryType; names and numbers must match the enum.
 */
#include "foundation/records/FastFoodDeliveryType.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::FastFoodDeliveryType) {
    type.values = {{"HotDog", 0}, {"Candy", 1}, {"Burger", 2}, {"Italian", 3}, {"Mix", 4}};
}
