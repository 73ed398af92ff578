/*
 * Prepares objects for being turned to stone before it happens, through the TurnToStoneManager.
 * The player and the spawned enemies are handled together in OnSpawned. Vehicles are spread over
 * OnUpdate, one for each run of m_Timer, with m_NextVehicle walking through m_Vehicles. Without a
 * manager both do nothing.
 */
#include "world/ai/machines/bosses/GolemBoss.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/abilities/effects/TurnableToStone.h"
#include "world/abilities/summons/AbilityTurnToStone.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::GolemBoss) { ENGINE_FIELD(VehicleCheckFrequency); }

namespace App {

void GolemBoss::OnInitialize(const engine::Ref<Agent>&) { m_Stone = ServiceLocator::Get<TurnToStoneManager>(); }

void GolemBoss::Prepare(const engine::Type& kind, const engine::Ref<engine::Sceneling>& object) const {
    // A TurnableToStone below the object shows that it is prepared, so later passes over the same
    // vehicles skip it.
    if (!object->FindInChildren<TurnableToStone>(true)) m_Stone->InitializeTurnToStone(kind, object);
}

void GolemBoss::OnSpawned() {
    if (!m_Stone) return;
    if (const auto player = gameplayDirector->Player()) Prepare(Agent::StaticType(), player->Sceneling());
    if (const auto people = gameplayDirector->GetManager<HumanSpawner>())
        for (const auto& npc : people->SpawnedEnemies()) Prepare(Agent::StaticType(), npc->Sceneling());
    m_Timer.Run(VehicleCheckFrequency);
}

void GolemBoss::OnUpdate(float) {
    if (!m_Stone || !m_Timer.Done()) return;
    m_Timer.Run(VehicleCheckFrequency);
    if (m_NextVehicle < m_Vehicles.Count()) {
        if (const auto vehicle = m_Vehicles[m_NextVehicle++])
            Prepare(VehicleComponents::StaticType(), vehicle->Sceneling());
    }
    // At 0.2 seconds each, ten vehicles take about 2 seconds. One that spawns meanwhile waits for
    // the list fetched after the tenth.
    if (m_NextVehicle < m_Vehicles.Count()) return;
    m_Vehicles.Clear();
    m_NextVehicle = 0;
    if (const auto traffic = gameplayDirector->GetManager<VehicleSpawner>()) traffic->GetSpawnedVehicles(m_Vehicles);
}

}
