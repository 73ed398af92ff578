#pragma once
#include "engine/scene/Sceneling.h"

namespace engine {

/// Two-bone IK: bends the limb in its current plane so that its end reaches a point, as far as its length allows.
/// `pole` gives the bend direction of a straight limb. The end keeps its world rotation.
void ReachLimb(Sceneling& upper, Sceneling& lower, Sceneling& end, Vector3 target, Vector3 pole);

/// Rotates a bone by a fraction of the rotation from `forward` to `aim`, without roll.
void AimBone(Sceneling& bone, Vector3 forward, Vector3 aim, float share);

}
