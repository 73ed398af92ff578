#include "clothes/ClothesShoppingZone.h"
#include "clothes/DressStand.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::ClothesShoppingZone) { ENGINE_FIELD(dressStand); }

bool App::ClothesShoppingZone::IsPlayerIn() const { return engine::NotBuiltYet(); }
