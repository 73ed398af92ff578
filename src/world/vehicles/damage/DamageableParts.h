#pragma once
// The parts of a vehicle that hits break off or destroy.
#include "world/vehicles/damage/DropOff.h"
#include "world/vehicles/damage/FragmentablePart.h"
#include "world/vehicles/damage/WheelDeformation.h"
