#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"
#include "foundation/util/time/DurationTimer.h"

namespace App::Util {

/// Counts as pressed only in the first moments of a press.
class EasyButton final : public engine::Component, public engine::IPointerDown, public engine::IPointerUp {
    ENGINE_TYPE(EasyButton)
public:
    bool Pressed() const { return pressed && pressedTimer.InProgress(); }
    bool RealPressed() const { return pressed; }

    void OnPointerDown(const engine::PointerEvent&) override {
        pressed = true;
        pressedTimer.Run(maxPressedDuration);
    }
    void OnPointerUp(const engine::PointerEvent&) override {
        pressed = false;
        pressedTimer.Stop();
    }

private:
    void OnObjectDisabled() override { pressed = false; } // it will get no release event

    float maxPressedDuration = 0.2f; ///< seconds
    bool pressed = false;
    DurationTimer pressedTimer;
};

}
