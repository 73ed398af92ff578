#pragma once
#include "engine/ui/PointerEvents.h"

namespace App {

/// Two fingers anywhere on the screen change the zoom while the hero aims.
class PinchToAimingzoom final : public engine::Component {
    ENGINE_TYPE(PinchToAimingzoom)
private:
    void OnFrame(float) override;

    float sensitivity = 1; ///< of a pixel
};

/// Zooms while it is held.
class ScopeZoomButton final : public engine::Component, public engine::IPointerDown, public engine::IPointerUp {
    ENGINE_TYPE(ScopeZoomButton)
public:
    void OnPointerDown(const engine::PointerEvent&) override { m_buttonPressed = true; }
    void OnPointerUp(const engine::PointerEvent&) override { m_buttonPressed = false; }

private:
    void OnObjectEnabled() override { m_buttonPressed = false; }
    void OnFrame(float deltaTime) override;

    float zoomAmount = 0; ///< a second; negative ones come closer
    bool m_buttonPressed = false;
};

}
