#pragma once
// What other code steers AI cars with.
#include "world/vehicles/damage/SpikeTrap.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/CarNavmeshController.h"
#include "world/vehicles/traffic/PoliceCarAI.h"
#include "world/vehicles/traffic/RoadSeeker.h"
#include "world/vehicles/traffic/SkidBrake.h"
#include "world/vehicles/traffic/TargettingVehicleController.h"
#include "world/vehicles/traffic/VehicleStuckManager.h"
