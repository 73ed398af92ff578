/*
 * Looks up a vehicle's speed and health and joins them into one line for the shop. A vehicle that
 * has no entry gives an empty string, and one without positive health gives the speed alone, with
 * no separator.
 */
#include "activities/shop/rows/VehicleFigures.h"

#include "activities/shop/ShopFeedback.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"

ENGINE_DESCRIBE(App::VehicleFigure) {
    ENGINE_FIELD(id);
    ENGINE_FIELD(kilometresPerHour);
    ENGINE_FIELD(health);
}
ENGINE_DESCRIBE(App::VehicleFigures) { ENGINE_FIELD(m_Figures); }

namespace App {

std::string VehicleFigures::TextFor(const std::string& vehicleID, std::string_view separator) const {
    constexpr int SpeedTextID = 76062, HealthTextID = 4003;
    const VehicleFigure* entry = m_Figures.Find([&](const VehicleFigure& each) { return each.id == vehicleID; });
    if (!entry) return {};
    const std::string speed = engine::Format(ShopFeedback::Text(SpeedTextID), entry->kilometresPerHour);
    // The no-break space keeps the health label and its number together when the line wraps.
    return entry->health > 0 ? engine::Format("{0}{1}{2}\u00A0{3:N0}", speed, separator,
                                              ShopFeedback::Text(HealthTextID), entry->health)
                             : speed;
}

}
