#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace App {

/// Marks a place for those who build scenes; the game itself shows nothing.
class GizmoTag : public engine::Component {
    ENGINE_TYPE(GizmoTag)
public:
    engine::Color color = engine::Color::Blue;
    float size = 0.25f; ///< radius of the ball, metres
    bool drawForwardArrow = false;
};

class ArrowGizmo final : public engine::Component {
    ENGINE_TYPE(ArrowGizmo)
};

}
