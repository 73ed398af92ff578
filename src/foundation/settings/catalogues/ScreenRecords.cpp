/*
 * Registers the colours of values and table rows, and a stock's bounds: one price range for the
 * start and another for the price itself.
 */
#include "foundation/settings/catalogues/ScreenRecords.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ColorTypes) {
    ENGINE_FIELD(neutralColor);
    ENGINE_FIELD(positiveColor);
    ENGINE_FIELD(negativeColor);
}
ENGINE_DESCRIBE(App::RowTypeColors) {
    ENGINE_FIELD(headerRowColor);
    ENGINE_FIELD(oddRowColor);
    ENGINE_FIELD(evenRowColor);
}
ENGINE_DESCRIBE(App::StockObject) {
    ENGINE_FIELD(stockId);
    ENGINE_FIELD(stockName);
    ENGINE_FIELD(minStartPrice);
    ENGINE_FIELD(maxStartPrice);
    ENGINE_FIELD(minPrice);
    ENGINE_FIELD(maxPrice);
}
