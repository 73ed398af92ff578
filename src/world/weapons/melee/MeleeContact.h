#pragma once
#include "engine/scene/Layers.h"
#include "foundation/app/WhoIs.h"

// What a blade has touched, for melee weapons and the default katanas.

namespace App {

class Health;
class VehicleComponents;

/// False for the wielder's own colliders, for layers outside the mask, and for the sensor triggers that characters
/// carry.
bool IsMeleeContact(const engine::Ref<engine::Collider>& other, engine::LayerMask targetMask,
                    const engine::Ref<engine::Sceneling>& wielder);

/// The character or vehicle that the collider is part of, else the collider's own object.
engine::Ref<engine::Sceneling> BodyOf(const engine::Ref<engine::Collider>& collider);

/// What the collider resolves to in the mask, else the character on the Enemy layer that it is part of; else null.
engine::Ref<engine::Sceneling> LivingVictimOf(const engine::Ref<engine::Collider>& collider, const WhoIsMask& mask);

struct VehicleContact {
    explicit operator bool() const { return bool(object); }
    /// What takes a blow that is meant for the rider of a bicycle, board or motorbike: the first `Health` on or below
    /// it.
    engine::Ref<engine::Sceneling> RiderTarget() const;

    engine::Ref<engine::Sceneling> object;
    engine::Ref<VehicleComponents> hub; ///< may be missing
    bool isStreetVehicle = false, isMotorbike = false;
};
VehicleContact VehicleOfContact(const engine::Ref<engine::Collider>& collider);

/// With a `LimbController` above the collider, cuts off the limb that it belongs to.
void CutTouchedLimb(const engine::Ref<engine::Collider>& collider, const engine::Ref<engine::Sceneling>& aggressor);

}
