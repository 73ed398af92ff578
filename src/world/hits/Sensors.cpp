#include "world/hits/Sensors.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/HitZone.h"

namespace App {

bool IsSensor(const engine::Ref<engine::Collider>& collider) {
    if (!collider->IsTrigger() || collider->Sceneling()->Layer() == Layers::Water) return false;
    // People carry a wide box on their root, beside its hit zone, to sense vehicles.
    return !collider->FindComponent<HitZone>() || collider->FindComponent<Agent>();
}

}
