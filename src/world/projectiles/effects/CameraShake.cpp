/*
 * Shakes the camera from a runlet, with a swing along the line to the object and a noisy rotation,
 * both scaled by ShakeCurve and by distance. Enabling arms the script and makes it s_Latest, and
 * its next frame starts the shake. The script it displaces loses canUpdate, which ends its shaking
 * early but still lets it glide back to rest. Each frame passes on the full current offset and
 * rotation, not the change since the last.
 */
#include "world/projectiles/effects/CameraShake.h"
#include "engine/core/Describe.h"
#include "engine/effects/CameraShake.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"

ENGINE_DESCRIBE(App::Jx_Zfx4_CameraShake) {
    ENGINE_FIELD(ShakeCurve);
    ENGINE_FIELD(Duration);
    ENGINE_FIELD(Speed);
    ENGINE_FIELD(Magnitude);
    ENGINE_FIELD(DistanceForce);
    ENGINE_FIELD(RotationDamper);
    type.Field("IsEnabled", &Jx_Zfx4_CameraShake::m_IsShakeEnabled);
    type.Operation("PlayShake", &Jx_Zfx4_CameraShake::PlayShake);
}

namespace App {

using engine::PerlinNoise, engine::Time, engine::Vector3;

void Jx_Zfx4_CameraShake::OnObjectEnabled() {
    isPlaying = true;
    if (s_Latest) s_Latest->canUpdate = false;
    s_Latest = this;
    // This comes after the line that silences s_Latest, because that may be this same object shown
    // again.
    canUpdate = true;
}

void Jx_Zfx4_CameraShake::OnFrame(float) {
    if (!isPlaying || !m_IsShakeEnabled) return;
    isPlaying = false;
    PlayShake();
}

void Jx_Zfx4_CameraShake::PlayShake() {
    // Without this, two runlets of one script would add their shakes together.
    m_Routine.Stop();
    m_Routine = StartRunlet(Shake());
}

engine::Runlet Jx_Zfx4_CameraShake::Shake() {
    constexpr float ReturnSpeed = 5; // metres a second, and share of the rotation a second
    const auto camera = engine::Camera::Main();
    if (!camera) co_return;
    const Vector3 toShake = Sceneling()->Position() - camera->Sceneling()->Position();
    // This is 1 at the camera and falls to 0 at DistanceForce: with 100, an object 25 metres away
    // gives 0.75.
    const float damper = 1 - engine::InverseLerp(0, DistanceForce, toShake.Length());
    const float noiseStart = engine::Random::Range(-1000.0f, 1000.0f);

    Vector3 offset, degrees;
    for (float elapsed = 0, phase = 0; elapsed < Duration && canUpdate;) {
        elapsed += Time::Delta();
        const float progress = elapsed / Duration, strength = ShakeCurve.At(progress) * damper;
        // Summing the phase lets the swing slow down without a jump as the strength falls: at
        // strength 0.5 and Speed 22 it advances 11 radians a second.
        phase += strength * Time::Delta();
        const float amplitude = Magnitude * strength * std::sin(phase * Speed);
        const float at = noiseStart + progress * Speed / 10;
        // The offset builds up from frame to frame, while the rotation is worked out afresh each
        // time.
        offset += toShake.Unit() * (-0.5f * amplitude * Time::Delta());
        degrees = Vector3{2 * PerlinNoise(at + 1000, at + 1000) - 0.5f, 2 * PerlinNoise(at, 0) - 0.7f,
                          2 * PerlinNoise(0, at) - 0.7f} *
                  (amplitude * RotationDamper);
        engine::CameraShake::Add(offset, degrees);
        co_await engine::NextFrame();
    }
    // Lerp only comes near zero, so the rotation needs a threshold; MoveTowards arrives exactly,
    // so the offset can be compared with zero.
    while (degrees.Length() > 0.01f || offset != Vector3::Zero) {
        degrees = Lerp(degrees, Vector3::Zero, Time::Delta() * ReturnSpeed);
        offset = MoveTowards(offset, Vector3::Zero, Time::Delta() * ReturnSpeed);
        engine::CameraShake::Add(offset, degrees);
        co_await engine::NextFrame();
    }
}

}
