#pragma once
#include "engine/scene/Blueprint.h"
#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class RectTransform;
}

namespace App {

/// A world object with a marker on the HUD. It registers by sending `GUI::RadarItemRegistered` and unregisters
/// with `GUI::RadarItemUnregistered`.
class IHUDRadarItem {
public:
    virtual ~IHUDRadarItem() = default;
    virtual engine::Vector3 HUDPosition() const = 0;
    virtual engine::Ref<engine::Sceneling> Target() const = 0; ///< the view angle is measured to it
    /// A template with a `HUDRadarItem` on its root; without one there is no marker.
    virtual engine::Held<engine::Blueprint> Blueprint() const = 0;
    virtual float Scale() const = 0;
};

/// The base of the markers that `HUDRadar` places over their owners.
class HUDRadarItem : public engine::Component {
    ENGINE_TYPE(HUDRadarItem)
public:
    void Initialize(const engine::Held<engine::Blueprint>& blueprint);
    void Show();
    void Hide();
    /// `angle`: horizontal degrees between the camera's forward and the owner, 0..180.
    void UpdateControl(float deltaTime, float angle) { OnUpdate(deltaTime, angle); }
    /// 1 without a canvas group.
    float GetAlpha() const;
    void SetAlpha(float alpha);

    engine::Ref<IHUDRadarItem> Owner; ///< nothing while it is pooled
    engine::Held<engine::Blueprint> Blueprint;
    engine::Ref<engine::RectTransform> RectFrame;

protected:
    virtual void OnInitialize() {}
    virtual void OnShow() {}
    virtual void OnHide() {}
    virtual void OnUpdate(float, float) {}

    /// 1 straight ahead, 0 from `maxAngle` on.
    static float AngleFactor(float angle, float maxAngle) { return angle < maxAngle ? 1 - angle / maxAngle : 0; }
    static float DistanceFactor(float distance, float minDistance, float maxDistance);

private:
    engine::Ref<engine::CanvasGroup> canvasGroup;
};

}
