#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Type.h"
#include "engine/math/Vector.h"

namespace App {

/// Good and bad values on screens.
class ColorTypes final : public engine::Asset {
    ENGINE_TYPE(ColorTypes)
public:
    engine::Color neutralColor;
    engine::Color positiveColor;
    engine::Color negativeColor;
};

/// The rows of tables.
class RowTypeColors final : public engine::Asset {
    ENGINE_TYPE(RowTypeColors)
public:
    engine::Color headerRowColor;
    engine::Color oddRowColor;
    engine::Color evenRowColor;
};

/// One stock of the exchange.
struct StockObject {
    ENGINE_RECORD(StockObject)
    uint8_t stockId = 0;
    std::string stockName;
    int minStartPrice = 0;
    int maxStartPrice = 0;
    int minPrice = 0;
    int maxPrice = 0;
};

}
