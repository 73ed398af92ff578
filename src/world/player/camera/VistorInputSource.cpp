/*
 * Turns the raw axes of the look input into view movement for this frame, scaled by the saved
 * screen sensitivity and by a multiplier that others may set.
 */
#include "world/player/camera/VistorInputSource.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE(App::VistorInputSource) {}

namespace App {

void VistorInputSource::Initialize(const engine::Ref<SaveEntities>& inSaves) {
    saves = inSaves;
    input = ServiceLocator::GetInput();
    IsEnabled = true;
}

float VistorInputSource::Sensitivity() const {
    // The 0 also guards the input: ViewX and ViewY read the axes only when the sensitivity is not
    // 0, so a missing input is not touched.
    if (!input || engine::Time::Scale() < 0.01f) return 0;
    return (saves ? saves->settingsSave.screenSensitivy : 1) * DynamicSensitivityMultiplier;
}

float VistorInputSource::ViewX() const {
    const float sensitivity = Sensitivity();
    return sensitivity == 0 ? 0 : input->ScreenPadOrStick.GetAxes().x * sensitivity;
}

float VistorInputSource::ViewY() const {
    const float sensitivity = Sensitivity();
    return sensitivity == 0 ? 0
                            : input->ScreenPadOrStick.GetAxes().y *
                                  (saves && saves->settingsSave.invertYAxis ? -sensitivity : sensitivity);
}

}
