#pragma once
#include "engine/core/Type.h"
#include "engine/math/Vector.h"
#include "foundation/input/touch/ScreenPad.h"

namespace App {

/// A preset of the third-person camera that keeps its anchor in view. Callers change the values for another
/// view; the camera moves there smoothly.
class CameraMotor final : public engine::Object {
    ENGINE_TYPE(CameraMotor)
public:
    /// Turns there by itself, at most so many degrees a second. Yaw counts from the anchor's own. With `untilThere` the
    /// player has the view again as soon as it has arrived, else when it is cleared.
    void SetTargetYawPitch(float yaw, float pitch, float speed, bool untilThere);
    void ClearTargetYawPitch() { HasTarget = false; }

    std::string Name;
    float Distance = 3;     ///< metres
    float MaxDistance = 3;  ///< metres; never farther away
    engine::Vector3 Offset; ///< metres from the anchor to what it turns about: right, up and ahead of the view
    float Height = 0;       ///< metres more above the anchor, whatever the offset
    float MinPitch = -50, MaxPitch = 75;         ///< degrees, positive looks down
    float YawSpeed = ScreenPad::DegreesPerPixel; ///< degrees for each pixel that the player swipes
    bool IsBehind = false;                       ///< stays behind its anchor, with the pitch of the last target
    float Duration = 0;                          ///< seconds until `Next` takes over
    std::string Next;                            ///< of motors that only lead from one to another

    bool HasTarget = false, IsUntilThere = false;
    float TargetYaw = 0, TargetPitch = 8, TargetSpeed = 0;
};

}
