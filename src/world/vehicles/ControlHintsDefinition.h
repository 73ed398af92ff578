#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "foundation/gui/hints/HintDefinition.h"

namespace App {

/// X(kind, the hints that it copies)
#define APP_VEHICLE_CONTROL_HINTS(X) \
    X(CAR, Trigger_Control_Hints)    \
    X(BIKE, Trigger_Control_Hints)   \
    X(SHIP, Trigger_Control_Hints)   \
    X(AIRPLANE, L_Joystick_Hints)    \
    X(ANIMAL, L_Joystick_Hints)      \
    X(BICYCLE, L_Joystick_Hints)     \
    X(DRONE, L_Joystick_Hints)       \
    X(GLIDER, L_Joystick_Hints)      \
    X(GYROBOARD, L_Joystick_Hints)   \
    X(HELICOPTER, L_Joystick_Hints)  \
    X(MECH, L_Joystick_Hints)        \
    X(MOUNT, L_Joystick_Hints)       \
    X(SKATEBOARD, L_Joystick_Hints)  \
    X(TANK, L_Joystick_Hints)        \
    X(TRANSFORMER, L_Joystick_Hints) \
    X(UNICYCLE, L_Joystick_Hints)

/// The gamepad hints shown while the player drives. Each kind has its own copies, because a hint counts its showings.
struct ControlHintsDefinition {
    using Hints = engine::List<HintDefinition>;

    static Hints& L_Joystick_Hints();
    static Hints& Trigger_Control_Hints();
    static Hints& TUTORIAL_Trigger_Control_Hints();
#define APP_HINTS(kind, source) static Hints& kind##_CONTROL_HINTS();
    APP_VEHICLE_CONTROL_HINTS(APP_HINTS)
#undef APP_HINTS

    /// Copies that disappear up to 0.2 s later than the originals, so that they do not all go at once.
    static Hints CloneHints(const Hints& hints);
};

}
