/*
 * Makes both fields of a price known to the engine by name.
 */
#include "foundation/save/PriceSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PriceSettings) {
    ENGINE_FIELD(currencyType);
    ENGINE_FIELD(quantity);
}
