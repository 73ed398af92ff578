#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/rendering/quality/QualityDrivenObjects.h"

namespace App {

class MvcApp;
class QualityManager;

/// From high above the city the camera sees farther, and what it sees keeps its finer levels of detail longer.
class HeightBasedQualityManager final : public GameplayManager, public IDestroyableSceneObject {
    ENGINE_TYPE(HeightBasedQualityManager)
public:
    bool TryDestroy(const engine::Ref<SceneBase>& scene) override {
        return GraphicsQualityDrivenObject::TryDestroy(scene, minAllowedQuality, *this);
    }
    void UpdateQualityLOD();
    void UpdateQuality();

protected:
    void OnInitialize() override;
    void OnFrame(float) override;

private:
    engine::Ref<engine::Sceneling> groundLevel, skyLevel; ///< only their heights count
    float lodBiasFactor = 0.1f;                           ///< detail bias added at the sky
    float farClipFactor = 0.1f;                           ///< metres added at the sky
    float updateFrequency = 0.1f;                         ///< seconds between two changes of the detail bias
    GraphicsQuality minAllowedQuality = GraphicsQuality::Low;
    engine::Ref<QualityManager> m_qualityManager;
    engine::Ref<MvcApp> m_mvcApp;
    DurationTimer m_updateTimer;
    float m_LastFar = 0;    ///< metres
    float heightFactor = 0; ///< 0 on the ground, 1 at the sky
};

}
