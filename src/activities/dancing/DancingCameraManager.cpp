/*
 * Ties the camera and its candidate points to the hero and, while enabled, cuts at intervals to a
 * random point, aimed above the hero's origin. It starts disabled. OnRun has to come before the
 * first PickCamera, which reads the aim point created there and needs at least one camera point.
 */
#include "activities/dancing/DancingCameraManager.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::DancingCameraManager) {
    ENGINE_FIELD(cameraPoints);
    ENGINE_FIELD(CameraChangePropability);
    ENGINE_FIELD(cameraChangeFrequency);
    ENGINE_FIELD(cameraLookAtYoffset);
}

namespace App {

void DancingCameraManager::OnInitialize() {
    mainCamera = m_GameplayDirector->Camera()->Sceneling();
    SetEnabled(false);
}

void DancingCameraManager::OnRun() {
    const auto hero = m_GameplayDirector->Player()->Sceneling();
    mainCamera->SetParent(hero);
    for (const auto& point : cameraPoints) point->SetParent(hero);
    tempLookAtTarget = engine::Sceneling::Create("tempLookAtTarget", hero);
    tempLookAtTarget->SetLocalPosition({0, cameraLookAtYoffset, 0});
}

void DancingCameraManager::OnDeinitialize() {
    if (mainCamera) mainCamera->SetParent(m_GameplayDirector->Sceneling());
}

void DancingCameraManager::Update(float deltaTime) {
    timer += deltaTime;
    if (timer <= cameraChangeFrequency) return;
    // The draw is 0 to 99, so a value of 50 passes half of the checks. A failed check waits a full
    // interval again.
    if (CameraChangePropability > engine::Random::Range(0, 100)) PickCamera();
    timer = 0;
}

void DancingCameraManager::PickCamera() {
    mainCamera->SetPosition(cameraPoints[engine::Random::Range(0, cameraPoints.Count())]->Position());
    mainCamera->LookAt(tempLookAtTarget->Position());
}

}
