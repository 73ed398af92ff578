#pragma once
// The drivers of all vehicle kinds.
#include "vehicles/VehicleComponents.h"
#include "vehicles/drivers/AircraftDrivers.h"
#include "vehicles/drivers/CabinDrivers.h"
#include "vehicles/drivers/CarDriver.h"
#include "vehicles/drivers/DroneDriver.h"
#include "vehicles/drivers/MountDriver.h"
#include "vehicles/drivers/ShipDriver.h"
#include "vehicles/drivers/RiderDrivers.h"
