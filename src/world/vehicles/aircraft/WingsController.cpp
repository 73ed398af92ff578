/*
 * Times the beating and gliding of wings, separately for each direction of flight. Begin draws
 * random lengths for both phases, Glide switches between them by game time, and CanAddForce tells
 * in which part of a beat the wings push. WingsController ends the directions that are not wanted.
 */
#include "world/vehicles/aircraft/WingsController.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"

ENGINE_DESCRIBE(App::WingsAnimationSettings) {
    ENGINE_FIELD(animationDuration);
    ENGINE_FIELD(animationStartForce);
    ENGINE_FIELD(animationEndForce);
    ENGINE_FIELD(moveForce);
    ENGINE_FIELD(startGlideTimeMin);
    ENGINE_FIELD(startGlideTimeMax);
    ENGINE_FIELD(glideDelayMin);
    ENGINE_FIELD(glideDelayMax);
}
ENGINE_DESCRIBE(App::WingsController) {
    ENGINE_FIELD(upWingsAnimationSettings);
    ENGINE_FIELD(idleWingsAnimationSettings);
    ENGINE_FIELD(leftWingsAnimationSettings);
    ENGINE_FIELD(rightWingsAnimationSettings);
    ENGINE_FIELD(frontWingsAnimationSettings);
    ENGINE_FIELD(backWingsAnimationSettings);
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
    startGlide = startTime = 0;
    gliding = running = false;
}

bool WingsAnimationSettings::CanAddForce() const {
    if (animationDuration <= 0) return false;
    // Begun at 10 s with beats of 1 s, a time of 12.7 s gives phase 0.7, within 0.5 to 1; 12.3 s
    // gives 0.3 and no force.
    const double phase = std::fmod(Time::Now() - startTime, animationDuration);
    return phase >= animationStartForce && phase < animationEndForce;
}

// Needs Begin first, because after End the whole game time would count as beating. If 6 s of
// beating and 2 s of gliding were drawn, it returns false up to 6 s and true up to 8 s, then Begin
// draws anew.
bool WingsAnimationSettings::Glide() {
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

// Compares addresses, so keep must be the controller's own member and not a copy.
void WingsController::DeactivateOther(const WingsAnimationSettings& keep) {
    for (auto* each : {&upWingsAnimationSettings, &idleWingsAnimationSettings, &leftWingsAnimationSettings,
                       &rightWingsAnimationSettings, &frontWingsAnimationSettings, &backWingsAnimationSettings})
        if (each != &keep) each->End();
}
// The temporary matches no member, so all six end.
void WingsController::DeactivateAll() { DeactivateOther({}); }

}
