/*
 * Marks the two rope ends with objects parented to whatever was hit, and stretches the rope
 * between them. SetPoint returns the marker, which the pulls then move to bring the rope along.
 * OnLateFrame redraws from the markers' current positions, or keeps the first-point effect on its
 * marker while no rope is shown.
 */
#include "world/abilities/hook/HookEffect.h"

#include "engine/core/Describe.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::HookEffect) { ENGINE_FIELD(m_BlowScaleEffect); }

namespace App {

using engine::Ref, engine::Vector3;

Ref<engine::Sceneling> HookEffect::SetPoint(int index, const Ref<engine::Sceneling>& pointOwner,
                                            Vector3 pointPosition) {
    const bool isFirst = index == 1;
    auto& joint = isFirst ? joint1 : joint2;
    // Markers are reused from pair to pair; hiding the effect leaves them in place, and a missing
    // one is created anew.
    if (!joint) joint = engine::Sceneling::Create(isFirst ? "joint1" : "joint2");
    joint->SetParent(pointOwner);
    joint->SetPosition(pointPosition);
    m_BlowScaleEffect->SetPosition(pointPosition);
    m_BlowScaleEffect->SetActive(isFirst);
    if (!isFirst) DisplayEffect();
    return joint;
}

void HookEffect::DisplayEffect() {
    if (HasJoints()) ShowLine();
}

void HookEffect::HideEffect() {
    HideLine();
    SetActiveSafe(m_BlowScaleEffect, false);
}

float HookEffect::GetJointDistance() const {
    return HasJoints() ? Distance(joint1->Position(), joint2->Position()) : 0;
}

void HookEffect::OnLateFrame(float deltaTime) {
    if (IsLineShown() && HasJoints())
        DrawLine(joint1->Position(), joint2->Position(), deltaTime);
    else if (joint1)
        m_BlowScaleEffect->SetPosition(joint1->Position());
}

void HookEffect::OnObjectDestroyed() {
    for (const auto& joint : {joint1, joint2})
        if (joint) joint->Destroy();
}

}
