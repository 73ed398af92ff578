#pragma once
// What the player can do with cars that do more than drive.
#include "vehicles/cars/firetruck/FiretruckControls.h"
#include "vehicles/cars/garbage/PlayerGarbageTruckControl.h"
#include "vehicles/cars/jobs/ClownCar.h"
#include "vehicles/trailers/TrailerHitch.h"
