#pragma once
#include "engine/physics/Contact.h"

namespace App {

/// Metres a second at which the two ran into each other, without what only slid.
inline float BlowOf(const engine::Contact& contact) {
    float hardest = 0;
    for (const engine::ContactPoint& one : contact.points)
        hardest = std::max(hardest, std::abs(Dot(contact.relativeVelocity, one.normal)));
    return hardest;
}

}
