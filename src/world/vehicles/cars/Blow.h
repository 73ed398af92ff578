#pragma once
#include "engine/physics/Contact.h"

namespace App {

class Agent;

/// Costs somebody in a vehicle hit points by the speed that it has lost, in metres a second. He survives, and can still
/// get away. On a motorbike nothing protects him.
void SufferCrash(const engine::Ref<Agent>& agent, float speed, bool isProtected);

/// Metres a second at which the two ran into each other, without what only slid.
inline float BlowOf(const engine::Contact& contact) {
    float hardest = 0;
    for (const engine::ContactPoint& one : contact.points)
        hardest = std::max(hardest, std::abs(Dot(contact.relativeVelocity, one.normal)));
    return hardest;
}

}
