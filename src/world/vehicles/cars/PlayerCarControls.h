#pragma once
// What the player can do with cars that do more than drive.
#include "world/jobs/firetruck/FiretruckControls.h"
#include "world/jobs/garbage/PlayerGarbageTruckControl.h"
#include "world/vehicles/cars/ClownCar.h"
#include "world/vehicles/trailers/TrailerHitch.h"
