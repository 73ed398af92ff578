#pragma once
#include "engine/scene/Sceneling.h"

namespace engine {

/// Bends a limb of two bones so that its end comes to a point, as far as it is long enough, in the plane in which it is
/// bent already. `pole` is where the middle joint points when the limb is straight. The end keeps its turn in the
/// world.
void ReachLimb(Sceneling& upper, Sceneling& lower, Sceneling& end, Vector3 target, Vector3 pole);

/// Turns a bone by a share of the way that brings `forward` to `aim`, without leaning it to the side.
void AimBone(Sceneling& bone, Vector3 forward, Vector3 aim, float share);

}
