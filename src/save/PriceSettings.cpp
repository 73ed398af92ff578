/*
 * Describes a price to the engine as a currency type and a quantity.
 */
#include "save/PriceSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PriceSettings) {
    type.Field("currencyType", &PriceSettings::currencyType);
    type.Field("quantity", &PriceSettings::quantity);
}
