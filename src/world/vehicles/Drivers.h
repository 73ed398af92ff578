#pragma once
// The drivers of all vehicle kinds.
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/AircraftDrivers.h"
#include "world/vehicles/drivers/CabinDrivers.h"
#include "world/vehicles/drivers/CarDriver.h"
#include "world/vehicles/drivers/DroneDriver.h"
#include "world/vehicles/drivers/MountDriver.h"
#include "world/vehicles/drivers/RiderDrivers.h"
#include "world/vehicles/drivers/ShipDriver.h"
