#include "world/population/vehicles/AIVehicleSpawners.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/machines/VehicleAI.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/traffic/RoadGraph.h"

ENGINE_DESCRIBE(App::AIVehicleSpawner::SpawnConfig) {
    ENGINE_FIELD(MinSpawnDistance);
    ENGINE_FIELD(MaxSpawnDistance);
}
ENGINE_DESCRIBE(App::AIVehicleSpawner) { ENGINE_FIELD(Config); }
ENGINE_DESCRIBE(App::AIMechSpawner) { ENGINE_FIELD(AirborneOffset); }
ENGINE_DESCRIBE(App::AITankSpawner) {}
ENGINE_DESCRIBE(App::AIPursuitPoliceSpawner) {}

namespace App {

using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

void AIVehicleSpawner::OnInitialize() {
    scanInput = {.MinScanDistance = Config.MinSpawnDistance, .MaxScanDistance = Config.MaxSpawnDistance};
    scanInput.NavmeshFilter.agentType = NavMeshAgents::Humanoid();
    OnInitialized();
}

void AIVehicleSpawner::OnGetSpawnedVehicles(Vehicles& results) const { AddRangeNotNull(results, spawnedVehicles); }

void AIVehicleSpawner::SpawnVehicle(std::string_view vehicleID, Vector3 position, Quaternion, OnSpawned onSpawned) {
    SpawnVehicleAI(FindSettings(vehicleID), position, std::move(onSpawned));
}

bool AIVehicleSpawner::SpawnRandomAI(OnSpawned onSpawned) {
    return SpawnVehicleAI(GetRandomElement(GetCategoryItems(GetCategory())), Vector3::Zero, std::move(onSpawned));
}

bool AIVehicleSpawner::SpawnVehicleAI(const Ref<VehicleSettingsItem>& settings, Vector3 position, OnSpawned onSpawned) {
    const auto player = m_GameplayDirector->Player();
    if (!settings || !player) return false;
    // Of unit length, or a camera that looks down would shrink the rings on to the player.
    scanInput.StartDirection =
        Quaternion::Look(ServiceLocator::GetCamera()->Sceneling()->Forward().Flat()) * Vector3::Forward;
    scanInput.Pivot = player->Position();
    if (!IsSet(position)) position = FindPosition(scanInput, settings->IsAirborneSpawn());
    if (!IsSet(position)) return false;
    SpawnVehicle_Runlet(settings, position, Quaternion::Identity, std::move(onSpawned));
    return true;
}

Vector3 AIVehicleSpawner::FindPosition(NavMeshUtils::ScanInput input, bool) const {
    return NavMeshUtils::FindValidNavMeshPosition(input);
}

void AIVehicleSpawner::SpawnVehicle_Runlet(const Ref<VehicleSettingsItem>& settings, Vector3 position,
                                           Quaternion rotation, OnSpawned onSpawned) {
    LoadVehicle(settings, position, rotation, [=, this](const Ref<VehicleComponents>& vehicle) {
        if (!vehicle) return;
        const auto onDespawn = [self = Ref(this)](const auto& despawned) {
            if (self) self->OnDespawn(despawned);
        };
        vehicle->Initialize(settings, m_GameplayDirector, onDespawn, false);
        vehicle->Spawn();
        if (const auto controller = vehicle->FindComponent<AI::AIVehicleController>()) {
            controller->Spawn(position);
            if (const auto player = m_GameplayDirector->Player())
                controller->Sceneling()->SetForward((player->Position() - position).Flat());
        }
        spawnedVehicles.Add(vehicle);
        if (onSpawned) onSpawned(vehicle);
    });
}

void AIVehicleSpawner::OnDespawn(const Ref<VehicleComponents>& vehicle) {
    if (!vehicle) return;
    spawnedVehicles.Remove(vehicle);
    Despawned.Raise();
    ReleaseInstance(vehicle);
}

VehicleCategory AITankSpawner::GetCategory() const { return VehicleCategory::TankAI; }

bool AITankSpawner::CheckSpawnPosition(Vector3 position) {
    constexpr auto layerMask = LayerMasks::Of({Layers::Impact, Layers::Player, Layers::Enemy, Layers::Climbable});
    return engine::Physics::IsSphereFree(position, 3, {.layers = layerMask, .hitsTriggers = false});
}

Vector3 AITankSpawner::FindPosition(NavMeshUtils::ScanInput input, bool isAirborne) const {
    input.Validate = CheckSpawnPosition;
    return AIVehicleSpawner::FindPosition(std::move(input), isAirborne);
}

VehicleCategory AIMechSpawner::GetCategory() const { return VehicleCategory::MechAI; }

bool AIMechSpawner::CheckLandingPath(Vector3 from, Vector3 to) {
    constexpr auto layerMask = LayerMasks::Of({Layers::Impact, Layers::Climbable, Layers::Ground});
    const auto hit = engine::Physics::CastSphere(from, 4, (to - from).Unit(), Distance(from, to),
                                                 {.layers = layerMask, .hitsTriggers = false});
    return hit && hit.collider->Sceneling()->Layer() == Layers::Ground;
}

bool AIMechSpawner::ValidateCandidateCallback(Vector3 position) const {
    return CheckLandingPath(position + Vector3::Up * AirborneOffset, position);
}

Vector3 AIMechSpawner::FindPosition(NavMeshUtils::ScanInput input, bool isAirborne) const {
    if (isAirborne) input.Validate = [this](Vector3 position) { return ValidateCandidateCallback(position); };
    const Vector3 found = AIVehicleSpawner::FindPosition(std::move(input), isAirborne);
    return isAirborne && IsSet(found) ? found + Vector3::Up * AirborneOffset : found;
}

VehicleCategory AIPursuitPoliceSpawner::GetCategory() const { return VehicleCategory::PoliceCar; }

void AIPursuitPoliceSpawner::OnInitialized() {
    vehicleSpawner = m_GameplayDirector->GetManager<VehicleSpawner>();
    humanSpawner = m_GameplayDirector->GetManager<HumanSpawner>();
    const VehicleSpawnScheme& scheme = m_GameplayDirector->QualityScheme()->GetScheme().vehicleSpawn;
    minSpawnDistance = scheme.minDistance;
    maxSpawnDistance = scheme.maxDistance;
    ServiceLocator::SubscribeMessage(MessageID::Crime::Removed, this, &AIPursuitPoliceSpawner::OnCrimeRemoved);
}

void AIPursuitPoliceSpawner::OnDeinitialize() {
    AIVehicleSpawner::OnDeinitialize();
    ServiceLocator::UnsubscribeMessage(MessageID::Crime::Removed, this, &AIPursuitPoliceSpawner::OnCrimeRemoved);
}

void AIPursuitPoliceSpawner::OnCrimeRemoved(const engine::Payload&, const engine::Payload&) {
    if (humanSpawner) humanSpawner->CleanReservations(this);
}

bool AIPursuitPoliceSpawner::TrySpawnPursuitVehicle(OnSpawned onSpawned) {
    constexpr float BehindAngle = 70; // degrees from straight behind a driving player
    const auto player = m_GameplayDirector->Player();
    const auto settings = GetRandomElement(GetCategoryItems(GetCategory()));
    if (!player || !settings || !humanSpawner || !vehicleSpawner) return false;
    if (humanSpawner->GetNumberOfReservations(EnemyType::Police, this) == 0)
        humanSpawner->ReserveEnemy(EnemyType::Police, this);
    if (!humanSpawner->IsReservedEnemyReady(EnemyType::Police, this)) return false;

    const bool isDriving = player->CarDriver() && player->CarDriver()->Running();
    const Vector3 facing = player->Sceneling()->Root()->Forward().Flat();
    engine::List<Ref<RoadSegment>> segments;
    FindRoadSegments(player->Position(), maxSpawnDistance, segments);
    for (const auto& segment : segments) {
        const Vector3 toPlayer = player->Position() - segment->Position();
        if (toPlayer.Length() < minSpawnDistance || toPlayer.Length() > maxSpawnDistance) continue;
        if (isDriving && Angle(toPlayer.Flat(), facing) >= BehindAngle) continue;
        // Flat, so that the car is not tilted when the player is on a roof.
        const Quaternion rotation = Quaternion::Look(toPlayer.Flat());
        if (!IsRoadPlaceFree(segment->Position(), rotation)) continue;
        vehicleSpawner->SpawnAIVehicleOnSegment(settings->ID(), segment->Position(), rotation, segment,
                                                segment->road->routes.First(), std::move(onSpawned), EnemyType::Police,
                                                this);
        return true;
    }
    return false;
}

}
