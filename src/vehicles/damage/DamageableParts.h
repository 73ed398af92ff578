#pragma once
// The parts of a vehicle that hits break off or destroy.
#include "vehicles/damage/DropOff.h"
#include "vehicles/damage/FragmentablePart.h"
#include "vehicles/damage/WheelDeformation.h"
