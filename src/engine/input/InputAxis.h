#pragma once
#include "engine/assets/Asset.h"
#include "engine/input/KeyCode.h"

namespace engine {

/// The source of an axis.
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

/// One binding of a named axis. Several may share a name: the largest magnitude wins.
struct InputAxis {
    ENGINE_RECORD(InputAxis)
    std::string m_Name;
    AxisSource m_Source = AxisSource::Keys;
    KeyCode m_Positive = KeyCode::None, m_Negative = KeyCode::None;
    KeyCode m_OtherPositive = KeyCode::None, m_OtherNegative = KeyCode::None; ///< second keys for the same
    float m_Speed = 3;       ///< smoothed keys: units per second towards the pressed side
    float m_Fall = 3;        ///< smoothed keys: units per second back to 0
    bool m_Snap = true;      ///< smoothed keys: the opposite key starts from 0
    float m_DeadZone = 0.1f; ///< sticks (both axes within it) and triggers rest there; beyond it they go from 0 to 1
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
