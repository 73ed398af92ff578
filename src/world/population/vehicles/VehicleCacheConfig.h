#pragma once
#include "engine/core/Map.h"
#include "world/population/Citizens.h"

namespace App {

/// How many vehicles of each category are kept ready, and how often each is reused.
class VehicleCacheConfig {
public:
    static constexpr int MAX_SPAWNS = 7, MIN_SPAWNS = 3;
    static constexpr float ADJUST_FACTOR = 0.5f;

    struct Config {
        int Size = 0;      ///< instances loaded in advance
        int MaxSpawns = 0; ///< times that one is parked again before it makes room for another model; 0 is for ever
    };

    /// Replaces the entries of the table's categories. `maxSize` is the most vehicles on the street.
    void CalculeteCache(const TrafficRollTable& rollTable, int maxSize);
    /// For a category with this share of the street and so many models in the catalogue.
    static Config Calculate(float share, int modelCount);
    bool GetConfig(VehicleCategory category, Config& config) const;
    const engine::Map<VehicleCategory, Config>& CacheMap() const { return m_CacheMap; }

private:
    engine::Map<VehicleCategory, Config> m_CacheMap;
};

}
