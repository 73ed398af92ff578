#include "shop/ShopSounds.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ShopSounds) {
    type.Field("slideSound", &ShopSounds::slideSound);
    type.Field("buySound", &ShopSounds::buySound);
    type.Field("NoMoneySound", &ShopSounds::NoMoneySound);
}
