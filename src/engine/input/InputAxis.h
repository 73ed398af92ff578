#pragma once
#include "engine/assets/Asset.h"
#include "engine/input/KeyCode.h"

namespace engine {

/// What an axis follows.
enum class AxisSource : uint8_t {
    Keys,
    MouseX,
    MouseY,
    WheelX,
    WheelY,
    LeftStickX,
    LeftStickY,
    RightStickX,
    RightStickY,
    LeftTrigger,
    RightTrigger ///< sticks: right and up are positive
};

/// One source of a named axis. Several may share a name: the one pushed furthest counts.
struct InputAxis {
    ENGINE_RECORD(InputAxis)
    std::string m_Name;
    AxisSource m_Source = AxisSource::Keys;
    KeyCode m_Positive = KeyCode::None, m_Negative = KeyCode::None;
    KeyCode m_OtherPositive = KeyCode::None, m_OtherNegative = KeyCode::None; ///< second keys for the same
    float m_Speed = 3;       ///< smoothed keys: units a second towards the pressed side
    float m_Fall = 3;        ///< smoothed keys: units a second back to 0
    bool m_Snap = true;      ///< smoothed keys: the opposite key starts from 0
    float m_DeadZone = 0.1f; ///< sticks and triggers: up to here they count as 0, and the rest is spread over 0..1
    float m_Scale = 1;       ///< factor for sticks, triggers, mouse and wheel
    bool m_Invert = false;
};

/// The file in content that names the axes.
class InputAxes final : public Asset {
    ENGINE_TYPE(InputAxes)
public:
    List<InputAxis> m_Axes;
};

}
