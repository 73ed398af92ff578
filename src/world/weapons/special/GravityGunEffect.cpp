/*
 * Draws a beam between two joints, or pulses a marker at the first joint while no beam is shown.
 * DisplayEffect copies the joints to the line's end points, and OnFrame follows them from then on,
 * so moving joints drag the beam with them.
 */
#include "world/weapons/special/GravityGunEffect.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::GravityGunEffect) {
    ENGINE_FIELD(lineRendererOriginPositionTransform);
    ENGINE_FIELD(lineRendererTargetPositionTransform);
    ENGINE_FIELD(joint1);
    ENGINE_FIELD(joint2);
    ENGINE_FIELD(pointEffect1);
}

namespace App {

void GravityGunEffect::DisplayEffect(const engine::Ref<engine::Sceneling>& from,
                                     const engine::Ref<engine::Sceneling>& to) {
    joint1 = from;
    joint2 = to;
    DisplayEffect();
}

void GravityGunEffect::DisplayEffect() {
    lineRendererOriginPositionTransform = joint1;
    lineRendererTargetPositionTransform = joint2;
    ShowLine();
}

// Both joints become children of this effect, including those a caller passed to DisplayEffect.
void GravityGunEffect::HideEffect() {
    HideLine();
    SetActiveSafe(pointEffect1, false);
    for (const auto& joint : {joint1, joint2})
        if (joint) joint->SetParent(Sceneling());
}

void GravityGunEffect::OnFrame(float deltaTime) {
    if (IsLineShown())
        UpdateLine(deltaTime);
    else if (joint1 && pointEffect1)
        UpdateMarker(deltaTime);
}

// Both end points must be set for as long as the line is shown.
void GravityGunEffect::UpdateLine(float deltaTime) {
    const auto& origin = lineRendererOriginPositionTransform;
    const engine::Vector3 end = lineRendererTargetPositionTransform->Position();
    origin->LookAt(end);
    DrawLine(origin->Position(), end, deltaTime);
}

void GravityGunEffect::UpdateMarker(float deltaTime) {
    const engine::Vector3 targetSize = engine::Vector3::One * (pointEffectPulseWay == 1 ? 0.3f : 0.1f);
    // The step is one unit per second along the size vector. Between 0.3 and 0.1 on three axes lie
    // about 0.35 units, so each half of the pulse takes about a third of a second.
    const engine::Vector3 size = engine::MoveTowards(pointEffect1->LocalScale(), targetSize, deltaTime);
    pointEffect1->SetPosition(joint1->Position());
    pointEffect1->SetLocalScale(size);
    // The direction turns just short of the target size, which makes the pulse endless.
    if (Distance(size, targetSize) < 0.01f) pointEffectPulseWay = -pointEffectPulseWay;
}

}
