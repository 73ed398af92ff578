#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// Computes its object's local position from rules, such as UI anchors. It is evaluated lazily, so the position is
/// always current.
class Placer : public Builtin {
    ENGINE_TYPE(Placer)
public:
    /// `position` holds the previous value; a position set directly is respected.
    virtual void Place(Vector3& position) = 0;
    /// The object got a new parent and keeps its world pose.
    virtual void KeepPlace() = 0;
};

}
