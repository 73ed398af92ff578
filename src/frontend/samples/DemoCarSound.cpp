/*
 * Turns the motion of a DemoCar into sound. While it is running, each frame sets the engine's
 * pitch from the speed, through a table of gears, and the tyres' volume from the wheel that slides
 * most. Crashes come from contacts instead and are heard whether or not it is running.
 */
#include "frontend/samples/DemoCarSound.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Wheel.h"
#include "frontend/samples/DemoCar.h"

ENGINE_DESCRIBE(engine::DemoCarSound) {
    ENGINE_FIELD(m_Engine);
    ENGINE_FIELD(m_Tyres);
    ENGINE_FIELD(m_Horn);
    ENGINE_FIELD(m_Crashes);
}

namespace engine {

constexpr float Gears[] = {0, 7, 14, 23, 34, 200}; ///< metres a second at which the next one comes

void DemoCarSound::OnObjectCreated() { m_Car = FindComponent<DemoCar>(); }

void DemoCarSound::SetRunning(bool isRunning) {
    // A repeated call must not start the engine's sound afresh.
    if (m_IsRunning == isRunning) return;
    m_IsRunning = isRunning;
    if (isRunning)
        m_Engine->Play();
    else
        m_Engine->Stop(), m_Tyres->Stop();
}

void DemoCarSound::Honk() { m_Horn->Play(); }

void DemoCarSound::OnFrame(float delta) {
    // Counts before the test below, so that crashes of a car that is not running are spaced out
    // too.
    m_SinceCrash += delta;
    if (!m_IsRunning) return;
    if (m_Car->IsPlayer() && Input::WentDown(KeyCode::H)) Honk();
    const float pace = std::abs(m_Car->Speed());
    // Finds the first limit above the pace: 10 m/s gives index 2, so second gear.
    const int gear = int(std::ranges::upper_bound(Gears, pace) - Gears);
    // Within a gear the value climbs from 0.45 to 1: 10 m/s gives 0.45 + 0.55 * 3 / 7, about 0.69.
    // The last gear is reckoned to 60 and not 200, or its pitch would hardly rise.
    const float turns =
        gear == 1 ? pace / Gears[1]
                  : 0.45f + 0.55f * (pace - Gears[gear - 1]) / (std::min(Gears[gear], 60.0f) - Gears[gear - 1]);
    m_Engine->SetPitch(MoveTowards(m_Engine->Pitch(), 0.7f + turns, 3 * delta));

    float slide = 0;
    for (const Ref<Wheel>& wheel : m_Car->Wheels())
        if (wheel->IsGrounded()) slide = std::max(slide, std::abs(wheel->GroundContact().sidewaysSlip));
    // Silent up to a slip of 0.25, loudest from 0.75.
    const float volume = pace > 3 ? Clamp01((slide - 0.25f) * 2) * 0.6f : 0;
    m_Tyres->SetVolume(MoveTowards(m_Tyres->Volume(), volume, 4 * delta));
    if (volume > 0 && !m_Tyres->IsPlaying()) m_Tyres->Play();
    if (m_Tyres->Volume() == 0 && m_Tyres->IsPlaying()) m_Tyres->Stop();
}

void DemoCarSound::OnContactEnter(const Contact& contact) {
    // Impulse over mass is a change of speed, so the limits hold for cars of any weight.
    const float hit = contact.impulse.Length() / FindComponent<Body>()->Mass();
    if (hit < 0.8f || m_SinceCrash < 0.3f || m_Crashes.IsEmpty()) return;
    m_SinceCrash = 0;
    m_Horn->PlayOneShot(m_Crashes[Random::Range(0, m_Crashes.Count())], Clamp01(hit / 5));
}

}
