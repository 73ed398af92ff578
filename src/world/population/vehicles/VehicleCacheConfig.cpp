/*
 * Turns the weights of a roll table into a cache size and a reuse limit for each category that has
 * models.
 */
#include "world/population/vehicles/VehicleCacheConfig.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"

namespace App {

void VehicleCacheConfig::CalculeteCache(const TrafficRollTable& rollTable, int maxSize) {
    const int total = rollTable.GetProbabilityTotal();
    for (const TrafficRollData& record : rollTable.Records) {
        const int modelCount = VehicleSpawnerBase::GetCategoryItems(record.Category()).Count();
        const float share = total > 0 ? float(record.Probability()) / float(total) * float(maxSize) : 0;
        if (modelCount > 0) m_CacheMap.Set(record.Category(), Calculate(share, modelCount));
    }
}

// A share of 1.2 gives size 4. With 20 models, 20 / 4 = 5, half of it cut to 2, so 7 - 2 = 5
// spawns; 40 models reach the minimum of 3.
VehicleCacheConfig::Config VehicleCacheConfig::Calculate(float share, int modelCount) {
    const int size = 2 * int(std::ceil(share));
    if (size <= 0 || size >= modelCount) return {size, 0};
    return {size, std::max(MIN_SPAWNS, MAX_SPAWNS - int(float(modelCount / size) * ADJUST_FACTOR))};
}

bool VehicleCacheConfig::GetConfig(VehicleCategory category, Config& config) const {
    config = m_CacheMap.GetOr(category, {});
    return m_CacheMap.Contains(category);
}

}
