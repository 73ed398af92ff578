/*
 * Marks a restart point on the first pass and restores the player and his vehicle when the quest
 * rewinds to it. Two public flags steer it: the first activation sets `IsActivatedCheckPoint`, and
 * a rewind needs `IsRequiredUseCheckPoint` set before activation, which then uses it up. Without a
 * used vehicle only the player is moved; otherwise both go to the checkpoint, or the vehicle is
 * brought near the player. The tick finishes in either case.
 */
#include "activities/quests/objectives/ObjectiveCheckpoint.h"
#include "activities/quests/ObjectiveData.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/VistorCamera.h"
#include "world/population/PlayerSpawnerBase.h"
#include "world/population/SpawnUtils.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

ENGINE_DESCRIBE(App::ObjectiveCheckpoint) {
    ENGINE_FIELD(m_IsSpawnVehicleOnQuestPosition);
    ENGINE_FIELD(m_PlayerPosition);
    ENGINE_FIELD(m_VehiclePosition);
    ENGINE_FIELD(m_IsSpawnPlayerInCar);
}

namespace App {

constexpr float CheckpointVehicleRange = 25; ///< metres; a vehicle farther from the player is fetched

void ObjectiveCheckpoint::OnActivated() {
    if (!IsRequiredUseCheckPoint) {
        IsActivatedCheckPoint = true;
        return;
    }
    const auto spawner = gameplayDirector->GetManager<CityPlayerSpawner>();
    // Without a spawner the request stays set, so a later activation can still serve it.
    if (!IsActivatedCheckPoint || !spawner) return;
    IsRequiredUseCheckPoint = false;
    const auto vehicle = data->UsedVehicle().VehicleComponents();
    if (!vehicle)
        RespawnPlayerOnPlayerPosition(*spawner);
    else if (m_IsSpawnVehicleOnQuestPosition)
        RestoreAtCheckpoint(*spawner, vehicle);
    else
        RestoreBesidePlayer(*spawner, *vehicle);
}

void ObjectiveCheckpoint::RestoreAtCheckpoint(CityPlayerSpawner& spawner,
                                              const engine::Ref<VehicleComponents>& vehicle) const {
    vehicle->Sceneling()->SetPose(Position(), Sceneling()->Rotation());
    // A vehicle moved while driving would otherwise carry its old speed into the new place.
    vehicle->ResetVelocity();
    const auto cameras = gameplayDirector->CameraManager();
    if (const auto camera = cameras ? cameras->VISTORCamera() : nullptr) camera->MoveBehindPlayer();
    // A player at the wheel has moved along with the vehicle. Anybody else must first leave what
    // he rides or rests on.
    if (vehicle->driver == Player()->Sceneling()) return;
    GetUp();
    if (m_IsSpawnPlayerInCar)
        Player()->GetDriver(vehicle)->RunDirectlySitting(vehicle, false);
    else
        spawner.RepositionPlayer(PlayerPosition()->Rotation(), SpawnUtils::GetPlayerSpawnPosition(PlayerPosition()));
}

void ObjectiveCheckpoint::RestoreBesidePlayer(CityPlayerSpawner& spawner, VehicleComponents& vehicle) const {
    if (vehicle.driver != Player()->Sceneling()) RespawnPlayerOnPlayerPosition(spawner);
    // A set position wins over the distance. Without one, a vehicle 30 metres away is fetched,
    // while one at 20 stays put and keeps its velocity.
    if (m_VehiclePosition)
        vehicle.Sceneling()->SetPose(m_VehiclePosition->Position(), m_VehiclePosition->Rotation());
    else if (DistanceToPlayer(vehicle.Position()) > CheckpointVehicleRange)
        vehicle.SetPosition(SpawnUtils::GetSpawnPosition(Player(), vehicle.Settings()));
    else
        return;
    vehicle.ResetVelocity();
}

void ObjectiveCheckpoint::RespawnPlayerOnPlayerPosition(CityPlayerSpawner& spawner) const {
    GetUp();
    spawner.RepositionPlayer(PlayerPosition()->Rotation(), PlayerPosition()->Position());
}

/// From a bench as well: nothing else would end his rest.
void ObjectiveCheckpoint::GetUp() const {
    const auto views = ServiceLocator::Get<ViewsManager>(false);
    if (views && views->CompareActiveViewType(PanelType::Resting)) views->ShowView(PanelType::Game);
    // Covers whatever vehicle he is in, which need not be the quest's.
    if (const auto ridden = Player()->GetVehicle()) ridden->KickOffCurrentDriver(true, false);
}

}
