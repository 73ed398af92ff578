#pragma once
#include "engine/math/Vector.h"

namespace App {

class VehicleComponents;

/// Where a character can stand who leaves a vehicle: the wished place, or with a wall there the other side, an end of
/// the vehicle, or its top.
engine::Vector3 RoomToLeave(const VehicleComponents& vehicle, engine::Vector3 wished);

}
