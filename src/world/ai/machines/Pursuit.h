#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"
#include "engine/navigation/NavFilter.h"

namespace engine {
class Sceneling;
}

namespace App {

class AbstractVehicleDriver;

/// Steering and targeting rules that animals, dogs and bosses share.
namespace Pursuit {

/// All areas of the mesh that people walk on.
engine::NavFilter HumanoidFilter();
/// Turns by frame time x 30 of the way, pitch included. An unset position is ignored.
void RotateTo(engine::Sceneling& body, engine::Vector3 position);
/// `threshold` is the least dot product of the horizontal forward and the horizontal direction to the position.
bool IsFacing(const engine::Sceneling& body, engine::Vector3 position, float threshold);
/// Removes candidates that are gone, inactive or dead, and returns the nearest of the rest; the earlier one wins a tie.
engine::Ref<engine::Sceneling> NearestCandidate(engine::List<engine::Ref<engine::Sceneling>>& candidates,
                                                engine::Vector3 from);
/// Throws the driver out of his vehicle or ends his drive, and forgets him.
void StopDriver(engine::Ref<AbstractVehicleDriver>& driver, bool isKickOut);

}
}
