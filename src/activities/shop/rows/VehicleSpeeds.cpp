/*
 * Finds the speed entry whose ID matches a vehicle and formats its number into a localised text;
 * an ID without an entry gives an empty string, so callers need no separate check.
 */
#include "activities/shop/rows/VehicleSpeeds.h"

#include "activities/shop/ShopFeedback.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"

ENGINE_DESCRIBE(App::VehicleSpeed) {
    ENGINE_FIELD(id);
    ENGINE_FIELD(kilometresPerHour);
}
ENGINE_DESCRIBE(App::VehicleSpeeds) { ENGINE_FIELD(m_Speeds); }

namespace App {

std::string VehicleSpeeds::TextFor(const std::string& vehicleID) const {
    constexpr int SpeedTextID = 76062;
    const VehicleSpeed* entry = m_Speeds.Find([&](const VehicleSpeed& each) { return each.id == vehicleID; });
    return entry ? engine::Format(ShopFeedback::Text(SpeedTextID), entry->kilometresPerHour) : std::string();
}

}
