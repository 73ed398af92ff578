#include "clothes/ClothesShoppingZone.h"
#include "clothes/DressStand.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ClothesShoppingZone) { type.Field("dressStand", &ClothesShoppingZone::dressStand); }
