/*
 * Registers the three shop clips with the engine by field name.
 */
#include "shop/ShopSounds.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ShopSounds) {
    ENGINE_FIELD(slideSound);
    ENGINE_FIELD(buySound);
    ENGINE_FIELD(NoMoneySound);
}
