/*
 * Describes the spawn limits and distances that belong to each level of graphics quality. A
 * QualityScheme bundles the records for people, vehicles and physical objects.
 */
#include "foundation/settings/catalogues/QualitySchemes.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::HumanSpawnScheme) {
    ENGINE_FIELD(MaxSpawned);
    ENGINE_FIELD(DespawnDistance);
    ENGINE_FIELD(QuestNPCs_DespawnDistance);
}
ENGINE_DESCRIBE(App::VehicleSpawnScheme) {
    ENGINE_FIELD(minDistance);
    ENGINE_FIELD(maxDistance);
    ENGINE_FIELD(destroyDistance);
    ENGINE_FIELD(maxBikeCount);
    ENGINE_FIELD(maxVehicleCount1);
    ENGINE_FIELD(maxVehicleCount2);
    ENGINE_FIELD(maxVehicleCount3);
    ENGINE_FIELD(minRouteCount1);
    ENGINE_FIELD(minRouteCount2);
}
ENGINE_DESCRIBE(App::PhysicalObjectScheme) { ENGINE_FIELD(MaxDistance); }
ENGINE_DESCRIBE(App::QualityScheme) {
    ENGINE_FIELD(humanSpawn);
    ENGINE_FIELD(vehicleSpawn);
    ENGINE_FIELD(physicalObject);
}
ENGINE_DESCRIBE(App::QualitySchemes) {
    // The position in the list is the level, so reordering the entries changes which limits a
    // level gets.
    ENGINE_FIELD(schemes);
    ENGINE_FIELD(switch_schemes);
}
