/*
 * Passes lifecycle calls on to hooks that subclasses override. `AIController` lets spawn, despawn,
 * respawn and frame calls through only once `Initialize` has finished, while `VehicleAIScript`
 * forwards the hub's calls without such a check.
 */
#include "world/ai/machines/VehicleAI.h"
#include "engine/core/Describe.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::VehicleAIScript) {}
ENGINE_DESCRIBE(App::AIController) {}
ENGINE_DESCRIBE(App::AI::AIVehicleController) {}

namespace App {

void VehicleAIScript::Initialize(const engine::Ref<VehicleComponents>& hub) {
    vehicle = hub;
    gameplayDirector = hub->GameplayDirector();
    OnInitialize(hub);
}

void AIController::Initialize() {
    OnInitialize();
    m_IsInitialized = true;
}

void AIController::Spawn(engine::Vector3 position) {
    if (m_IsInitialized) OnSpawn(position);
}

void AIController::Despawn() {
    if (m_IsInitialized) OnDespawn();
}

void AIController::Respawn() {
    if (m_IsInitialized) OnRespawn();
}

void AIController::OnFrame(float) {
    if (m_IsInitialized) OnUpdate();
}

void AIController::OnObjectDestroyed() {
    if (ControllerDestroy.IsEmpty()) return;
    OnDeinitialize();
    ControllerDestroy.Raise(this);
    ControllerDestroy.Clear();
}

void AI::AIVehicleController::Initialize(const engine::Ref<VehicleComponents>& hub) {
    // Set before the base runs `OnInitialize`, so that the hook can already use the vehicle.
    vehicle = hub;
    AIController::Initialize();
}

}
