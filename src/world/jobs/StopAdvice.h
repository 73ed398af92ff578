#pragma once
#include "engine/math/Vector.h"

namespace App {

class VehicleComponents;

/// Tells a driver who stands at or near a stop whether to wait or to come closer.
class StopAdvice {
public:
    /// Once a frame. The id of a text, or 0 while he needs none; `waitText` is for the stop itself.
    int Update(const VehicleComponents& vehicle, engine::Vector3 stop, int waitText, float deltaTime);

private:
    float m_StoodFor = 0; ///< seconds
};

}
