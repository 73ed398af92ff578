/*
 * Registers the fields of a single wingsuit and of the settings shared by the whole wingsuit game.
 * The shared settings list the wingsuits, so both types have to be described. A field added to
 * either class needs its line here to be part of the description.
 */
#include "foundation/records/WingsuitGlobalSettings.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"

ENGINE_DESCRIBE(App::WingsuitData) {
    ENGINE_FIELD(wingsuitName);
    ENGINE_FIELD(speedRank);
    ENGINE_FIELD(acrobaticsRank);
    ENGINE_FIELD(flareRank);
    ENGINE_FIELD(difficultyRank);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(speedCurve);
    ENGINE_FIELD(acrobatics);
    ENGINE_FIELD(lift);
    ENGINE_FIELD(dragBase);
    ENGINE_FIELD(dragMultiplier);
    ENGINE_FIELD(dragCurve);
    ENGINE_FIELD(flare);
    ENGINE_FIELD(flareCurve);
    ENGINE_FIELD(baseTurn);
    // The default of 11.1112 m/s is about 40 km/h.
    ENGINE_FIELD(stallSpeed);
}
ENGINE_DESCRIBE(App::WingsuitGlobalSettings) {
    ENGINE_FIELD(checkpointClip);
    ENGINE_FIELD(letsGoClip);
    ENGINE_FIELD(endClip);
    ENGINE_FIELD(wipeoutClip);
    ENGINE_FIELD(pitchEffect);
    ENGINE_FIELD(wingsuitAudio);
    ENGINE_FIELD(wingsuitsData);
    ENGINE_FIELD(wingsuitColliderPosition);
    ENGINE_FIELD(wingsuitColliderRadiusHeight);
    ENGINE_FIELD(wingsuitColliderDirection);
    ENGINE_FIELD(wingsuitBodyDrag);
    ENGINE_FIELD(deathResetTime);
    ENGINE_FIELD(warningTime);
    ENGINE_FIELD(blackoutTime);
    ENGINE_FIELD(cameraDistance);
    // The default pitch limits of -30 and 70 are not symmetrical about 0, so swapping or negating
    // them changes the range.
    ENGINE_FIELD(wingsuitMinPitch);
    ENGINE_FIELD(wingsuitMaxPitch);
    ENGINE_FIELD(wingsuitCameraViewHeight);
    ENGINE_FIELD(yawPitchSpeed);
    ENGINE_FIELD(clearYawPitchTime);
}
