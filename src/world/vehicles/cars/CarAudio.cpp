/*
 * Plays the engine and crash sounds of a car. Each frame the distance to the camera decides
 * whether the engine sound starts or stops, and while it runs its pitch and volume follow the revs
 * and the throttle. The Simple style uses one source that is already on the object; the other
 * style adds four at each start, mixes them and removes them at the stop. A car with a
 * RealisticEngineSound skips the engine part, and just its crashes are played here.
 */
#include "world/vehicles/cars/CarAudio.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/vehicles/IVehicleController.h"
#include "world/vehicles/audio/RealisticEngineSound.h"

ENGINE_DESCRIBE_ENUM(App::CarAudio::EngineAudioOptions) { type.values = {{"Simple", 0}, {"FourChannel", 1}}; }
ENGINE_DESCRIBE(App::CarSounds) {
    ENGINE_FIELD(crash);
    ENGINE_FIELD(horn);
    ENGINE_FIELD(openDoor);
    ENGINE_FIELD(closeDoor);
}
ENGINE_DESCRIBE(App::CarAudio) {
    ENGINE_FIELD(engineSoundStyle);
    ENGINE_FIELD(lowAccelClip);
    ENGINE_FIELD(lowDecelClip);
    ENGINE_FIELD(highAccelClip);
    ENGINE_FIELD(highDecelClip);
    ENGINE_FIELD(pitchMultiplier);
    ENGINE_FIELD(lowPitchMin);
    ENGINE_FIELD(lowPitchMax);
    ENGINE_FIELD(highPitchMultiplier);
    ENGINE_FIELD(maxRolloffDistance);
    ENGINE_FIELD(dopplerLevel);
    ENGINE_FIELD(useDoppler);
}

namespace App {

using engine::AudioSource, engine::Ref;

void CarAudio::OnObjectCreated() {
    carSounds = FindInChildren<CarSounds>();
    _rigidbody = FindInChildren<engine::Body>();
    realEngineSounds = FindInChildren<RealisticEngineSound>();
    soundableCar = FindComponent<ISoundableCar>();
    if (const auto nitro = Sceneling()->FindChild("Nitro")) nitro->Destroy();
}

void CarAudio::OnFrame(float) {
    const auto camera = realEngineSounds ? nullptr : ServiceLocator::GetCamera();
    if (!camera) return;
    const float distance = Distance(camera->Sceneling()->Position(), Sceneling()->Position());
    // Both comparisons are strict, so at exactly maxRolloffDistance the sound stays as it is.
    if (m_StartedSound && distance > maxRolloffDistance) StopSound();
    if (!m_StartedSound && distance < maxRolloffDistance) StartSound();
    if (m_StartedSound) UpdateSound();
}

Ref<AudioSource> CarAudio::AddEngineSource(const engine::Held<engine::AudioClip>& clip) {
    const auto source = Sceneling()->AddComponent<AudioSource>();
    source->SetClip(clip);
    // Silent until UpdateSound sets the real volume, which happens in the same frame.
    source->SetVolume(0);
    source->SetLooping(true);
    source->SetSpatialBlend(1);
    source->SetMinDistance(5);
    source->SetMaxDistance(maxRolloffDistance);
    source->SetDoppler(0);
    // A random start keeps cars that share a clip from sounding in step.
    if (clip) source->SetPlayPosition(engine::Random::Range(0.0f, clip->Length()));
    source->Play();
    return source;
}

void CarAudio::StartSound() {
    m_StartedSound = true;
    if (engineSoundStyle == EngineAudioOptions::Simple) {
        // The Simple style relies on an AudioSource on this object and uses it without a test.
        m_HighAccel = FindComponent<AudioSource>();
        m_HighAccel->SetEnabled(true);
        m_HighAccel->SetClip(highAccelClip);
        return m_HighAccel->Play();
    }
    m_HighAccel = AddEngineSource(highAccelClip);
    m_LowAccel = AddEngineSource(lowAccelClip);
    m_LowDecel = AddEngineSource(lowDecelClip);
    m_HighDecel = AddEngineSource(highDecelClip);
}

void CarAudio::StopSound() {
    if (!std::exchange(m_StartedSound, false)) return;
    for (const auto& source : {m_HighAccel, m_LowAccel, m_LowDecel, m_HighDecel}) {
        if (!source) continue;
        // The Simple source belongs to the object and is needed again at the next start. The
        // others were added by StartSound and would pile up if they were merely stopped.
        if (engineSoundStyle == EngineAudioOptions::Simple)
            source->Stop();
        else
            source->Destroy();
    }
}

void CarAudio::UpdateSound() {
    const float revs = soundableCar->GetRevs();
    // The curve is capped at the top alone: revs above 1 stay at lowPitchMax, while negative revs
    // would fall below lowPitchMin.
    const float lowPitch =
        std::min(engine::LerpUnclamped(lowPitchMin, lowPitchMax, revs), lowPitchMax) * pitchMultiplier;
    const float highPitch = lowPitch * highPitchMultiplier;
    const auto set = [&](const Ref<AudioSource>& source, float pitch, float volume) {
        source->SetPitch(std::max(pitch, 0.01f));
        source->SetVolume(volume);
        source->SetDoppler(useDoppler ? dopplerLevel : 0);
    };
    if (engineSoundStyle == EngineAudioOptions::Simple) return set(m_HighAccel, highPitch, 1);

    // Falls slowly at first, so halfway through a crossfade both sides still have 0.75 and the
    // sound doesn't dip.
    const auto fadeOut = [](float t) { return 1 - t * t; };
    const float throttle = std::abs(soundableCar->GetAccelerationInput());
    // Up to 0.2 of the revs the low clips play alone, from 0.8 on the high ones. At 0.5 with full
    // throttle, both accelerating clips have a volume of 0.75 and both decelerating ones are
    // silent.
    const float high = engine::InverseLerp(0.2f, 0.8f, revs);
    set(m_LowAccel, lowPitch, fadeOut(1 - throttle) * fadeOut(high));
    set(m_LowDecel, lowPitch, fadeOut(throttle) * fadeOut(high));
    set(m_HighAccel, highPitch, fadeOut(1 - throttle) * fadeOut(1 - high));
    set(m_HighDecel, highPitch, fadeOut(throttle) * fadeOut(1 - high));
}

/// As loud as the car was fast; the blow has taken that speed already.
void CarAudio::OnContactEnter(const engine::Contact& contact) {
    constexpr float Loudest = 10; // metres per second
    // A crash that still sounds isn't started again, so a series of quick knocks doesn't stutter.
    if (!carSounds || !carSounds->crash || carSounds->crash->IsPlaying()) return;
    // Impulse divided by mass is the change in velocity, and taking it off gives the velocity
    // before the blow. A car left with 2 metres per second after losing 6 was at 8, for a volume
    // of 0.8.
    const float speed = (_rigidbody->Velocity() - contact.impulse / _rigidbody->Mass()).Length();
    carSounds->crash->SetVolume(engine::Clamp(speed / Loudest, 0.1f, 1));
    carSounds->crash->Play();
}

}
