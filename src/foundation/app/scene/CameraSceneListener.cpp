/*
 * Hides what a camera draws by setting its culling mask to 0, and keeps the old mask for the way
 * back.
 */
#include "foundation/app/scene/CameraSceneListener.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"

ENGINE_DESCRIBE(App::CameraSceneListener) {}

namespace App {

void CameraSceneListener::Deactive(bool) {
    const auto camera = FindComponent<engine::Camera>();
    if (!camera || !camera->IsActiveAndEnabled() || m_IsDeactivated)
        return; // of two loads at once the first one counts
    m_CullingMask = camera->CullingMask();
    camera->SetCullingMask(0);
    m_IsDeactivated = true;
}

void CameraSceneListener::Active(bool isAdditiveScene) {
    const auto camera = FindComponent<engine::Camera>();
    // The exchange makes a second `Active`, or one without a `Deactive` before it, do nothing.
    if (!camera || !std::exchange(m_IsDeactivated, false)) return;
    if (isAdditiveScene) camera->SetCullingMask(m_CullingMask);
}

}
