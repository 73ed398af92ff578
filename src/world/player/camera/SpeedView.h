#pragma once

namespace App {

/// Widens the main camera's view with the speed of the hero's vehicle, so that the road rushes past.
struct SpeedView {
    /// Once a frame; at a speed in metres a second.
    static void Follow(float speed, float deltaTime);
    /// For whoever wants to know the view as it is at rest, or leaves the vehicle.
    static void Reset();
};

}
