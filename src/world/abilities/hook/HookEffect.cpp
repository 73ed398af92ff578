#include "world/abilities/hook/HookEffect.h"

#include "engine/core/Describe.h"
#include "engine/effects/Line.h"
#include "engine/loop/Time.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::HookEffect) {
    ENGINE_FIELD(lineRenderer);
    ENGINE_FIELD(m_BlowScaleEffect);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(spiralSpeed);
    ENGINE_FIELD(distanceSpeed);
    ENGINE_FIELD(gravity);
    ENGINE_FIELD(magnitudePath);
    ENGINE_FIELD(frequency);
    ENGINE_FIELD(horizontalOffsetMultiplier);
    ENGINE_FIELD(maxStrength);
    ENGINE_FIELD(scale);
    ENGINE_FIELD(curve);
    ENGINE_FIELD(magnitudeOverTime);
    ENGINE_FIELD(magnitudeOverDistance);
    ENGINE_FIELD(gravityOverDistance);
    ENGINE_FIELD(gravityOverTime);
}

namespace App {

using engine::Clamp01, engine::Lerp, engine::NextFrame, engine::PerlinNoise, engine::Quaternion, engine::Ref,
    engine::Runlet, engine::Seconds, engine::Time, engine::Vector3;

Ref<engine::Sceneling> HookEffect::SetPoint(int index, const Ref<engine::Sceneling>& pointOwner,
                                            Vector3 pointPosition) {
    const bool isFirst = index == 1;
    auto& joint = isFirst ? joint1 : joint2;
    if (!joint) joint = engine::Sceneling::Create(isFirst ? "joint1" : "joint2");
    joint->SetParent(pointOwner);
    joint->SetPosition(pointPosition);
    m_BlowScaleEffect->SetPosition(pointPosition);
    m_BlowScaleEffect->SetActive(isFirst);
    if (!isFirst) DisplayEffect();
    return joint;
}

void HookEffect::DisplayEffect() {
    if (!HasJoints()) return;
    strength = 1;
    lastGrappleTime = float(Time::Now()) * 10;
    grapplingHookEffectActive = true;
    if (lineRenderer) lineRenderer->SetEnabled(true);
    StopAllRunlets();
    StartRunlet(RaiseStrength());
}

void HookEffect::HideEffect() {
    grapplingHookEffectActive = false;
    if (lineRenderer) lineRenderer->SetEnabled(false);
    SetActiveSafe(m_BlowScaleEffect, false);
}

float HookEffect::GetJointDistance() const {
    return HasJoints() ? Distance(joint1->Position(), joint2->Position()) : 0;
}

Runlet HookEffect::RaiseStrength() {
    co_await Seconds(1);
    while (strength < 0.9f * maxStrength) {
        strength = Lerp(strength, maxStrength, Time::Delta() * 50);
        co_await NextFrame();
    }
}

void HookEffect::OnLateFrame(float deltaTime) {
    if (grapplingHookEffectActive && HasJoints() && lineRenderer)
        DrawRope(deltaTime);
    else if (joint1)
        m_BlowScaleEffect->SetPosition(joint1->Position());
}

void HookEffect::DrawRope(float deltaTime) {
    const Vector3 origin = joint1->Position(), span = joint2->Position() - origin;
    const Quaternion along = Quaternion::Look(span);
    const float grow = Clamp01(scaledTimeOffset * distanceSpeed);
    scaledTimeOffset += speed * deltaTime;
    if (grow < 1) spiralTimeOffset += speed * spiralSpeed * deltaTime;

    const int count = lineRenderer->m_Points.Count();
    for (int i = 0; i < count; ++i) {
        const float t = float(i) / float(count), reach = span.Length() * grow * t;
        const float wave = reach * frequency - spiralTimeOffset;
        const float phase = scaledTimeOffset - t * scale + lastGrappleTime;
        const float up = curve.At(wave) * magnitudePath.y + strength * (PerlinNoise(0, phase) - 0.5f) * 2;
        const float side = curve.At(wave + horizontalOffsetMultiplier) * magnitudePath.x +
                           strength * (PerlinNoise(phase, 0) - 0.5f) * 2;
        const float amplitude = magnitudeOverTime.At(scaledTimeOffset) * magnitudeOverDistance.At(t);
        const float sag = gravityOverDistance.At(t) * gravityOverTime.At(scaledTimeOffset) * gravity;
        lineRenderer->SetPoint(i,
                               origin + along * Vector3{side * amplitude, up * amplitude, reach} + Vector3::Up * sag);
    }
}

void HookEffect::OnObjectDestroyed() {
    for (const auto& joint : {joint1, joint2})
        if (joint) joint->Destroy();
}

}
