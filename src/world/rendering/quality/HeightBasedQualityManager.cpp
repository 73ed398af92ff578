/*
 * Raises the camera's far plane and the global detail bias with the camera's height between two
 * reference objects. UpdateQuality computes heightFactor frame by frame; UpdateQualityLOD runs
 * only when the timer is done and uses the factor left by an earlier frame. Nothing happens
 * without a gameplay director.
 */
#include "world/rendering/quality/HeightBasedQualityManager.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/QualityManager.h"

ENGINE_DESCRIBE(App::HeightBasedQualityManager) {
    ENGINE_FIELD(groundLevel);
    ENGINE_FIELD(skyLevel);
    ENGINE_FIELD(lodBiasFactor);
    ENGINE_FIELD(farClipFactor);
    ENGINE_FIELD(updateFrequency);
    ENGINE_FIELD(minAllowedQuality);
}

namespace App {

void HeightBasedQualityManager::OnInitialize() {
    m_qualityManager = ServiceLocator::Get<QualityManager>();
    if (!m_mvcApp) m_mvcApp = ServiceLocator::Get<MvcApp>();
    m_updateTimer.Run(updateFrequency);
}

void HeightBasedQualityManager::OnFrame(float) {
    if (!m_GameplayDirector) return;
    if (m_updateTimer.Done()) {
        if (m_mvcApp) UpdateQualityLOD();
        m_updateTimer.Run(updateFrequency);
    }
    if (m_mvcApp) UpdateQuality();
}

void HeightBasedQualityManager::UpdateQualityLOD() {
    if (m_qualityManager)
        engine::Quality::Current().detailBias = m_qualityManager->BaseLodBias() + heightFactor * lodBiasFactor;
}

void HeightBasedQualityManager::UpdateQuality() {
    const auto camera = m_GameplayDirector->Camera();
    if (!camera || !camera->IsActiveAndEnabled()) return;
    // A missing quality manager is looked up again here, and this frame's update is skipped.
    if (!m_qualityManager) return OnInitialize();
    heightFactor =
        engine::InverseLerp(groundLevel->Position().y, skyLevel->Position().y, camera->Sceneling()->Position().y);
    const float most = m_mvcApp->CameraFarMultiplier();
    const float sight = m_GameplayDirector->Saves()->settingsSave.sightSetting;
    // The player's sight setting is held between a tenth and the whole of most: with most 1000, a
    // sight of 0.05 gives 100, and heightFactor 0.5 adds 0.05 at the default factor.
    const float far = heightFactor * farClipFactor + engine::Clamp(sight * most, 0.1f * most, most);
    if (std::exchange(m_LastFar, far) != far) camera->SetFar(far); // shop and garage cameras set their own meanwhile
}

}
