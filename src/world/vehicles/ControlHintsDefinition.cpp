/*
 * Builds the gamepad hint lists at the first call of their accessors and hands out references, so
 * what a caller changes in a list stays changed. A vehicle kind's list is copied from its source
 * list at that first call and takes over whatever the source holds by then. The tutorial list
 * skips ShownBriefly and keeps the default limits of HintDefinition.
 */
#include "world/vehicles/ControlHintsDefinition.h"
#include "engine/math/Random.h"

namespace App {

using Hints = ControlHintsDefinition::Hints;

static HintDefinition GamepadHint(const char* action, int textID) {
    HintDefinition hint;
    hint.InputActionName = action;
    hint.UseCustomLocalizationID = true;
    hint.CustomLocalizationID = textID;
    hint.VisibleWithKeyboard = false;
    return hint;
}

static Hints TriggerHints() {
    return {GamepadHint("Joystick", 23437), GamepadHint("Plus", 23438), GamepadHint("Minus", 23501)};
}

/// Shown twice at most, for 7 seconds each.
static Hints ShownBriefly(Hints hints) {
    for (HintDefinition& hint : hints) {
        hint.MaxHintCount = 2;
        hint.AutoDissapearIn = 7;
        hint.IgnoreInstanceShown = true;
    }
    return hints;
}

#define APP_HINTS(name, value)              \
    Hints& ControlHintsDefinition::name() { \
        static Hints hints = value;         \
        return hints;                       \
    }
APP_HINTS(L_Joystick_Hints, ShownBriefly({GamepadHint("Joystick", 23429)}))
APP_HINTS(Trigger_Control_Hints, ShownBriefly(TriggerHints()))
APP_HINTS(TUTORIAL_Trigger_Control_Hints, TriggerHints())
#define APP_KIND_HINTS(kind, source) APP_HINTS(kind##_CONTROL_HINTS, CloneHints(source()))
APP_VEHICLE_CONTROL_HINTS(APP_KIND_HINTS)
#undef APP_KIND_HINTS
#undef APP_HINTS

Hints ControlHintsDefinition::CloneHints(const Hints& hints) {
    Hints copies = hints;
    // The delay is drawn once, when the copy is made: 7 seconds becomes something from 7 to 7.2.
    for (HintDefinition& hint : copies) hint.AutoDissapearIn += engine::Random::Range(0.0f, 0.2f);
    return copies;
}

}
