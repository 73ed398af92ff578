#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "vehicles/VehicleComponents.h"

ENGINE_DESCRIBE_ENUM(App::VehicleType) {
    type.values = {{"Car", 0}, {"Bike", 1}, {"Helicopter", 2}, {"Bicycle", 3}, {"Gyroboard", 4}, {"Tank", 5}, {"Skateboard", 6}, {"Mech", 7},
        {"Airplane", 8}, {"Unicycle", 9}, {"Glider", 10}, {"Mount", 11}, {"Train", 12}, {"Transformer", 13}, {"Animal", 14}, {"Trailer", 15},
        {"Drone", 16}, {"Ship", 17}, {"Locomotive", 18}, {"Wagoon", 19}};
}
ENGINE_DESCRIBE(App::AbstractVehicleDriver) {}
ENGINE_DESCRIBE(App::StreetVehicleModesHelper) {}
ENGINE_DESCRIBE(App::VehicleComponents) {
    type.Field("type", &VehicleComponents::type);
    type.Field("streetVehicleModesHelper", &VehicleComponents::streetVehicleModesHelper);
}

namespace App {

engine::Ref<AbstractVehicleDriver> VehicleComponents::KickOffCurrentDriver(bool, bool) { return engine::NotBuiltYet(); }

}
