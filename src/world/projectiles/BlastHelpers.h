#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

// What the blasts outside the explosion pool do to each collider in their reach.

namespace App {

class DestroyableVegetation;
class FragmentablePart;

/// A breakable collider's part, or the one on a vehicle's collider.
engine::Ref<FragmentablePart> FindFragmentablePart(const engine::Ref<engine::Collider>& collider);
void ExplodeFragmentablePart(const engine::Ref<engine::Collider>& collider, engine::Vector3 center, float force,
                             float radius);

/// The plant or destroyable prop that the collider belongs to.
engine::Ref<DestroyableVegetation> FindPlant(const engine::Ref<engine::Collider>& collider);
/// Blows it up, burning.
void ExplodePlant(const engine::Ref<engine::Collider>& collider, engine::Vector3 center, float force, float radius);

/// Whoever can fall and get up again goes down for so many seconds.
void KnockDown(const engine::Ref<engine::Sceneling>& person, float seconds);

/// Lets the colliders of one hierarchy pass through those of another, which may be missing.
void IgnoreCollisions(const engine::Ref<engine::Sceneling>& object, const engine::Ref<engine::Sceneling>& other);

/// The topmost object with a body at or above this one: the vehicle of a driver. The object itself without any.
engine::Ref<engine::Sceneling> RootBodyOf(const engine::Ref<engine::Sceneling>& object);

}
