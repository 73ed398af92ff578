#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Body;
}

namespace App {

class DropOff;

/// An authored part that flies off an exploding vehicle.
struct AdditionalPart {
    ENGINE_RECORD(AdditionalPart)
    engine::Ref<engine::Sceneling> Transform;
    float Mass = 5000;                                ///< kg
    float AdditionalExplosionForce = 800;             ///< newtons per kg
    engine::Vector3 ExplosionCenterOffset{0, -2, -4}; ///< in the part's space
};

/// Throws a part off an exploding vehicle, and puts it back.
class DynamicDropoffPart {
public:
    DynamicDropoffPart() = default;
    /// An `additionalForce` of 0 is drawn at random.
    DynamicDropoffPart(const engine::Ref<engine::Sceneling>& part, float mass, float additionalForce = 0,
                       engine::Vector3 explosionCenterOffset = {});

    void Drop(engine::Vector3 vehicleVelocity);
    void Reset();
    /// The part while it lies somewhere; otherwise none.
    engine::Ref<engine::Sceneling> Dropped() const { return m_IsDropped ? Part : nullptr; }

private:
    engine::Ref<engine::Sceneling> Part;
    float Mass = 14;           ///< kg
    float AdditionalForce = 0; ///< newtons per kg
    engine::Vector3 ExplosionCenterOffset;
    engine::Ref<engine::Sceneling> originalParent;
    engine::Vector3 localPos, localScale;
    engine::Quaternion localRot;
    engine::Ref<engine::Body> rigidbody;    ///< only while it is off
    engine::Ref<engine::Collider> collider; ///< added for the flight, when it had none
    bool m_IsDropped = false;
};

}
