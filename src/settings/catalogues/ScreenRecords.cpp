/*
 * Describes two sets of colours, by sign and by table row, and a stock record with its price
 * limits.
 */
#include "settings/catalogues/ScreenRecords.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ColorTypes) {
    type.Field("neutralColor", &ColorTypes::neutralColor);
    type.Field("positiveColor", &ColorTypes::positiveColor);
    type.Field("negativeColor", &ColorTypes::negativeColor);
}
ENGINE_DESCRIBE(App::RowTypeColors) {
    type.Field("headerRowColor", &RowTypeColors::headerRowColor);
    type.Field("oddRowColor", &RowTypeColors::oddRowColor);
    type.Field("evenRowColor", &RowTypeColors::evenRowColor);
}
// Two price ranges are kept apart, one for the start price and one for the price. They are
// registered independently, with no comparison between them.
ENGINE_DESCRIBE(App::StockObject) {
    type.Field("stockId", &StockObject::stockId);
    type.Field("stockName", &StockObject::stockName);
    type.Field("minStartPrice", &StockObject::minStartPrice);
    type.Field("maxStartPrice", &StockObject::maxStartPrice);
    type.Field("minPrice", &StockObject::minPrice);
    type.Field("maxPrice", &StockObject::maxPrice);
}
