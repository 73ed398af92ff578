// The authored fields of the vehicle hub. They stand apart because each needs the header of its class.
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "world/characters/damage/Health.h"
#include "world/jobs/fastfood/FastFoodDelivery.h"
#include "world/vehicles/DoorReservator.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/aircraft/AirplaneParts.h"
#include "world/vehicles/aircraft/Glider.h"
#include "world/vehicles/aircraft/HelicopterManager.h"
#include "world/vehicles/bikes/BicycleController.h"
#include "world/vehicles/bikes/BikeController.h"
#include "world/vehicles/boards/SkateboardParts.h"
#include "world/vehicles/boats/ShipParts.h"
#include "world/vehicles/cars/CarAudio.h"
#include "world/vehicles/cars/PlayerCarControls.h"
#include "world/vehicles/damage/WheelDeformation.h"
#include "world/vehicles/heavy/Mech.h"
#include "world/vehicles/heavy/Tank.h"
#include "world/vehicles/heavy/Transformer.h"
#include "world/vehicles/mounts/AnimalController.h"
#include "world/vehicles/riding/AIRiders.h"
#include "world/vehicles/traffic/CarAI.h"
#include "world/vehicles/trailers/TrailerHitch.h"

// Names and numbers are paired by hand, from 0 to 19 without a gap. A new kind takes a fresh
// number at the end, since renumbering `Bike` from 1 would put this table at odds with any value
// already held as 1.
ENGINE_DESCRIBE_ENUM(App::VehicleType) {
    type.values = {{"Car", 0, 12804},      {"Bike", 1, 12808},  {"Helicopter", 2, 69000}, {"Bicycle", 3},
                   {"Gyroboard", 4},       {"Tank", 5, 12807},  {"Skateboard", 6, 12805}, {"Mech", 7, 12814},
                   {"Airplane", 8, 12803}, {"Unicycle", 9},     {"Glider", 10},           {"Mount", 11},
                   {"Train", 12},          {"Transformer", 13}, {"Animal", 14},           {"Trailer", 15},
                   {"Drone", 16},          {"Ship", 17},        {"Locomotive", 18},       {"Wagoon", 19}};
}

// The numbers follow the order of the enum's declaration, which starts at 0. An enumerator
// inserted there shifts the later ones, and this table has to shift with it.
ENGINE_DESCRIBE_ENUM(App::LockDifficulty) { type.values = {{"Easy", 0}, {"Medium", 1}, {"Hard", 2}}; }

// The hub holds this record by value, so a vehicle starts from the member defaults: 5 m away, 1 m
// up, 20 degrees, and a pitch between -7 and 30 degrees.
ENGINE_DESCRIBE(App::CameraViewSetting) {
    ENGINE_FIELD(cameraViews);
    ENGINE_FIELD(distance);
    ENGINE_FIELD(height);
    ENGINE_FIELD(angle);
    ENGINE_FIELD(vehicleMinPitch);
    ENGINE_FIELD(vehicleMaxPitch);
}

ENGINE_DESCRIBE(App::VehicleComponents) {
    // Inside this body `type` means the descriptor, so the hub's member of the same name is
    // reached through its qualified pointer.
    type.Field("type", &VehicleComponents::type);
    ENGINE_FIELD(initializeOnAwake);
    ENGINE_FIELD(displayName);
    ENGINE_FIELD(vehicleID);
    ENGINE_FIELD(handleTrigger);
    ENGINE_FIELD(rightHandleTrigger);
    ENGINE_FIELD(passengerHandleTrigger);
    ENGINE_FIELD(door);
    ENGINE_FIELD(passengerDoor);
    ENGINE_FIELD(flipDoorRotation);
    ENGINE_FIELD(jumpInSeat);
    ENGINE_FIELD(driverKickable);
    // May stay empty: `TargetPosition()` then returns the vehicle's own object.
    ENGINE_FIELD(sitPoint);
    ENGINE_FIELD(passengerSitPoint);
    ENGINE_FIELD(sittingBlend);
    ENGINE_FIELD(driverCollider);
    ENGINE_FIELD(doorReservator);
    ENGINE_FIELD(passengerDoorReservator);
    // Not to be confused with the hub's `VehicleModesHandler`, which differs only in its capital
    // letter, is found at initialisation and has no entry here.
    ENGINE_FIELD(vehicleModesHandler);
    ENGINE_FIELD(vehicleStuckManager);
    ENGINE_FIELD(health);
    ENGINE_FIELD(carSounds);
    ENGINE_FIELD(deathSoundClips);
    ENGINE_FIELD(wheelDeformations);
    ENGINE_FIELD(headLights);
    ENGINE_FIELD(cameraTarget);
    ENGINE_FIELD(cameraViewSetting);
    ENGINE_FIELD(TargetOffsetForAIScanner);

    // These parts belong to particular kinds of vehicle. The references stay empty on the others,
    // so code that uses one has to test it first.
    ENGINE_FIELD(policeCarAI);
    ENGINE_FIELD(fireTruckAI);
    ENGINE_FIELD(carNavmeshController);
    ENGINE_FIELD(playerFiretruckControl);
    ENGINE_FIELD(playerGarbageTruckControl);
    ENGINE_FIELD(playerTrailerControl);
    ENGINE_FIELD(playerClownCarControl);
    ENGINE_FIELD(fastFoodDeliveryDispatching);

    ENGINE_FIELD(helicopterManager);
    ENGINE_FIELD(airplaneManager);
    ENGINE_FIELD(gliderManager);
    ENGINE_FIELD(tankManager);
    ENGINE_FIELD(mechManager);
    ENGINE_FIELD(transformerManager);
    ENGINE_FIELD(animalManager);
    ENGINE_FIELD(shipManager);
    ENGINE_FIELD(playerShipControl);
    ENGINE_FIELD(leftHandle);
    ENGINE_FIELD(rightHandle);
    ENGINE_FIELD(leftPedal);
    ENGINE_FIELD(rightPedal);
    ENGINE_FIELD(streetVehicleModesHelper);
    ENGINE_FIELD(aIBicycleController);
    ENGINE_FIELD(aiGyroboardController);
    ENGINE_FIELD(aIUnicycleController);
    ENGINE_FIELD(skateboardAnimatorHandler);
    ENGINE_FIELD(bicycleController);
    ENGINE_FIELD(bikeController);
    // Runs the full `Despawn()`, including its callback, so a spawned vehicle may go back to a
    // pool or be released by this call.
    type.Operation("DespawnDebug", &VehicleComponents::DespawnDebug);
}
