#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"

namespace engine {

class Body;
class Collider;
class Sceneling;

struct ContactPoint {
    Ref<Collider> own, other;
    Vector3 point;
    Vector3 normal;       ///< towards the receiver
    float separation = 0; ///< metres, negative when penetrating
    Vector3 impulse;      ///< what the receiver got there in this step, with friction, newton seconds
};

/// The argument of a collision callback.
struct Contact {
    Ref<engine::Sceneling> object;        ///< the other's: of its body, or of its collider where there is no body
    Ref<engine::Body> body;               ///< null when the other has none
    Ref<engine::Collider> collider;       ///< the other's that touches first
    Vector3 relativeVelocity;             ///< the other's minus the receiver's, before the solver ran
    Vector3 impulse;                      ///< what the receiver got in this step without friction, newton seconds
    std::span<const ContactPoint> points; ///< for the length of the call; none when the contact ends
};

}
