/*
 * Times wing beats and glides for six sets of settings. Begin starts a cycle with fresh random
 * times, CanAddForce tells whether the present moment of a beat may push, and Glide switches
 * between beating and gliding as time passes. They share the two start times and the flags, which
 * End resets. The controller uses End to silence the sets that are not in use.
 */
#include "vehicles/other/air/WingsController.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"

ENGINE_DESCRIBE(App::WingsAnimationSettings) {
    type.Field("animationDuration", &WingsAnimationSettings::animationDuration);
    type.Field("animationStartForce", &WingsAnimationSettings::animationStartForce);
    type.Field("animationEndForce", &WingsAnimationSettings::animationEndForce);
    type.Field("moveForce", &WingsAnimationSettings::moveForce);
    type.Field("startGlideTimeMin", &WingsAnimationSettings::startGlideTimeMin);
    type.Field("startGlideTimeMax", &WingsAnimationSettings::startGlideTimeMax);
    type.Field("glideDelayMin", &WingsAnimationSettings::glideDelayMin);
    type.Field("glideDelayMax", &WingsAnimationSettings::glideDelayMax);
}
ENGINE_DESCRIBE(App::WingsController) {
    type.Field("upWingsAnimationSettings", &WingsController::upWingsAnimationSettings);
    type.Field("idleWingsAnimationSettings", &WingsController::idleWingsAnimationSettings);
    type.Field("leftWingsAnimationSettings", &WingsController::leftWingsAnimationSettings);
    type.Field("rightWingsAnimationSettings", &WingsController::rightWingsAnimationSettings);
    type.Field("frontWingsAnimationSettings", &WingsController::frontWingsAnimationSettings);
    type.Field("backWingsAnimationSettings", &WingsController::backWingsAnimationSettings);
}

namespace App {

using engine::Time;

void WingsAnimationSettings::Begin() {
    glideDelay = engine::Random::Range(glideDelayMin, glideDelayMax);
    startGlideTime = engine::Random::Range(startGlideTimeMin, startGlideTimeMax);
    startTime = Time::Now();
    running = true;
}

void WingsAnimationSettings::End() {
    // With startTime at 0 the elapsed time is the whole clock, so Begin has to come before the
    // next Glide. Otherwise Glide turns to gliding as soon as the clock has reached
    // startGlideTime.
    startGlide = startTime = 0;
    gliding = running = false;
}

bool WingsAnimationSettings::CanAddForce() const {
    // Also keeps a zero divisor away from fmod, which would give NaN.
    if (animationDuration <= 0) return false;
    // The beat repeats every animationDuration, and force is allowed from the start mark up to,
    // but not at, the end mark. With a duration of 2 and marks 0.5 and 1, 4.7 seconds give phase
    // 0.7 and true, while 5.2 seconds give 1.2 and false.
    const double phase = std::fmod(Time::Now() - startTime, animationDuration);
    return phase >= animationStartForce && phase < animationEndForce;
}

bool WingsAnimationSettings::Glide() {
    // Begin moves startTime to now, so with a positive startGlideTime the check below does not
    // return to gliding in the same call. With startGlideTime 3 and glideDelay 1, the wings beat
    // for 3 seconds and glide for 1, then both times are drawn again.
    if (gliding && Time::Now() - startGlide >= glideDelay) {
        Begin();
        startGlide = 0;
        gliding = false;
    }
    if (!gliding && Time::Now() - startTime >= startGlideTime) {
        startGlide = Time::Now();
        gliding = true;
    }
    return gliding;
}

// The set to spare is recognised by its address, not its values, so keep must refer to this
// controller's own member; a copy would spare nothing.
void WingsController::DeactivateOther(const WingsAnimationSettings& keep) {
    for (auto* each : {&upWingsAnimationSettings, &idleWingsAnimationSettings, &leftWingsAnimationSettings, &rightWingsAnimationSettings,
                       &frontWingsAnimationSettings, &backWingsAnimationSettings})
        if (each != &keep) each->End();
}
// The empty braces make a temporary whose address matches none of the six sets, so all of them are
// ended.
void WingsController::DeactivateAll() { DeactivateOther({}); }

}
