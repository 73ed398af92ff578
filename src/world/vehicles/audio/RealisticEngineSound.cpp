/*
 * Turns revs, throttle and speed into the volume and pitch of nine looping sources. OnInitialize
 * makes the sources and SoundLike fills in curves and clips from the vehicle's motor sound record,
 * if it has one. OnUpdate then waits until no clip is loading. On each later frame UpdateThrottle
 * runs first, because it sets gasPedalValue and clipsValue, which the layers read. UpdateLayer
 * alone starts a source; the band, limiter and reversing code only work out what to hand it.
 */
#include "world/vehicles/audio/RealisticEngineSound.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/MotorSoundSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/CarAudio.h"

// The numbers in these three tables repeat the order of the enumerators in the header, so a
// reordering there has to be made here too.
ENGINE_DESCRIBE_ENUM(App::RealisticEngineSound::GasPedalValue) {
    type.values = {{"Simulated", 0}, {"NotSimulated", 1}};
}
ENGINE_DESCRIBE_ENUM(App::RealisticEngineSound::EngineShake) {
    type.values = {{"Off", 0}, {"Random", 1}, {"AllwaysOn", 2}};
}
ENGINE_DESCRIBE_ENUM(App::RealisticEngineSound::ShakeLenghtType) { type.values = {{"Fix", 0}, {"Random", 1}}; }
ENGINE_DESCRIBE(App::RealisticEngineSound) {
    ENGINE_FIELD(audioMixer);
    ENGINE_FIELD(destroyAudioSources);
    ENGINE_FIELD(gasPedalValue);
    ENGINE_FIELD(gasPedalValueSetting);
    ENGINE_FIELD(gasPedalSimSpeed);
    ENGINE_FIELD(maxRPMLimit);
    ENGINE_FIELD(dopplerLevel);
    ENGINE_FIELD(pitchMultiplier);
    ENGINE_FIELD(optimisationLevel);
    ENGINE_FIELD(audioRolloffMode);
    ENGINE_FIELD(minDistance);
    ENGINE_FIELD(useRPMLimit);
    ENGINE_FIELD(enableReverseGear);
    ENGINE_FIELD(idleClip);
    ENGINE_FIELD(idleVolCurve);
    ENGINE_FIELD(idlePitchCurve);
    ENGINE_FIELD(lowOffClip);
    ENGINE_FIELD(lowOnClip);
    ENGINE_FIELD(lowVolCurve);
    ENGINE_FIELD(lowPitchCurve);
    ENGINE_FIELD(medOffClip);
    ENGINE_FIELD(medOnClip);
    ENGINE_FIELD(medVolCurve);
    ENGINE_FIELD(medPitchCurve);
    ENGINE_FIELD(highOffClip);
    ENGINE_FIELD(highOnClip);
    ENGINE_FIELD(highVolCurve);
    ENGINE_FIELD(highPitchCurve);
    ENGINE_FIELD(maxRPMClip);
    ENGINE_FIELD(maxRPMVolCurve);
    ENGINE_FIELD(reversingClip);
    ENGINE_FIELD(reversingVolCurve);
    ENGINE_FIELD(reversingPitchCurve);
    ENGINE_FIELD(engineShakeSetting);
    ENGINE_FIELD(shakeLenghtSetting);
    ENGINE_FIELD(shakeLength);
    ENGINE_FIELD(shakeVolumeChange);
    ENGINE_FIELD(randomChance);
}

namespace App {

using engine::Random;

void RealisticEngineSound::OnInitialize() {
    if (const auto plain = vehicle->FindComponent<CarAudio>()) plain->SetEnabled(false);
    // Sources from an earlier run are kept, so initialising again adds no second set. They start
    // disabled because UpdateLayer sets a source up and plays it only on its way from disabled to
    // enabled.
    for (auto& source : m_Sources) {
        if (!source) source = Sceneling()->AddComponent<engine::AudioSource>();
        source->SetPlayingByItself(false);
        source->SetEnabled(false);
    }
    const auto settings = vehicle->Settings();
    const auto motor = settings ? SettingsManager::MotorSoundSettings()->Find(settings->MotorSoundsID()) : nullptr;
    // The same record is not applied twice, which spares a second load of its clips.
    if (motor && m_Motor != motor) SoundLike(*motor);
    // Starting at the present revs keeps the layers from sweeping up from 0 on the first frames.
    clipsValue = maxRPMLimit > 0 ? engineCurrentRPM / maxRPMLimit : 0;
    isCameraNear = true;
    UpdateStartRange();
}

// Curves and numbers are copied at once, while the clips arrive later, each through its own
// callback. A link that isn't set leaves the clip already in that field.
void RealisticEngineSound::SoundLike(const MotorSoundSettingsItem& motor) {
    m_Motor = &motor;
    maxRPMLimit = motor.MaxRPMLimit();
    dopplerLevel = motor.DopplerLevel();
    pitchMultiplier = motor.PitchMultiplier();
    optimisationLevel = motor.OptimisationLevel();
    audioRolloffMode = motor.AudioRolloffMode();
    minDistance = motor.MinDistance();
    idleVolCurve = motor.IdleVolCurve(), idlePitchCurve = motor.IdlePitchCurve();
    lowVolCurve = motor.LowVolCurve(), lowPitchCurve = motor.LowPitchCurve();
    medVolCurve = motor.MedVolCurve(), medPitchCurve = motor.MedPitchCurve();
    highVolCurve = motor.HighVolCurve(), highPitchCurve = motor.HighPitchCurve();
    maxRPMVolCurve = motor.MaxRPMVolCurve();
    reversingVolCurve = motor.ReversingVolCurve(), reversingPitchCurve = motor.ReversingPitchCurve();
    const auto load = [this](Clip& clip, const engine::AssetLink<engine::AudioClip>& link) {
        if (!link.IsSet()) return;
        // Counted before the request, so that the count stays balanced even if the callback runs
        // straight away. The callback holds `clip` by reference, which works because the callers
        // pass members.
        ++m_ClipsLoading;
        link.LoadAsync().Then(this, [this, &clip](const Clip& loaded) {
            clip = loaded;
            --m_ClipsLoading;
        });
    };
    load(idleClip, motor.IdleClipAd());
    load(lowOffClip, motor.LowOffClipAd());
    load(lowOnClip, motor.LowOnClipAd());
    load(medOffClip, motor.MedOffClipAd());
    load(medOnClip, motor.MedOnClipAd());
    load(highOffClip, motor.HighOffClipAd());
    load(highOnClip, motor.HighOnClipAd());
    load(maxRPMClip, motor.MaxRPMClipAd());
    load(reversingClip, motor.ReversingClipAd());
}

void RealisticEngineSound::OnSpawn() {
    // A source that is already enabled only gets a new volume and pitch, so idle is switched off
    // here to make UpdateLayer configure and play it afresh.
    m_Sources[Idle]->SetEnabled(false);
    Sceneling()->SetActive(true);
}

void RealisticEngineSound::DisableAll() {
    // An object may be disabled before OnInitialize has filled the array, hence the test for each
    // source.
    for (const auto& source : m_Sources)
        if (source) source->SetEnabled(false);
}

void RealisticEngineSound::UpdateStartRange() {
    // With a shakeVolumeChange of 0.35 the range is 0.175 and the offset 0.825, so the shaken
    // throttle swings between 0.65 and 1.
    _oscillateRange = shakeVolumeChange / 2;
    _oscillateOffset = 1 - shakeVolumeChange + _oscillateRange;
}

// UpdateLayer calls this only when a source wakes, so a changed setting reaches a playing layer at
// its next start.
void RealisticEngineSound::Configure(engine::AudioSource& source) const {
    source.SetSpatialBlend(spatialBlend);
    source.SetRolloff(audioRolloffMode);
    source.SetDoppler(dopplerLevel);
    source.SetMinDistance(minDistance);
    source.SetMaxDistance(maxDistance);
    if (audioMixer) source.SetGroup(audioMixer);
}

void RealisticEngineSound::OnUpdate(float deltaTime) {
    if (m_ClipsLoading > 0) return; // a layer without a clip is switched off for good
    UpdateThrottle(deltaTime);
    // Without a driver the idle layer is left as it stands, neither started nor changed.
    if (vehicle->driver) UpdateLayer(Idle, idleClip, Volume(idleVolCurve), Volume(idleVolCurve), Pitch(idlePitchCurve));

    // The throttle shares out the band's volume: at 0.4 with gasPedalValue at 0.75 the loaded clip
    // gets 0.3 and the coasting clip 0.1. Both are given the full 0.4 as their wake volume.
    const auto band = [&](Layer on, const Clip& onClip, Layer off, const Clip& offClip, const engine::Curve& volumes,
                          const engine::Curve& pitches, float onScale) {
        const float volume = Volume(volumes);
        UpdateLayer(on, onClip, volume, volume * gasPedalValue * onScale, Pitch(pitches));
        UpdateLayer(off, offClip, volume, volume * (1 - gasPedalValue), Pitch(pitches));
    };
    // Read before UpdateLimiter, so this is the limiter's volume from the frame before. While it
    // is loud, the high loaded layer drops to about 30 percent to make room; the coasting one
    // keeps its share.
    const bool isAtLimiter = m_Sources[Limiter]->IsEnabled() && m_Sources[Limiter]->Volume() >= 0.95f;
    band(LowOn, lowOnClip, LowOff, lowOffClip, lowVolCurve, lowPitchCurve, 1);
    band(MedOn, medOnClip, MedOff, medOffClip, medVolCurve, medPitchCurve, 1);
    band(HighOn, highOnClip, HighOff, highOffClip, highVolCurve, highPitchCurve, isAtLimiter ? 1 / 3.3f : 1);
    UpdateLimiter();
    UpdateReversing();
}

// A running shake sets both the throttle and the revs itself, so the rest is skipped. Otherwise
// clipsValue follows the revs at no more than 2 a second: 3500 of 7000 is 0.5, reached from 0 in a
// quarter of a second.
void RealisticEngineSound::UpdateThrottle(float deltaTime) {
    const float revs = maxRPMLimit > 0 ? engineCurrentRPM / maxRPMLimit : 0;
    if (gasPedalValueSetting == GasPedalValue::Simulated) {
        if (IsShaking()) return Shake(revs, deltaTime);
        // At 60 frames a second this closes about 9 percent of the remaining gap each frame.
        gasPedalValue = engine::Lerp(gasPedalValue, gasPedalPressing ? 1 : 0, deltaTime * gasPedalSimSpeed);
    }
    clipsValue = engine::MoveTowards(clipsValue, revs, 2 * deltaTime);
}

bool RealisticEngineSound::IsShaking() {
    if (!gasPedalPressing) {
        // Releasing the pedal arms the next shake. While it stays down, the single draw below
        // stands, so the chance is taken once a press and not once a frame.
        lenght = randomShakingValue = 0;
        return false;
    }
    if (engineShakeSetting == EngineShake::Off || lenght >= 1) return false;
    if (engineShakeSetting == EngineShake::AllwaysOn) return true;
    // The draw starts at 0.1, so it can't be mistaken for the 0 that means not drawn. It also
    // means that a randomChance of 0.1 or less never shakes.
    if (randomShakingValue == 0) randomShakingValue = Random::Range(0.1f, 1.0f);
    return randomShakingValue < randomChance;
}

void RealisticEngineSound::Shake(float revs, float deltaTime) {
    UpdateStartRange();
    const auto phase = [&] {
        return engine::Time::Now() *
               (shakeLenghtSetting == ShakeLenghtType::Fix ? shakeLength : float(Random::Range(10, 100)));
    };
    // The pitch of this wobble follows clipsValue as the previous frame left it; the next line
    // then replaces it. The revs move far less than the throttle, by 0.0175 either way at the
    // default range.
    gasPedalValue = _oscillateOffset + _oscillateRange * float(std::sin(phase() * clipsValue));
    clipsValue = revs + float(std::sin(phase())) * _oscillateRange / 10;
    lenght += Random::Range(0.6f, 7.2f) * deltaTime; // about a quarter of a second in all
}

void RealisticEngineSound::UpdateLayer(Layer layer, const Clip& clip, float wakeVolume, float volume, float pitch) {
    if (!clip) return;
    engine::AudioSource& source = *m_Sources[layer];
    // Sleeping is judged by the layer's own volume and waking by `wakeVolume`. When
    // destroyAudioSources is off, a playing layer runs on however quiet it gets.
    const bool isTooQuiet = destroyAudioSources && volume < optimisationLevel;
    if (isTooQuiet) return source.SetEnabled(false);
    if (!source.IsEnabled() && wakeVolume <= optimisationLevel) return;
    source.SetVolume(volume);
    source.SetPitch(pitch);
    if (source.IsEnabled()) return;
    source.SetEnabled(true);
    Configure(source);
    source.SetClip(clip);
    source.SetLooping(true);
    source.Play();
}

void RealisticEngineSound::UpdateLimiter() {
    // Clearing the flag, and not just the layer, also tells the accessories that read it that
    // there is no limiter sound.
    if (!maxRPMClip) useRPMLimit = false;
    if (useRPMLimit)
        UpdateLayer(Limiter, maxRPMClip, Volume(maxRPMVolCurve), Volume(maxRPMVolCurve), Pitch(highPitchCurve));
    else
        m_Sources[Limiter]->SetEnabled(false);
}

void RealisticEngineSound::UpdateReversing() {
    if (!reversingClip) enableReverseGear = false;
    if (!enableReverseGear) isReversing = false;
    // The revs decide whether the layer may sound, but its volume and pitch follow the speed: at a
    // carCurrentSpeed of 11 both curves are read at 0.2. pitchMultiplier plays no part here.
    const float wakeVolume = Volume(reversingVolCurve);
    if (!isReversing || (wakeVolume <= optimisationLevel && destroyAudioSources))
        return m_Sources[Reversing]->SetEnabled(false);
    const float speed = carCurrentSpeed / 55;
    UpdateLayer(Reversing, reversingClip, wakeVolume, reversingVolCurve.At(speed) * masterVolume,
                std::max(reversingPitchCurve.At(speed), 0.01f));
}

}
