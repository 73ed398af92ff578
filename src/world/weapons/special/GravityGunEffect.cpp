#include "world/weapons/special/GravityGunEffect.h"
#include "engine/core/Describe.h"
#include "engine/effects/Line.h"
#include "engine/loop/Time.h"
#include "engine/math/Math.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::GravityGunEffect) {
    ENGINE_FIELD(lineRenderer);
    ENGINE_FIELD(lineRendererOriginPositionTransform);
    ENGINE_FIELD(lineRendererTargetPositionTransform);
    ENGINE_FIELD(joint1);
    ENGINE_FIELD(joint2);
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
    ENGINE_FIELD(pointEffect1);
}

namespace App {

using engine::Vector3;

void GravityGunEffect::DisplayEffect(const engine::Ref<engine::Sceneling>& from,
                                     const engine::Ref<engine::Sceneling>& to) {
    joint1 = from;
    joint2 = to;
    DisplayEffect();
}

void GravityGunEffect::DisplayEffect() {
    lineRendererOriginPositionTransform = joint1;
    lineRendererTargetPositionTransform = joint2;
    strength = 1;
    lastGrappleTime = float(engine::Time::Now() * 10);
    grapplingHookEffectActive = true;
    lineRenderer->SetEnabled(true);
    StartRunlet(SetSpeed());
}

void GravityGunEffect::HideEffect() {
    grapplingHookEffectActive = false;
    lineRenderer->SetEnabled(false);
    SetActiveSafe(pointEffect1, false);
    for (const auto& joint : {joint1, joint2})
        if (joint) joint->SetParent(Sceneling());
}

engine::Runlet GravityGunEffect::SetSpeed() {
    co_await engine::Seconds(1);
    while (strength < 0.9f * maxStrength) {
        co_await engine::EndOfFrame();
        strength = engine::Lerp(strength, maxStrength, engine::Time::Delta() * 50);
    }
}

void GravityGunEffect::OnFrame(float deltaTime) {
    if (grapplingHookEffectActive)
        UpdateLine(deltaTime);
    else if (joint1 && pointEffect1)
        UpdateMarker(deltaTime);
}

void GravityGunEffect::UpdateLine(float deltaTime) {
    const auto& origin = lineRendererOriginPositionTransform;
    const Vector3 start = origin->Position(), end = lineRendererTargetPositionTransform->Position();
    origin->LookAt(end);
    const float grown = engine::Clamp01(scaledTimeOffset * distanceSpeed);
    scaledTimeOffset += speed * deltaTime;
    if (grown < 1) spiralTimeOffset += speed * spiralSpeed * deltaTime;

    const auto noise = [this](float x, float y) { return strength * (engine::PerlinNoise(x, y) - 0.5f) * 2; };
    const int count = lineRenderer->m_Points.Count();
    for (int i = 0; i < count; ++i) {
        const float fraction = float(i) / float(count);
        const Vector3 along = (end - start) * (grown * fraction);
        const float spiralPhase = along.Length() * frequency - spiralTimeOffset;
        const float noisePhase = scaledTimeOffset - fraction * scale + lastGrappleTime;
        const float up = curve.At(spiralPhase) * magnitudePath.y + noise(0, noisePhase);
        const float right = curve.At(spiralPhase + horizontalOffsetMultiplier) * magnitudePath.x + noise(noisePhase, 0);
        const float magnitude = magnitudeOverTime.At(scaledTimeOffset) * magnitudeOverDistance.At(fraction);
        const float lift = gravityOverDistance.At(fraction) * gravityOverTime.At(scaledTimeOffset) * gravity;
        lineRenderer->SetPoint(i, start + along + (origin->Up() * up + origin->Right() * right) * magnitude +
                                      Vector3::Up * lift);
    }
}

void GravityGunEffect::UpdateMarker(float deltaTime) {
    const Vector3 targetSize = Vector3::One * (pointEffectPulseWay == 1 ? 0.3f : 0.1f);
    const Vector3 size = engine::MoveTowards(pointEffect1->LocalScale(), targetSize, deltaTime);
    pointEffect1->SetPosition(joint1->Position());
    pointEffect1->SetLocalScale(size);
    if (Distance(size, targetSize) < 0.01f) pointEffectPulseWay = -pointEffectPulseWay;
}

}
