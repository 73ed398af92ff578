#include "activities/quests/objectives/ObjectiveCheckpoint.h"
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/objectives/VehicleGameplayObjective.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/VistorCamera.h"
#include "world/population/PlayerSpawnerBase.h"
#include "world/population/SpawnUtils.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

ENGINE_DESCRIBE(App::ObjectiveCheckpoint) {
    ENGINE_FIELD(m_IsSpawnVehicleOnQuestPosition);
    ENGINE_FIELD(m_PlayerPosition);
    ENGINE_FIELD(m_VehiclePosition);
    ENGINE_FIELD(m_IsSpawnPlayerInCar);
    ENGINE_FIELD(m_IsStartLine);
}

namespace App {

constexpr float CheckpointVehicleRange = 25; ///< metres; a vehicle farther from the player is fetched

void ObjectiveCheckpoint::OnActivated() {
    if (!IsRequiredUseCheckPoint) {
        IsActivatedCheckPoint = true;
        if (m_IsStartLine) Restore();
        return;
    }
    if (!IsActivatedCheckPoint) return;
    IsRequiredUseCheckPoint = false;
    Restore();
}

void ObjectiveCheckpoint::Restore() const {
    const auto spawner = gameplayDirector->GetManager<CityPlayerSpawner>();
    if (!spawner) return;
    const auto vehicle = data->UsedVehicle().VehicleComponents();
    if (vehicle && !data->UsedVehicle().IsKilled) vehicle->Repair(); // what wrecked one try would end the next
    if (!vehicle)
        RespawnPlayerOnPlayerPosition(*spawner);
    else if (m_IsSpawnVehicleOnQuestPosition)
        RestoreAtCheckpoint(*spawner, vehicle);
    else
        RestoreBesidePlayer(*spawner, *vehicle);
}

/// It has queued behind him, or waits before him.
static bool IsTraffic(const engine::Ref<VehicleComponents>& vehicle) {
    return vehicle && vehicle->roadSeeker && vehicle->driver && !vehicle->IsQuestLocked &&
           vehicle->driver->Tag() != Tags::Player;
}

/// Whatever was left there, also the wreck of the last try. A start line is clear of traffic, too.
void ObjectiveCheckpoint::TowAway(const engine::Ref<VehicleComponents>& vehicle) const {
    constexpr float Range = 6; // metres: not as far as the other kerb
    constexpr float LaneWidth = 3.6f, Queue = 18;
    const auto manager = gameplayDirector->GetManager<VehiclesManager>();
    if (!manager) return;
    VehiclesManager::Vehicles vehicles;
    manager->GetAllSpawnedVehiles(vehicles);
    for (const auto& other : vehicles) {
        if (other == vehicle) continue;
        const engine::Vector3 place = Sceneling()->PointToLocal(other->Position());
        const bool isInLane = std::abs(place.x) < LaneWidth / 2 && std::abs(place.z) < Queue;
        if ((IsNobodys(other) && place.Length() < Range) || (m_IsStartLine && isInLane && IsTraffic(other)))
            other->Despawn();
    }
}

/// Traffic may stand on the checkpoint, and would throw the vehicle off the road. Trees at the kerb do not matter.
engine::Vector3 ObjectiveCheckpoint::FreePlaceFor(const engine::Ref<VehicleComponents>& vehicle) const {
    constexpr engine::Vector3 HalfRoom{1.1f, 0.5f, 5.5f}; // some metres more than a car, for those that roll on
    const engine::Filter solid{.layers = LayerMasks::Of({Layers::Impact, Layers::Enemy}),
                               .hitsTriggers = false,
                               .without = vehicle->Sceneling()};
    const auto isFree = [&](engine::Vector3 place) {
        std::array<engine::Ref<engine::Collider>, 16> found;
        const int count =
            engine::Physics::FindInBox(found, place + engine::Vector3::Up, HalfRoom, Sceneling()->Rotation(), solid);
        return std::none_of(found.begin(), found.begin() + count, [](const auto& part) {
            return part->Sceneling()->Layer() == Layers::Enemy || part->template FindInParents<VehicleComponents>();
        });
    };
    for (const float metres : {0.f, -7.f, 7.f, -14.f, 14.f})
        if (const engine::Vector3 place = Position() + Sceneling()->Forward() * metres; isFree(place)) return place;
    return Position();
}

void ObjectiveCheckpoint::RestoreAtCheckpoint(CityPlayerSpawner& spawner,
                                              const engine::Ref<VehicleComponents>& vehicle) const {
    TowAway(vehicle);
    vehicle->Sceneling()->SetPose(FreePlaceFor(vehicle), Sceneling()->Rotation());
    vehicle->ResetVelocity();
    const auto cameras = gameplayDirector->CameraManager();
    if (const auto camera = cameras ? cameras->VISTORCamera() : nullptr) camera->MoveBehindPlayer();
    if (vehicle->driver == Player()->Sceneling()) return;
    LeaveVehicle();
    if (m_IsSpawnPlayerInCar)
        Player()->GetDriver(vehicle)->RunDirectlySitting(vehicle, false);
    else
        spawner.RepositionPlayer(PlayerPosition()->Rotation(), SpawnUtils::GetPlayerSpawnPosition(PlayerPosition()));
}

void ObjectiveCheckpoint::RestoreBesidePlayer(CityPlayerSpawner& spawner, VehicleComponents& vehicle) const {
    if (vehicle.driver != Player()->Sceneling()) RespawnPlayerOnPlayerPosition(spawner);
    if (m_VehiclePosition)
        vehicle.Sceneling()->SetPose(m_VehiclePosition->Position(), m_VehiclePosition->Rotation());
    else if (DistanceToPlayer(vehicle.Position()) > CheckpointVehicleRange)
        vehicle.SetPosition(SpawnUtils::GetSpawnPosition(Player(), vehicle.Settings()));
    else
        return;
    vehicle.ResetVelocity();
}

void ObjectiveCheckpoint::RespawnPlayerOnPlayerPosition(CityPlayerSpawner& spawner) const {
    LeaveVehicle();
    spawner.RepositionPlayer(PlayerPosition()->Rotation(), PlayerPosition()->Position());
}

void ObjectiveCheckpoint::LeaveVehicle() const {
    if (const auto ridden = Player()->GetVehicle()) ridden->KickOffCurrentDriver(true, false);
}

}
