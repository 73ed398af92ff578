#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class CameraSounds;

/// Changes a number by a held button or stick: faster and in larger steps the longer it lasts.
class JoystickNumericValueControl final : public engine::Component {
    ENGINE_TYPE(JoystickNumericValueControl)
public:
    /// The number after this frame. Steps grow up to 10 to the power of `decimalPlaces`.
    int JoystickControlValue(int inputValue, float currentValue, int decimalPlaces);
    void ResetMultiplier() { m_delayCounter = m_zerosCounter = m_lastMultiplier = 0; }

private:
    void OnObjectCreated() override;

    float joystickControlUpdateFrequency = 0.25f; ///< seconds between two steps at first
    float joystickMinThreshold = 0.2f;
    DurationTimer gamepadJoystickTimer{TimeType::Unscaled};
    int m_delayCounter = 0; ///< steps since the multiplier grew
    int m_zerosCounter = 0; ///< steps since it was pushed
    int m_lastMultiplier = 0;
    engine::Ref<CameraSounds> m_cameraSounds; ///< may be missing
};

}
