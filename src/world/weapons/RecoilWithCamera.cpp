/*
 * Turns the camera away from its rest pose by a random kick and lets the kick fade. Initialize
 * must have stored the rest pose before OnFrame will show a kick that ApplyRecoil has set.
 */
#include "world/weapons/RecoilWithCamera.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"

ENGINE_DESCRIBE(App::RecoilWithCamera) {
    ENGINE_FIELD(playerCamera);
    ENGINE_FIELD(cameraRecoilStrength);
    ENGINE_FIELD(cameraRecoilSpeed);
}

namespace App {

void RecoilWithCamera::Initialize() {
    // Every armed character calls this: one that spawns during a kick must not make the kick the rest pose.
    if (playerCamera && !m_IsActive) cameraOriginalRotation = playerCamera->Sceneling()->LocalEulerAngles();
    m_IsInitialized = true;
}

void RecoilWithCamera::ApplyRecoil() {
    if (!playerCamera) return;
    m_IsActive = true;
    // With a strength of 2 the first angle is 1.6 to 2 and the second at most 0.4 either way. A
    // new shot replaces the current kick instead of adding to it.
    cameraCurrentRecoil = engine::Vector3{engine::Random::Range(0.8f, 1.0f), engine::Random::Range(-0.2f, 0.2f), 0} *
                          cameraRecoilStrength;
}

void RecoilWithCamera::Deactivate() {
    if (std::exchange(m_IsActive, false) && playerCamera)
        playerCamera->Sceneling()->SetLocalEulerAngles(cameraOriginalRotation);
}

void RecoilWithCamera::OnFrame(float deltaTime) {
    if (!m_IsInitialized || !m_IsActive || !playerCamera) return;
    // At a speed of 15 and a frame of 0.02 s the kick loses 30 percent in the frame.
    cameraCurrentRecoil = engine::Lerp(cameraCurrentRecoil, {}, deltaTime * cameraRecoilSpeed);
    playerCamera->Sceneling()->SetLocalEulerAngles(cameraOriginalRotation + cameraCurrentRecoil);
    if (cameraCurrentRecoil.Length() < 0.01f) Deactivate();
}

}
