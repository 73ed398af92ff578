/*
 * Each Show restarts the timer, raises the count and displays it through the last sensor created,
 * which must exist; when the timer is done, the count returns to zero.
 */
#include "frontend/devtools/DebugSensor.h"
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::DebugSensor) { ENGINE_FIELD(text); }

namespace App {

engine::Ref<DebugSensor> DebugSensor::instance;

void DebugSensor::OnObjectCreated() {
    instance = this;
    text->SetEnabled(false);
}

void DebugSensor::Show(float duration) {
    instance->markTimer.Run(duration);
    instance->text->SetText(std::to_string(++instance->count));
    instance->text->SetEnabled(true);
}

void DebugSensor::OnFrame(float) {
    if (!markTimer.Done()) return;
    markTimer.Stop();
    count = 0;
    text->SetEnabled(false);
}

}
