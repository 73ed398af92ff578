/*
 * Moves a figure between three states: animated, limp and rising. Fall switches the animator and
 * the figure's own colliders off and the bones' bodies on, passing on the current velocity. Rise
 * records how the body lies, hands the bones back to the animator and places the figure so that
 * its first pose covers the body. From then on Ease, run once a frame after the animators, mixes
 * the recorded pose into the animated one with a shrinking share until the state is animated
 * again.
 */
#include "engine/animation/Ragdoll.h"
#include "engine/animation/Animator.h"
#include "engine/animation/UpdateList.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Physics.h"

ENGINE_DESCRIBE(engine::Ragdoll) {
    ENGINE_FIELD(m_Mass);
    ENGINE_FIELD(m_RiseFromBack);
    ENGINE_FIELD(m_RiseFromBelly);
}

namespace engine {

// Right after all animators: out of the pose in which the figure lay.
static const AtPhase s_Ease(
    Phase::Animate, "ragdolls",
    [](float seconds) { UpdateList<Ragdoll>::Each([&](Ragdoll& ragdoll) { ragdoll.Ease(seconds); }); }, 100);

Ragdoll::Ragdoll() = default;
Ragdoll::~Ragdoll() = default;

void Ragdoll::OnObjectCreated() { m_Animator = FindComponent<Animator>(); }

/// Most figures never fall, so the bodies are created on first use.
const std::vector<RagdollPart>& Ragdoll::Parts() {
    // Without a human animator the list stays empty and Fall does nothing. New bodies are switched
    // off until the figure falls.
    if (m_Parts.empty() && m_Animator && m_Animator->IsHuman()) {
        m_Parts = CreateRagdollBodies(m_Animator, m_Mass);
        SwitchParts(false);
    }
    return m_Parts;
}

void Ragdoll::SwitchParts(bool isOn) {
    for (const RagdollPart& part : m_Parts) {
        if (!part.body) continue; // the limb was removed
        part.body->SetEnabled(isOn);
        if (part.collider) part.collider->SetEnabled(isOn);
        if (part.joint) part.joint->SetEnabled(isOn);
    }
}

void Ragdoll::OnObjectEnabled() { UpdateList<Ragdoll>::Add(*this); }

void Ragdoll::OnObjectDisabled() {
    UpdateList<Ragdoll>::Remove(*this);
    // Turns the animator and the figure's own colliders on again, so that a figure disabled while
    // limp does not come back half switched.
    if (IsLimp()) SetLimp(false);
    m_State = State::Animated;
}

Ref<Body> Ragdoll::Body(HumanBone bone) {
    const auto part = std::ranges::find(Parts(), bone, &RagdollPart::bone);
    return part == m_Parts.end() ? nullptr : part->body;
}

Vector3 Ragdoll::Velocity() const {
    return IsLimp() && m_Parts[0].body ? m_Parts[0].body->Velocity() : Vector3(); // the hips come first
}

bool Ragdoll::LiesOnBack() const {
    const Ref<engine::Sceneling> hips = m_Animator ? m_Animator->Bone(HumanBone::Hips) : nullptr;
    if (!hips) return false;
    const Skeleton& skeleton = *m_Animator->Skeleton();
    // The turn from rest to now, applied to forward, tells where the belly points: upwards means
    // lying on the back.
    return (hips->Rotation() * skeleton.RestRotation(skeleton.Find(HumanBone::Hips)).Inverse() * Vector3::Forward).y >
           0;
}

void Ragdoll::Fall(Vector3 velocity) {
    if (IsLimp() || Parts().empty()) return;
    const Ref<engine::Body> body = FindComponent<engine::Body>();
    // Read before SetLimp, which makes the body kinematic. Without a moving body the animator's
    // last step counts: 0.05 in 0.02 s is a speed of 2.5. The lower bound avoids dividing by zero
    // in a paused frame.
    velocity +=
        body && !body->IsKinematic() ? body->Velocity() : m_Animator->DeltaPosition() / std::max(Time::Delta(), 0.001f);
    SetLimp(true);
    for (const RagdollPart& part : m_Parts)
        if (part.body) part.body->SetVelocity(velocity);
}

/// Only the bones' bodies or only the figure's own are in the world.
void Ragdoll::SetLimp(bool isLimp) {
    m_State = isLimp ? State::Limp : State::Animated;
    if (m_Animator) m_Animator->SetEnabled(!isLimp);
    SwitchParts(isLimp);
    if (isLimp) {
        List<Ref<Collider>> own;
        Sceneling()->FindAll(own);
        // Colliders that were already off are not listed, so they stay off when the figure gets
        // up.
        m_Own.clear();
        for (const Ref<Collider>& collider : own)
            if (collider->IsEnabled()) m_Own.push_back(collider);
    }
    for (const Ref<Collider>& collider : m_Own)
        if (collider) collider->SetEnabled(!isLimp);
    if (const Ref<engine::Body> body = FindComponent<engine::Body>()) {
        // Saved only on the way down, because the next line overwrites the body's own setting.
        if (isLimp) m_WasKinematic = body->IsKinematic();
        body->SetKinematic(isLimp || m_WasKinematic);
    }
}

void Ragdoll::Rise(float seconds) {
    if (!IsLimp()) return;
    const auto bone = [&](HumanBone role) { return m_Animator->Bone(role); };
    const std::string& state = LiesOnBack() ? m_RiseFromBack : m_RiseFromBelly;
    m_Lying.clear();
    for (int role = 1; role < int(HumanBone::LastBone); ++role) // the hips have a place too
        if (const Ref<engine::Sceneling> object = bone(HumanBone(role)))
            m_Lying.push_back({object, TurnWay(object->LocalRotation())});
    // World places have to be read now: below, the animator poses the same bones anew.
    const Ref<engine::Sceneling> hips = bone(HumanBone::Hips), head = bone(HumanBone::Head);
    m_LyingHips = hips->Position();
    m_LyingTurn = hips->Rotation();
    const Vector3 lying = (head->Position() - hips->Position()).Flat();

    SetLimp(false);
    m_State = State::Rising;
    m_EaseSeconds = m_EaseLeft = std::max(seconds, 0.001f);
    if (m_Animator->HasState(state)) m_Animator->Play(state, -1, 0);
    // Poses the bones at once, since the lines below measure hips and head in the new pose.
    m_Animator->Evaluate(0);

    // The first pose of the clip is laid over the body, on the ground below it.
    const Ref<engine::Sceneling> figure = Sceneling();
    figure->SetEulerAngles(
        {0, figure->EulerAngles().y + SignedAngle((head->Position() - hips->Position()).Flat(), lying, Vector3::Up),
         0});
    // Measured after the turn, which swings the hips around the figure's origin.
    const Vector3 way = (m_LyingHips - hips->Position()).Flat();
    // Starts a little above the hips, in case they lie in the ground. Without a hit the figure
    // keeps its height.
    const RayHit ground = Physics::CastRay(m_LyingHips + Vector3::Up * 0.3f, Vector3::Down, 100,
                                           {.hitsTriggers = false, .without = figure});
    figure->SetPosition(
        {figure->Position().x + way.x, ground ? ground.point.y : figure->Position().y, figure->Position().z + way.z});
    // Lays the recorded pose over the new one right away, so the animated pose is not shown
    // unblended.
    Ease(0);
}

void Ragdoll::Ease(float seconds) {
    if (!IsRising()) return;
    m_EaseLeft -= seconds;
    if (m_EaseLeft <= 0) {
        m_State = State::Animated;
        return;
    }
    // Falls smoothly from 1 to 0: with half the time left the share is 0.5, with a quarter left
    // about 0.16.
    const float left = m_EaseLeft / m_EaseSeconds, share = left * left * (3 - 2 * left);
    for (Lying& each : m_Lying)
        if (each.bone) each.bone->SetLocalRotation(each.wayUp.At(1 - share, each.bone->LocalRotation()));
    // The hips are blended in world space, because Rise has moved the figure that carries them.
    if (const Ref<engine::Sceneling> hips = m_Animator->Bone(HumanBone::Hips))
        hips->SetPose(Lerp(hips->Position(), m_LyingHips, share), Slerp(hips->Rotation(), m_LyingTurn, share));
}

}
