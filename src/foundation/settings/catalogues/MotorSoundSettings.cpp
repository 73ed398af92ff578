/*
 * Describes the motor sound catalogue to the engine, one entry per family of motors. Each entry
 * lists its general playback limits first and then its layers from idle up to the highest
 * revolutions, with reversing last.
 */
#include "foundation/settings/catalogues/MotorSoundSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::MotorSoundSettingsItem) {
    ENGINE_FIELD(masterVolume);
    ENGINE_FIELD(maxRPMLimit);
    ENGINE_FIELD(dopplerLevel);
    ENGINE_FIELD(pitchMultiplier);
    ENGINE_FIELD(optimisationLevel);
    ENGINE_FIELD(audioRolloffMode);
    ENGINE_FIELD(minDistance);
    ENGINE_FIELD(maxDistance);
    ENGINE_FIELD(idleClipAd);
    ENGINE_FIELD(idleVolCurve);
    ENGINE_FIELD(idlePitchCurve);
    // The low, medium and high layers share one shape: an off clip, an on clip, and a volume and a
    // pitch curve used for both.
    ENGINE_FIELD(lowOffClipAd);
    ENGINE_FIELD(lowOnClipAd);
    ENGINE_FIELD(lowVolCurve);
    ENGINE_FIELD(lowPitchCurve);
    ENGINE_FIELD(medOffClipAd);
    ENGINE_FIELD(medOnClipAd);
    ENGINE_FIELD(medVolCurve);
    ENGINE_FIELD(medPitchCurve);
    ENGINE_FIELD(highOffClipAd);
    ENGINE_FIELD(highOnClipAd);
    ENGINE_FIELD(highVolCurve);
    ENGINE_FIELD(highPitchCurve);
    // This layer has a volume curve but no pitch curve, unlike the others.
    ENGINE_FIELD(maxRPMClipAd);
    ENGINE_FIELD(maxRPMVolCurve);
    ENGINE_FIELD(reversingClipAd);
    ENGINE_FIELD(reversingVolCurve);
    ENGINE_FIELD(reversingPitchCurve);
}
ENGINE_DESCRIBE(App::MotorSoundSettings) { DescribeItems(type); }
