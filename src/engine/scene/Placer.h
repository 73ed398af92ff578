#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// Decides where its object lies within the parent, for objects that follow rules instead of a fixed place. It is asked
/// whenever somebody looks after a change, so the answer is right at any time.
class Placer : public Builtin {
    ENGINE_TYPE(Placer)
public:
    /// `position` holds what was there; whoever wrote the place directly is respected.
    virtual void Place(Vector3& position) = 0;
    /// The object got a new parent and keeps its world pose.
    virtual void KeepPlace() = 0;
};

}
