#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

namespace engine {
class Blueprint;
}

namespace App {

/// Splashes when something falls into the water beside it or leaps out.
class WaterSplashesDetector final : public engine::Component {
    ENGINE_TYPE(WaterSplashesDetector)
public:
    /// `force` 0..1, from a drop to the largest splash.
    void ManualSplash(engine::Vector3 position, float force) { Splash(position.x, position.z, force, {}); }

private:
    void OnObjectCreated() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override {
        TrySplash(collider, Enter_MinMagnitude, Enter_MaxMagnitude);
    }
    void OnTriggerExit(const engine::Ref<engine::Collider>& collider) override {
        TrySplash(collider, Leave_MinMagnitude, Leave_MaxMagnitude);
    }
    void TrySplash(const engine::Ref<engine::Collider>& collider, float minMagnitude, float maxMagnitude);
    /// Where something too fast to be seen came through the surface.
    engine::Vector3 EntryPoint(engine::Vector3 position, engine::Vector3 velocity) const;
    void Splash(float x, float z, float factor, const engine::Ref<engine::Sceneling>& object);

    engine::Held<engine::Blueprint> WaterSplashEffect;     ///< with a `GameplayEffect`
    float Enter_MinMagnitude = 6, Enter_MaxMagnitude = 60; ///< metres per second
    float Leave_MinMagnitude = 6, Leave_MaxMagnitude = 60;
    float MassContributionMultiplier = 0.01f;
    engine::Vector3 MaxScale{5, 5, 5};
    float MaxDelayBetweenSplashes = 0.05f; ///< seconds
    bool UseClosestColliderPoint = false;  ///< for surfaces that are not level
    double lastSplashTime = -1;            ///< silent until then
    engine::Ref<engine::Collider> thisCollider;
};

/// On a body that splashes however slow it is.
class WaterSplashTrigger final : public engine::Component {
    ENGINE_TYPE(WaterSplashTrigger)
public:
    float SplashSize = 0.5f; ///< 0..1
};

}
