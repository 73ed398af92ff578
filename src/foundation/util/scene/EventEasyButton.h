#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

/// Raises its event in every frame while it is held down.
class EventEasyButton final : public engine::Component, public engine::IPointerDown, public engine::IPointerUp {
    ENGINE_TYPE(EventEasyButton)
public:
    engine::Event<> Event;

    void OnPointerDown(const engine::PointerEvent&) override;
    void OnPointerUp(const engine::PointerEvent&) override;

private:
    void OnFrame(float) override {
        if (pressed) Event.Raise();
    }
    void OnObjectDisabled() override { pressed = false; } // it will get no release event

    float maxPressedDuration = 0.2f; ///< seconds of `pressedTimer`; it does not limit the repeats
    bool pressed = false;
    DurationTimer pressedTimer;
};

}
