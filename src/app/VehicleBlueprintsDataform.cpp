/*
 * Names the vehicle blueprint lists and the blueprint id for the engine's descriptions, and finds
 * a blueprint's id component by its tid. The strings are the names under which the fields are
 * described, so they are separate from the C++ names and do not follow a renaming.
 */
#include "app/VehicleBlueprintsDataform.h"

ENGINE_DESCRIBE(App::VehicleBlueprintId) { type.Field("tid", &VehicleBlueprintId::tid); }
ENGINE_DESCRIBE(App::VehicleBlueprintsDataform) {
    type.Field("blueprints", &VehicleBlueprintsDataform::blueprints);
    type.Field("bikeBlueprints", &VehicleBlueprintsDataform::bikeBlueprints);
    type.Field("superSportBlueprints", &VehicleBlueprintsDataform::superSportBlueprints);
    type.Field("policeBlueprints", &VehicleBlueprintsDataform::policeBlueprints);
    type.Field("taxiBlueprints", &VehicleBlueprintsDataform::taxiBlueprints);
    type.Field("ambulanceBlueprints", &VehicleBlueprintsDataform::ambulanceBlueprints);
    type.Field("firetruckBlueprints", &VehicleBlueprintsDataform::firetruckBlueprints);
    type.Field("garbageTruckBlueprints", &VehicleBlueprintsDataform::garbageTruckBlueprints);
    type.Field("skateboardBlueprints", &VehicleBlueprintsDataform::skateboardBlueprints);
    type.Field("airplaneBlueprints", &VehicleBlueprintsDataform::airplaneBlueprints);
    type.Field("bicycles", &VehicleBlueprintsDataform::bicycles);
    type.Field("gyroboards", &VehicleBlueprintsDataform::gyroboards);
}

namespace App {

// Searches eight of the twelve lists; skateboards, airplanes, bicycles and gyroboards are not
// among them. The first match wins, so a tid in both blueprints and policeBlueprints gives the one
// from blueprints. A blueprint without an id component is passed over, and an unknown tid gives an
// empty reference.
engine::Ref<VehicleBlueprintId> VehicleBlueprintsDataform::Find(std::string_view tid) const {
    for (const Blueprints* list : {&blueprints, &superSportBlueprints, &policeBlueprints, &bikeBlueprints, &taxiBlueprints,
                                   &ambulanceBlueprints, &firetruckBlueprints, &garbageTruckBlueprints})
        for (const auto& blueprint : *list)
            if (const auto id = blueprint->Root()->FindComponent<VehicleBlueprintId>(); id && id->Tid() == tid) return id;
    return {};
}

}
