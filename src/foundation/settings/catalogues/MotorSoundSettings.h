/*
 * Holds the data from which a motor's sound is mixed, without any playback code. An entry combines
 * general limits, such as volume, distance and Doppler level, with a set of layers whose curves
 * give volume and pitch over the revolutions. Low, medium and high layers have separate clips for
 * load and no load, while idle, top speed and reversing have one clip each. The catalogue class
 * gathers the entries through its SettingsAsset base.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Curve.h"
#include "foundation/settings/SettingsAsset.h"

namespace engine {
class AudioClip;
}

namespace App {

/// How a family of motors sounds: layers by speed, each with a clip under load and one without. Curves run over the
/// revolutions.
class MotorSoundSettingsItem final : public SettingsItem {
    ENGINE_TYPE(MotorSoundSettingsItem)
public:
    // The arguments are the type, the stored member, the name of its reader and, where one is
    // given, the default. The ranges noted beside the values are not enforced by these
    // declarations, so code that fills them in must keep to them.
    APP_SETTING(float, masterVolume, MasterVolume, 1) ///< 0.1..1
    APP_SETTING(float, maxRPMLimit, MaxRPMLimit, 7000)
    APP_SETTING(float, dopplerLevel, DopplerLevel, 1)               ///< 0..5
    APP_SETTING(float, pitchMultiplier, PitchMultiplier, 1)         ///< 0.1..2
    APP_SETTING(float, optimisationLevel, OptimisationLevel, 0.01f) ///< layers more silent than this stop
    APP_SETTING(engine::AudioRolloff, audioRolloffMode, AudioRolloffMode, engine::AudioRolloff::Curve)
    APP_SETTING(float, minDistance, MinDistance, 1) ///< metres
    APP_SETTING(float, maxDistance, MaxDistance, 50)
    APP_SETTING(engine::AssetLink<engine::AudioClip>, idleClipAd, IdleClipAd)
    APP_SETTING(engine::Curve, idleVolCurve, IdleVolCurve)
    APP_SETTING(engine::Curve, idlePitchCurve, IdlePitchCurve)
    APP_SETTING(engine::AssetLink<engine::AudioClip>, lowOffClipAd, LowOffClipAd)
    APP_SETTING(engine::AssetLink<engine::AudioClip>, lowOnClipAd, LowOnClipAd)
    APP_SETTING(engine::Curve, lowVolCurve, LowVolCurve)
    APP_SETTING(engine::Curve, lowPitchCurve, LowPitchCurve)
    APP_SETTING(engine::AssetLink<engine::AudioClip>, medOffClipAd, MedOffClipAd)
    APP_SETTING(engine::AssetLink<engine::AudioClip>, medOnClipAd, MedOnClipAd)
    APP_SETTING(engine::Curve, medVolCurve, MedVolCurve)
    APP_SETTING(engine::Curve, medPitchCurve, MedPitchCurve)
    APP_SETTING(engine::AssetLink<engine::AudioClip>, highOffClipAd, HighOffClipAd)
    APP_SETTING(engine::AssetLink<engine::AudioClip>, highOnClipAd, HighOnClipAd)
    APP_SETTING(engine::Curve, highVolCurve, HighVolCurve)
    APP_SETTING(engine::Curve, highPitchCurve, HighPitchCurve)
    APP_SETTING(engine::AssetLink<engine::AudioClip>, maxRPMClipAd, MaxRPMClipAd)
    APP_SETTING(engine::Curve, maxRPMVolCurve, MaxRPMVolCurve)
    APP_SETTING(engine::AssetLink<engine::AudioClip>, reversingClipAd, ReversingClipAd)
    APP_SETTING(engine::Curve, reversingVolCurve, ReversingVolCurve)
    APP_SETTING(engine::Curve, reversingPitchCurve, ReversingPitchCurve)
};

// Adds no members of its own; the entries and the lookup by ID come from the base.
class MotorSoundSettings final : public SettingsAsset<MotorSoundSettingsItem> {
    ENGINE_TYPE(MotorSoundSettings)
};

}
