/*
 * Describes the engine sound of motor vehicles as a catalogue of items. An item starts with
 * overall values such as volume, pitch and distances, followed by clips for the stages from idle
 * to maximum RPM and for reversing, with the curves that belong to them.
 */
#include "settings/catalogues/MotorSoundSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::MotorSoundSettingsItem) {
    type.Field("masterVolume", &MotorSoundSettingsItem::masterVolume);
    type.Field("maxRPMLimit", &MotorSoundSettingsItem::maxRPMLimit);
    type.Field("dopplerLevel", &MotorSoundSettingsItem::dopplerLevel);
    type.Field("pitchMultiplier", &MotorSoundSettingsItem::pitchMultiplier);
    type.Field("optimisationLevel", &MotorSoundSettingsItem::optimisationLevel);
    type.Field("audioRolloffMode", &MotorSoundSettingsItem::audioRolloffMode);
    type.Field("minDistance", &MotorSoundSettingsItem::minDistance);
    type.Field("maxDistance", &MotorSoundSettingsItem::maxDistance);
    // Idle has a single clip with its own volume and pitch curves, without the off and on pair of
    // the low, medium and high stages.
    type.Field("idleClipAd", &MotorSoundSettingsItem::idleClipAd);
    type.Field("idleVolCurve", &MotorSoundSettingsItem::idleVolCurve);
    type.Field("idlePitchCurve", &MotorSoundSettingsItem::idlePitchCurve);
    // The low, medium and high stages repeat one pattern of four fields: an off clip, an on clip,
    // and one volume and one pitch curve shared by both clips. Adjusting a curve therefore affects
    // the pair.
    type.Field("lowOffClipAd", &MotorSoundSettingsItem::lowOffClipAd);
    type.Field("lowOnClipAd", &MotorSoundSettingsItem::lowOnClipAd);
    type.Field("lowVolCurve", &MotorSoundSettingsItem::lowVolCurve);
    type.Field("lowPitchCurve", &MotorSoundSettingsItem::lowPitchCurve);
    type.Field("medOffClipAd", &MotorSoundSettingsItem::medOffClipAd);
    type.Field("medOnClipAd", &MotorSoundSettingsItem::medOnClipAd);
    type.Field("medVolCurve", &MotorSoundSettingsItem::medVolCurve);
    type.Field("medPitchCurve", &MotorSoundSettingsItem::medPitchCurve);
    type.Field("highOffClipAd", &MotorSoundSettingsItem::highOffClipAd);
    type.Field("highOnClipAd", &MotorSoundSettingsItem::highOnClipAd);
    type.Field("highVolCurve", &MotorSoundSettingsItem::highVolCurve);
    type.Field("highPitchCurve", &MotorSoundSettingsItem::highPitchCurve);
    // This stage has a volume curve but no pitch curve, so it does not fit a loop that expects
    // both.
    type.Field("maxRPMClipAd", &MotorSoundSettingsItem::maxRPMClipAd);
    type.Field("maxRPMVolCurve", &MotorSoundSettingsItem::maxRPMVolCurve);
    type.Field("reversingClipAd", &MotorSoundSettingsItem::reversingClipAd);
    type.Field("reversingVolCurve", &MotorSoundSettingsItem::reversingVolCurve);
    type.Field("reversingPitchCurve", &MotorSoundSettingsItem::reversingPitchCurve);
}
ENGINE_DESCRIBE(App::MotorSoundSettings) { DescribeItems(type); }
