#pragma once

namespace App {

/// Changes the angle of the main camera's view for a while.
struct ViewAngle {
    /// Wider with the speed of the hero's vehicle, in metres a second, so that the road rushes past. Once a frame.
    static void FollowSpeed(float speed, float deltaTime);
    /// Narrower while he aims, so that he sees what he hits. Once a frame.
    static void FollowAim(bool isAiming, float deltaTime);
    /// For whoever wants to know the view as it is at rest, or leaves the vehicle.
    static void Reset();
};

}
