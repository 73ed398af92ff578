/*
 * Stretches the traffic distances by the player's speed. Set works each time from the base values
 * that Initialize stored, so the additions do not pile up from frame to frame.
 */
#include "world/vehicles/traffic/DynamicScheme.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/player/PlayerController.h"

namespace App {

void DynamicScheme::Initialize(const engine::Ref<GameplayDirector>& director) {
    m_GameplayDirector = director;
    m_VehicleSpawnScheme = director->QualityScheme()->GetScheme().vehicleSpawn;
    m_IsInitialized = true;
    Set();
}

void DynamicScheme::Set() {
    if (!m_IsInitialized) return;
    const auto player = m_GameplayDirector ? m_GameplayDirector->Player() : nullptr;
    const auto controller = player ? player->FindComponent<PlayerController>() : nullptr;
    // Without a player or controller the speed is zero, which gives the plain distances.
    const float velocity = controller ? controller->DynamicPlayerStats().PlayerVelocity().Length() : 0;
    m_VehicleDespawnDistance = GetDistance(m_VehicleSpawnScheme.destroyDistance, velocity);
    m_VehicleMinDistance = GetDistance(m_VehicleSpawnScheme.minDistance, velocity);
    m_VehicleMaxDistance = GetDistance(m_VehicleSpawnScheme.maxDistance, velocity);
}

float DynamicScheme::GetDistance(float distance, float playerVelocity) {
    // A base of 80 stays 80 at speed 20, becomes 110 at 30, and 180 at 100 or more.
    return playerVelocity > 20 ? distance + std::min(playerVelocity, MaxPlayerVelocity) : distance;
}

}
