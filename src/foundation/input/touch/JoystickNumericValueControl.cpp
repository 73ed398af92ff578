/*
 * Turns a held stick or button into steps on a number, paced by an unscaled timer. Of the two
 * counters, one sets the size of a step and the other shortens the wait; letting go resets both.
 */
#include "foundation/input/touch/JoystickNumericValueControl.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SoundSettings.h"
#include "foundation/sound/CameraSounds.h"

ENGINE_DESCRIBE(App::JoystickNumericValueControl) {
    ENGINE_FIELD(joystickControlUpdateFrequency);
    ENGINE_FIELD(joystickMinThreshold);
}

namespace App {

void JoystickNumericValueControl::OnObjectCreated() {
    m_cameraSounds = ServiceLocator::Get<CameraSounds>(false);
    gamepadJoystickTimer.Run(joystickControlUpdateFrequency);
}

int JoystickNumericValueControl::JoystickControlValue(int inputValue, float currentValue, int decimalPlaces) {
    const float pushed = std::abs(currentValue);
    int64_t step = 0;
    if (pushed > joystickMinThreshold && gamepadJoystickTimer.Done()) {
        // With decimalPlaces 2, steps 1 to 5 use 1, steps 6 to 10 use 10 and later ones 100. The
        // cap of 9 keeps the power within an int.
        const int multiplier = int(std::pow(10, std::clamp(m_zerosCounter / 5, 0, std::clamp(decimalPlaces, 0, 9))));
        m_delayCounter = multiplier > m_lastMultiplier ? 1 : m_delayCounter + 1;
        ++m_zerosCounter;
        m_lastMultiplier = multiplier;
        // Counts 1 to 4 keep the full wait, 8 halves it, and from 28 on it stays at a seventh.
        gamepadJoystickTimer.Run(joystickControlUpdateFrequency / engine::Clamp(float(m_delayCounter) * 0.25f, 1, 7));
        if (m_cameraSounds) m_cameraSounds->PlayOneShot(SettingsManager::SoundSettings()->ShopSettings.Slide, 1);
        step = int64_t(multiplier) * int64_t(pushed) * (currentValue < 0 ? -1 : 1);
    }
    if (pushed < joystickMinThreshold) ResetMultiplier();
    // Summed in 64 bits, so a step past the range of int stops at its end instead of wrapping.
    return int(std::clamp<int64_t>(inputValue + step, INT_MIN, INT_MAX));
}

}
