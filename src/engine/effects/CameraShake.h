#pragma once
#include "engine/math/Vector.h"

namespace engine {

/// Offsets the main camera for the drawing of one frame. The offset is added after every camera controller has run and
/// taken back when the frame ends, so controllers and aiming never see it.
class CameraShake {
public:
    /// Adds to this frame's offset: metres in the world, and Euler degrees about the camera's own axes.
    static void Add(Vector3 offset, Vector3 degrees);
};

}
