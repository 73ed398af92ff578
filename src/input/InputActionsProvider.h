#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace App {

/// A stick, or a finger that drags.
class Axes2Action {
public:
    bool Touched() const;
    /// Of a stick how far it is pushed, of a finger the pixels of this frame.
    engine::Vector2 GetAxes() const;
};

/// The named actions that controllers poll.
class InputActions final : public engine::Object {
public:
    Axes2Action ScreenPad, RightStick;
};

class InputActionsProvider final : public engine::Component {
    ENGINE_TYPE(InputActionsProvider)
public:
    engine::Ref<InputActions> Get() { return &m_Actions; }

private:
    InputActions m_Actions;
};

}
