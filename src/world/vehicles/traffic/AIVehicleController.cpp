/*
 * Connects the AI components of a car and switches it between following its road and a detour.
 * Spawning subscribes to their events and starts them, and despawning undoes both. In between, a
 * stuck or obstacle event picks a point ahead and enters Target mode, and the event for being
 * close to the route brings back Common mode.
 */
#include "world/vehicles/traffic/AIVehicleController.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/CurveVehicleController.h"
#include "world/vehicles/traffic/RoadSeeker.h"
#include "world/vehicles/traffic/TargettingVehicleController.h"

ENGINE_DESCRIBE(App::Vehicles::Car::Navigation::AIVehicleController) {}

namespace App::Vehicles::Car::Navigation {

void AIVehicleController::OnInitialize(const engine::Ref<VehicleComponents>&) {
    aiModesHandler = GetComponentSafe<AIVehicleModesHandler>(this);
    curveController = GetComponentSafe<CurveVehicleController>(this);
    targettingController = GetComponentSafe<TargettingVehicleController>(this);
    seeker = GetComponentSafe<RoadSeeker>(this);
    stuckManager = GetComponentSafe<VehicleStuckManager>(this);
    // Without a director the manager stays null, and the car is then not registered.
    if (gameplayDirector) vehiclesManager = gameplayDirector->GetManager<VehiclesManager>();
}

void AIVehicleController::OnSpawned() {
    // The handlers are attached before the components spawn, so an event raised while they do is
    // already heard.
    curveController->OnStuck.Add(this, &AIVehicleController::StartDetour);
    stuckManager->OnImobileObstacle.Add(this, &AIVehicleController::StartDetour);
    targettingController->OnCloseToRoute.Add(this, &AIVehicleController::EndDetour);
    if (vehiclesManager) vehiclesManager->Register(seeker);
    aiModesHandler->Spawn();
    curveController->Spawn();
    targettingController->Spawn();
    stuckManager->Spawn(vehicle);
}

void AIVehicleController::OnDespawned() {
    curveController->OnStuck.RemoveAll(this);
    stuckManager->OnImobileObstacle.RemoveAll(this);
    targettingController->OnCloseToRoute.RemoveAll(this);
    if (vehiclesManager) vehiclesManager->Unregister(seeker);
    aiModesHandler->Despawn();
    curveController->Despawn();
    targettingController->Despawn();
    seeker->Despawn();
    stuckManager->Despawn();
}

void AIVehicleController::StartDetour() {
    // A second event during a detour must not move its target, and Manual or Navmesh mode must not
    // be overridden. Without a route there is no road to look ahead on.
    if (aiModesHandler->mode != AIVehicleMode::Common || !seeker->Route()) return;
    engine::Ref<TrafficRoute> route;
    engine::Ref<RoadSegment> segment;
    const engine::Vector3 ahead = seeker->GetForwardPosition(DetourDistance, route, segment);
    // The target, with the route and segment just filled in, is set before SetMode enables the
    // controller that drives to it.
    targettingController->SetTarget(ahead, TargetMode::RoadPoint, route, segment);
    aiModesHandler->SetMode(AIVehicleMode::Target);
}

void AIVehicleController::EndDetour() { aiModesHandler->SetMode(AIVehicleMode::Common); }

}
