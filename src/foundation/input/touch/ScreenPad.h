#pragma once
#include "engine/ui/PointerEvents.h"
#include "foundation/input/touch/TouchInputs.h"

namespace engine {
class RectTransform;
}

namespace App {

class Axes2Handler;

/// A part of the screen to swipe on: it tells how far the finger went, in pixels.
class ScreenPad final : public engine::Component,
                        public engine::IPointerDown,
                        public engine::IDrag,
                        public engine::IPointerUp,
                        public IAxes2TouchInput {
    ENGINE_TYPE(ScreenPad)
public:
    static constexpr float DegreesPerPixel = 0.67f; ///< by which cameras turn

    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override { TryReleasePointer(event.pointer); }

    /// The way since the last frame.
    engine::Vector2 GetAxes() const override;
    bool Touched() const override { return touched; }

    /// Down to the lower left corner of its parent, or only as far as it was made.
    void SetFullscreen(bool isOn);
    /// Whether this finger is the one that it follows.
    bool ComparePointerId(int pointer) const { return touched && pointerId == pointer; }
    void TryReleasePointer(int pointer);

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

    std::string axesName;
    engine::Ref<Axes2Handler> axes2Handler;
    engine::Ref<engine::RectTransform> rectTransform;
    engine::Vector2 offsetMin; ///< as it was made, units of the canvas
    bool touched = false;
    engine::Vector2 axes; ///< pixels since the previous drag
    int pointerId = -1;
    engine::Vector2 lastPointerPosition;
    int64_t lastDragFrame = -1;
    bool isFullscreen = false;
};

}
