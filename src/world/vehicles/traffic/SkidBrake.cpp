/*
 * Keeps a car in forced braking for a set time: ForceBrake starts timer and skid effect together,
 * and OnFrame ends the effect once the timer has run out.
 */
#include "world/vehicles/traffic/SkidBrake.h"
#include "engine/core/Describe.h"
#include "world/vehicles/effects/SkidEffectControl.h"

ENGINE_DESCRIBE(App::SkidBrake) {}

namespace App {

void SkidBrake::OnObjectCreated() { skidEffectControl = ComponentsRoot()->FindComponent<SkidEffectControl>(); }

void SkidBrake::ForceBrake(float duration) {
    forceBrakeTimer.Run(duration);
    SetEffect(true);
}

void SkidBrake::OnFrame(float) {
    if (!IsBreaking()) SetEffect(false);
}

void SkidBrake::OnObjectDisabled() {
    forceBrakeTimer.Stop();
    SetEffect(false);
}

// Switches on a change only, as OnFrame asks for off in each frame without braking.
void SkidBrake::SetEffect(bool isOn) const {
    if (skidEffectControl && skidEffectControl->EffectEnabled() != isOn) skidEffectControl->SetEffectEnabled(isOn);
}

}
