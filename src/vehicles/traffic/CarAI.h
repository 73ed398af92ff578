#pragma once
// What other code steers AI cars with.
#include "vehicles/damage/SpikeTrap.h"
#include "vehicles/traffic/AIVehicleModesHandler.h"
#include "vehicles/traffic/CarNavmeshController.h"
#include "vehicles/traffic/PoliceCarAI.h"
#include "vehicles/traffic/RoadSeeker.h"
#include "vehicles/traffic/SkidBrake.h"
#include "vehicles/traffic/TargettingVehicleController.h"
#include "vehicles/traffic/VehicleStuckManager.h"
