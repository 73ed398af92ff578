/*
 * Draws a line as a row of points between two places, with a spiral and noise across it and a
 * vertical offset on top. A derived class calls `ShowLine` to begin, `DrawLine` repeatedly with
 * the present ends, and `HideLine` to finish. `ShowLine` also starts a runlet that raises
 * `strength`, which `DrawLine` reads as the size of the noise. The time offsets advance only
 * inside `DrawLine`, so the shape stands still while it is not called.
 */
#include "world/projectiles/effects/SpiralRope.h"

#include "engine/core/Describe.h"
#include "engine/effects/Line.h"
#include "engine/loop/Time.h"
#include "engine/math/Math.h"

ENGINE_DESCRIBE(App::SpiralRope) {
    ENGINE_FIELD(lineRenderer);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(spiralSpeed);
    ENGINE_FIELD(distanceSpeed);
    ENGINE_FIELD(gravity);
    ENGINE_FIELD(magnitudePath);
    ENGINE_FIELD(frequency);
    ENGINE_FIELD(horizontalOffsetMultiplier);
    ENGINE_FIELD(strength);
    ENGINE_FIELD(maxStrength);
    ENGINE_FIELD(scale);
    ENGINE_FIELD(curve);
    ENGINE_FIELD(magnitudeOverTime);
    ENGINE_FIELD(magnitudeOverDistance);
    ENGINE_FIELD(gravityOverDistance);
    ENGINE_FIELD(gravityOverTime);
    ENGINE_FIELD(grapplingHookEffectActive);
}

namespace App {

using engine::Vector3;

void SpiralRope::ShowLine() {
    strength = 1;
    // The clock shifts the noise, so a later showing trembles along another stretch of it.
    lastGrappleTime = float(engine::Time::Now() * 10);
    grapplingHookEffectActive = true;
    if (lineRenderer) lineRenderer->SetEnabled(true);
    // A runlet left from an earlier showing would raise `strength` during the calm first second.
    // `HideLine` does not stop it, so it has to end here.
    StopAllRunlets();
    StartRunlet(RaiseStrength());
}

void SpiralRope::HideLine() {
    grapplingHookEffectActive = false;
    if (lineRenderer) lineRenderer->SetEnabled(false);
}

engine::Runlet SpiralRope::RaiseStrength() {
    co_await engine::Seconds(1);
    // The blend approaches the maximum by ever smaller steps, so it is cut off at 90%. With frames
    // of 0.01 s the factor is 0.5, and `strength` goes from 1 to about 5000, 7500, 8750 and 9375,
    // where the loop ends.
    while (strength < 0.9f * maxStrength) {
        strength = engine::Lerp(strength, maxStrength, engine::Time::Delta() * 50);
        co_await engine::NextFrame();
    }
}

void SpiralRope::DrawLine(Vector3 from, Vector3 to, float deltaTime) {
    if (!lineRenderer) return;
    const Vector3 span = to - from;
    const engine::Quaternion along = engine::Quaternion::Look(span);
    // With the default speeds the line reaches its full length after 0.5 of effect time, a sixth
    // of a second.
    const float grown = engine::Clamp01(scaledTimeOffset * distanceSpeed);
    scaledTimeOffset += speed * deltaTime;
    // The spiral travels only while the line grows and then stands still; the noise keeps moving.
    if (grown < 1) spiralTimeOffset += speed * spiralSpeed * deltaTime;

    // Maps noise of 0 to 1 onto `-strength` to `strength`, so the line trembles around its path
    // and does not drift to one side.
    const auto noise = [this](float x, float y) { return strength * (engine::PerlinNoise(x, y) - 0.5f) * 2; };
    const int count = lineRenderer->m_Points.Count();
    for (int i = 0; i < count; ++i) {
        const float fraction = float(i) / float(count), reach = span.Length() * grown * fraction;
        // At a frequency of 0.5 one wave takes 2 m. Subtracting the growing offset moves the waves
        // towards the far end.
        const float spiralPhase = reach * frequency - spiralTimeOffset;
        const float noisePhase = scaledTimeOffset - fraction * scale + lastGrappleTime;
        const float up = curve.At(spiralPhase) * magnitudePath.y + noise(0, noisePhase);
        // A shift of 0.25 is a quarter of a wave, which turns two equal sine-like waves into a
        // circle. The noise is read along its other axis, so both directions do not tremble alike.
        const float right = curve.At(spiralPhase + horizontalOffsetMultiplier) * magnitudePath.x + noise(noisePhase, 0);
        const float magnitude = magnitudeOverTime.At(scaledTimeOffset) * magnitudeOverDistance.At(fraction);
        const float lift = gravityOverDistance.At(fraction) * gravityOverTime.At(scaledTimeOffset) * gravity;
        // The spiral and the reach are turned into the line's direction, but the lift is added
        // along the world's up, however steep the line is.
        lineRenderer->SetPoint(i,
                               from + along * Vector3{right * magnitude, up * magnitude, reach} + Vector3::Up * lift);
    }
}

}
