/*
 * Turns the view by a fresh random rotation each frame while a shake lasts. ShakeCamera writes the
 * strength and duration fields, and one coroutine reads them every frame, so a call during a shake
 * takes effect without starting a second one.
 */
#include "activities/mining/CameraShake.h"
#include "engine/core/Describe.h"
#include "engine/effects/CameraShake.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"

ENGINE_DESCRIBE(App::CameraShake) {
    ENGINE_FIELD(smooth);
    ENGINE_FIELD(smoothAmount);
    ENGINE_FIELD(baseShakeDuration);
    ENGINE_FIELD(baseShakeAmount);
}

namespace App {

void CameraShake::ShakeCamera(float amount, float duration) {
    shakeAmount = startAmount = amount;
    shakeDuration = startDuration = duration;
    if (!m_Routine) m_Routine = StartRunlet(Shake());
}

engine::Runlet CameraShake::Shake() {
    engine::Vector3 degrees;
    while (shakeDuration > 0.01f) {
        // The remaining duration shrinks by a share of itself, not by elapsed seconds: from 1 it
        // takes roughly 4.6 seconds to reach 0.01. The strength follows it in proportion. The loop
        // condition also keeps startDuration above 0 for the division.
        const float deltaTime = engine::Time::Delta();
        const engine::Vector3 random = engine::Random::InsideUnitSphere() * shakeAmount;
        shakeAmount = startAmount * shakeDuration / startDuration;
        shakeDuration *= 1 - engine::Clamp01(deltaTime);
        const float blend = smooth ? engine::Clamp01(deltaTime * smoothAmount) : 1;
        // z stays 0, so the shake adds no rotation about that axis.
        degrees += (engine::Vector3{random.x, random.y, 0} - degrees) * blend;
        engine::CameraShake::Add({}, degrees);
        co_await engine::NextFrame();
    }
}

}
