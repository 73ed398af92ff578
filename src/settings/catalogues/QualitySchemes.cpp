/*
 * Registers the fields of the spawn and physical-object limit types under text names. The types
 * nest: QualityScheme groups a human, a vehicle and a physical-object part, and QualitySchemes
 * sits on top with schemes and switch_schemes. Only names and members are paired here; pairs such
 * as minDistance and maxDistance are not compared.
 */
#include "settings/catalogues/QualitySchemes.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::HumanSpawnScheme) {
    type.Field("MaxSpawned", &HumanSpawnScheme::MaxSpawned);
    type.Field("DespawnDistance", &HumanSpawnScheme::DespawnDistance);
    type.Field("QuestNPCs_DespawnDistance", &HumanSpawnScheme::QuestNPCs_DespawnDistance);
}
// Each string is plain text beside a member pointer, so the compiler catches a renamed member but
// not a string that no longer matches it.
ENGINE_DESCRIBE(App::VehicleSpawnScheme) {
    type.Field("minDistance", &VehicleSpawnScheme::minDistance);
    type.Field("maxDistance", &VehicleSpawnScheme::maxDistance);
    type.Field("destroyDistance", &VehicleSpawnScheme::destroyDistance);
    type.Field("maxBikeCount", &VehicleSpawnScheme::maxBikeCount);
    type.Field("maxVehicleCount1", &VehicleSpawnScheme::maxVehicleCount1);
    type.Field("maxVehicleCount2", &VehicleSpawnScheme::maxVehicleCount2);
    type.Field("maxVehicleCount3", &VehicleSpawnScheme::maxVehicleCount3);
    type.Field("minRouteCount1", &VehicleSpawnScheme::minRouteCount1);
    type.Field("minRouteCount2", &VehicleSpawnScheme::minRouteCount2);
}
ENGINE_DESCRIBE(App::PhysicalObjectScheme) { type.Field("MaxDistance", &PhysicalObjectScheme::MaxDistance); }
ENGINE_DESCRIBE(App::QualityScheme) {
    type.Field("humanSpawn", &QualityScheme::humanSpawn);
    type.Field("vehicleSpawn", &QualityScheme::vehicleSpawn);
    type.Field("physicalObject", &QualityScheme::physicalObject);
}
ENGINE_DESCRIBE(App::QualitySchemes) {
    type.Field("schemes", &QualitySchemes::schemes);
    type.Field("switch_schemes", &QualitySchemes::switch_schemes);
}
