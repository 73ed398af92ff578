#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "engine/core/Type.h"

namespace App {

struct HumanSpawnScheme {
    ENGINE_RECORD(HumanSpawnScheme)
    int MaxSpawned = 0; ///< citizens and police on foot
    int DespawnDistance = 0;
    int QuestNPCs_DespawnDistance = 0;

    HumanSpawnScheme Clone() const { return *this; }
};

/// The ring around the player in which traffic appears, and how much of it.
struct VehicleSpawnScheme {
    ENGINE_RECORD(VehicleSpawnScheme)
    float minDistance = 0;
    float maxDistance = 0;
    float destroyDistance = 0;
    int maxBikeCount = 0;
    int maxVehicleCount1 = 0;
    int maxVehicleCount2 = 0;
    int maxVehicleCount3 = 0;
    int minRouteCount1 = 0;
    int minRouteCount2 = 0;

    VehicleSpawnScheme Clone() const { return *this; }
};

struct PhysicalObjectScheme {
    ENGINE_RECORD(PhysicalObjectScheme)
    float MaxDistance = 70;

    PhysicalObjectScheme Clone() const { return *this; }
};

/// What the city may hold at one level of graphics quality.
struct QualityScheme {
    ENGINE_RECORD(QualityScheme)
    HumanSpawnScheme humanSpawn;
    VehicleSpawnScheme vehicleSpawn;
    PhysicalObjectScheme physicalObject;

    QualityScheme Clone() const { return *this; }
};

class QualitySchemes final : public engine::Asset {
    ENGINE_TYPE(QualitySchemes)
public:
    engine::List<QualityScheme> schemes;        ///< one for each level, 0 to 3
    engine::List<QualityScheme> switch_schemes; ///< for another platform
};

}
