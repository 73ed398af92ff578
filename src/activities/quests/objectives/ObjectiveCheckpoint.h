#pragma once
#include "activities/quests/GameplayObjective.h"

namespace App {

class CityPlayerSpawner;
class VehicleComponents;

/// A restart point. It is passed at once; when the quest rewinds to it, it puts the player and his vehicle back.
class ObjectiveCheckpoint final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveCheckpoint)
public:
    engine::Ref<engine::Sceneling> PlayerPosition() const { return m_PlayerPosition ? m_PlayerPosition : Sceneling(); }
    const engine::Ref<engine::Sceneling>& VehiclePosition() const { return m_VehiclePosition; }

    bool IsActivatedCheckPoint = false;   ///< it has been passed
    bool IsRequiredUseCheckPoint = false; ///< the quest rewinds to it

private:
    void OnActivated() override;
    void OnUpdate(float) override { Finish(); }
    void RestoreAtCheckpoint(CityPlayerSpawner& spawner, const engine::Ref<VehicleComponents>& vehicle) const;
    void RestoreBesidePlayer(CityPlayerSpawner& spawner, VehicleComponents& vehicle) const;
    void RespawnPlayerOnPlayerPosition(CityPlayerSpawner& spawner) const;
    void GetUp() const;

    bool m_IsSpawnVehicleOnQuestPosition = false; ///< the used vehicle goes to the checkpoint itself
    engine::Ref<engine::Sceneling> m_PlayerPosition, m_VehiclePosition; ///< may be missing
    bool m_IsSpawnPlayerInCar = false;
};

}
