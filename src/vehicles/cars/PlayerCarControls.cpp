/*
 * Describes the fire truck and garbage truck controls to the engine. The five yes-or-no questions
 * about the garbage truck's fork, dump and lift are answered through engine::NotBuiltYet(),
 * without reading any state of the truck.
 */
#include "vehicles/cars/PlayerCarControls.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::PlayerFiretruckControl) {}
ENGINE_DESCRIBE(App::PlayerGarbageTruckControl) {}

namespace App {

bool PlayerGarbageTruckControl::CanPitchforkUp() const { return engine::NotBuiltYet(); }
bool PlayerGarbageTruckControl::CanPitchforkDown() const { return engine::NotBuiltYet(); }
bool PlayerGarbageTruckControl::CanDumpStart() const { return engine::NotBuiltYet(); }
bool PlayerGarbageTruckControl::CanDumpEnd() const { return engine::NotBuiltYet(); }
bool PlayerGarbageTruckControl::CanLift() const { return engine::NotBuiltYet(); }

}
