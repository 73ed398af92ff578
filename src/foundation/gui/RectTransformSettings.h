#pragma once
#include "engine/core/Type.h"
#include "engine/math/Vector.h"
#include "foundation/settings/Setting.h"

namespace App {

/// Where an element of a screen goes.
struct RectTransformSettings {
    ENGINE_RECORD(RectTransformSettings)
    APP_SETTING(engine::Vector3, position, Position, 0, -473, 0)
    APP_SETTING(engine::Vector3, rotation, Rotation) ///< Euler angles, degrees
    APP_SETTING(float, width, Width, 900)
    APP_SETTING(float, height, Height, 100)
};

}
