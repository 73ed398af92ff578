/*
 * Registers the template lists by field and looks a vehicle id up in some of them by linear
 * search.
 */
#include "foundation/app/VehicleBlueprintsDataform.h"

ENGINE_DESCRIBE(App::VehicleBlueprintId) { ENGINE_FIELD(tid); }
ENGINE_DESCRIBE(App::VehicleBlueprintsDataform) {
    ENGINE_FIELD(blueprints);
    ENGINE_FIELD(bikeBlueprints);
    ENGINE_FIELD(superSportBlueprints);
    ENGINE_FIELD(policeBlueprints);
    ENGINE_FIELD(taxiBlueprints);
    ENGINE_FIELD(ambulanceBlueprints);
    ENGINE_FIELD(firetruckBlueprints);
    ENGINE_FIELD(garbageTruckBlueprints);
    ENGINE_FIELD(skateboardBlueprints);
    ENGINE_FIELD(airplaneBlueprints);
    ENGINE_FIELD(bicycles);
    ENGINE_FIELD(gyroboards);
}

namespace App {

engine::Ref<VehicleBlueprintId> VehicleBlueprintsDataform::Find(std::string_view tid) const {
    // List order decides between equal ids: a match in blueprints wins over one in taxiBlueprints.
    // Skateboards, airplanes, bicycles and gyroboards are not searched, so their ids give an empty
    // ref.
    for (const Blueprints* list :
         {&blueprints, &superSportBlueprints, &policeBlueprints, &bikeBlueprints, &taxiBlueprints, &ambulanceBlueprints,
          &firetruckBlueprints, &garbageTruckBlueprints})
        for (const auto& blueprint : *list)
            if (const auto id = blueprint->Root()->FindComponent<VehicleBlueprintId>(); id && id->Tid() == tid)
                return id;
    return {};
}

}
