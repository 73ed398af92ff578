/*
 * Turns the speed lost in a crash into damage that always leaves a remainder of life.
 */
#include "world/vehicles/cars/Blow.h"
#include "engine/core/Payload.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"

namespace App {

void SufferCrash(const engine::Ref<Agent>& agent, float speed, bool isProtected) {
    constexpr float Harmless = 10, Cost = 0.013f, OpenCost = 0.025f; // metres a second; of his life for each beyond
    constexpr float Left = 0.1f;                                     // of his life
    const auto health = agent ? agent->Health() : nullptr;
    if (speed < Harmless || !health) return;
    // A loss of 30 metres a second costs 0.26 of his life when protected and 0.5 when not.
    // Somebody at 0.1 or less has nothing to give, so the result isn't positive and he is spared.
    const float hurt =
        std::min((isProtected ? Cost : OpenCost) * (speed - Harmless), health->GetCurrentHealth() - Left);
    if (hurt > 0) health->ApplyDamage(health->MaxHealth() * hurt, DamageTypes::None, {}, {}, 0);
}

}
