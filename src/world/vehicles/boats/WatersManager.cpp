/*
 * Gathers the waters of a scene once, steps them with the physics, and picks one for a ship. The
 * search has two halves that share a list of candidates: one filters by size, the other takes the
 * nearest to the player.
 */
#include "world/vehicles/boats/WatersManager.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/water/Water.h"

ENGINE_DESCRIBE(App::WatersManager) {}

namespace App {

using engine::Ref;

void WatersManager::OnInitialize() {
    m_AvailableWaters.Clear();
    engine::Scenes::FindAll(m_AvailableWaters);
    for (const auto& water : m_AvailableWaters) water->Initialize();
}

void WatersManager::OnPhysicsStep(float step) {
    if (!IsInitialized()) return;
    // A body left in the list from the last step would count as pushed already.
    m_processedRigidbodies.Clear();
    // Runs from the last to the first, so of two overlapping waters the later one gets a body
    // first.
    for (int i = m_AvailableWaters.Count(); i-- > 0;)
        if (m_AvailableWaters[i]) m_AvailableWaters[i]->UpdateState(step, m_processedRigidbodies);
}

Ref<Water> WatersManager::FindWaterForShip(const Ref<ShipSettingsItem>& ship) {
    m_WatersForShip.Clear();
    CheckWaterFoShip(ship);
    return FindPlayersNearestWater();
}

// Doesn't clear the candidates, so a second call without FindWaterForShip adds to those of the
// first.
void WatersManager::CheckWaterFoShip(const Ref<ShipSettingsItem>& ship) {
    for (const auto& water : m_AvailableWaters)
        if (water && (water->canSpawnLargeShip || !ship->LargeShip())) m_WatersForShip.Add(water);
}

Ref<Water> WatersManager::FindPlayersNearestWater() const {
    const engine::Vector3 player = GameplayDirector()->Player()->Position();
    Ref<Water> nearest;
    float nearestDistance = 0;
    for (const auto& water : m_WatersForShip) {
        const float distance = (water->Sceneling()->Position() - player).LengthSquared();
        // On a tie the earlier candidate stays.
        if (nearest && distance >= nearestDistance) continue;
        nearest = water;
        nearestDistance = distance;
    }
    return nearest;
}

}
