#pragma once
#include "engine/core/Event.h"
#include "engine/ui/PointerEvents.h"

namespace App {

/// A part of the screen that follows one finger, from wherever it goes down in it.
class TouchZoneScript final : public engine::Component,
                              public engine::IPointerDown,
                              public engine::IDrag,
                              public engine::IPointerUp {
    ENGINE_TYPE(TouchZoneScript)
public:
    engine::Event<> OnTouchDown, OnTouchUp, OnTouchMove;

    bool Touched() const { return touched; }
    /// Pixels of the screen; the last one while nothing touches it.
    engine::Vector2 GetTouchPosition() const { return lastPointerPosition; }

    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;

private:
    void OnObjectDisabled() override { Release(); }
    void Release();

    static constexpr int Nobody = -2;
    bool touched = false;
    int pointerId = Nobody;
    engine::Vector2 lastPointerPosition;
};

}
