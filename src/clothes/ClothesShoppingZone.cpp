#include "clothes/ClothesShoppingZone.h"
#include "clothes/DressStand.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ClothesShoppingZone) { ENGINE_FIELD(dressStand); }
