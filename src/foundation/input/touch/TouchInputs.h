#pragma once
#include "engine/math/Vector.h"

namespace App {

// What actions ask of the controls on the screen: of one control, or of all that share a name.

class IButtonTouchInput {
public:
    virtual ~IButtonTouchInput() = default;
    /// Held. Frames and physics steps see a press at their own times.
    virtual bool GetButton(bool inPhysicsStep) const = 0;
    virtual bool GetButtonDown() const = 0;
    /// Released now, and whether the finger was still above the button.
    virtual bool GetButtonUp(bool& isPointerAbove) const = 0;
};

class IAxisTouchInput {
public:
    virtual ~IAxisTouchInput() = default;
    virtual float GetAxis() const = 0;
};

class IAxes2TouchInput {
public:
    virtual ~IAxes2TouchInput() = default;
    virtual engine::Vector2 GetAxes() const = 0;
    virtual bool Touched() const = 0;
    /// The way that fingers have dragged on it since it exists; it tells how far they went between two looks.
    virtual engine::Vector2 Path() const { return {}; }
};

}
