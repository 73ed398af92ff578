#include "engine/animation/Ragdoll.h"
#include "engine/animation/Animator.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Physics.h"

ENGINE_DESCRIBE(engine::Ragdoll) {
    type.Field("m_Mass", &Ragdoll::m_Mass);
    type.Field("m_RiseFromBack", &Ragdoll::m_RiseFromBack);
    type.Field("m_RiseFromBelly", &Ragdoll::m_RiseFromBelly);
}

namespace engine {
namespace {

using Bone = HumanBone;

/// Angles are degrees from the pose at rest, arms stretched to the sides. The first pair turns about `axis`.
struct Shape {
    Bone bone, end;          ///< reaches from one to the other
    Bone parent;
    float radius;            ///< share of the figure's height
    float mass;              ///< share of the figure's mass
    Vector3 axis, swingAxis;
    float low, high, swing, otherSwing;
};

constexpr Shape Shapes[] = {
    {Bone::Hips, Bone::Spine, Bone::LastBone, 0.085f, 0.17f, {}, {}, 0, 0, 0, 0},
    {Bone::Spine, Bone::Neck, Bone::Hips, 0.085f, 0.3f, Vector3::Right, Vector3::Up, -20, 45, 20, 20},
    {Bone::Head, Bone::LastBone, Bone::Spine, 0.065f, 0.07f, Vector3::Right, Vector3::Up, -35, 35, 50, 25},
    {Bone::LeftUpperArm, Bone::LeftLowerArm, Bone::Spine, 0.028f, 0.03f, Vector3::Right, Vector3::Up, -45, 45, 75, 85},
    {Bone::RightUpperArm, Bone::RightLowerArm, Bone::Spine, 0.028f, 0.03f, Vector3::Right, Vector3::Up, -45, 45, 75, 85},
    {Bone::LeftLowerArm, Bone::LeftHand, Bone::LeftUpperArm, 0.024f, 0.025f, Vector3::Up, Vector3::Forward, 0, 135, 5, 5},
    {Bone::RightLowerArm, Bone::RightHand, Bone::RightUpperArm, 0.024f, 0.025f, Vector3::Up, Vector3::Forward, -135, 0, 5, 5},
    {Bone::LeftUpperLeg, Bone::LeftLowerLeg, Bone::Hips, 0.042f, 0.105f, Vector3::Right, Vector3::Up, -100, 20, 20, 35},
    {Bone::RightUpperLeg, Bone::RightLowerLeg, Bone::Hips, 0.042f, 0.105f, Vector3::Right, Vector3::Up, -100, 20, 20, 35},
    {Bone::LeftLowerLeg, Bone::LeftFoot, Bone::LeftUpperLeg, 0.032f, 0.07f, Vector3::Right, Vector3::Up, 0, 130, 5, 5},
    {Bone::RightLowerLeg, Bone::RightFoot, Bone::RightUpperLeg, 0.032f, 0.07f, Vector3::Right, Vector3::Up, 0, 130, 5, 5},
};

}

/// Those that ease out of the pose in which they lay, right after all animators.
class Ragdolls {
public:
    static inline std::vector<Ragdoll*> All;
    static void Run(float seconds) {
        for (size_t i = 0; i < All.size(); ++i)
            if (All[i] && All[i]->IsRising()) All[i]->Ease(seconds);
        std::erase(All, nullptr);
    }
};

static const AtPhase s_Ease(Phase::Animate, "ragdolls", [](float seconds) { Ragdolls::Run(seconds); }, 100);

Ragdoll::Ragdoll() = default;
Ragdoll::~Ragdoll() = default;

void Ragdoll::OnObjectCreated() {
    m_Animator = FindComponent<Animator>();
    if (m_Animator && m_Animator->IsHuman()) Build();
}

void Ragdoll::OnObjectEnabled() { Ragdolls::All.push_back(this); }

void Ragdoll::OnObjectDisabled() {
    *std::ranges::find(Ragdolls::All, this) = nullptr;
    if (IsLimp()) SetLimp(false);
    m_State = State::Animated;
}

Ref<Body> Ragdoll::Body(HumanBone bone) const {
    const Ref<engine::Sceneling> object = m_Animator ? m_Animator->Bone(bone) : nullptr;
    return object ? object->FindComponent<engine::Body>() : nullptr;
}

Vector3 Ragdoll::Velocity() const {
    const Ref<engine::Body> hips = Body(HumanBone::Hips);
    return hips ? hips->Velocity() : Vector3();
}

bool Ragdoll::LiesOnBack() const {
    const Ref<engine::Sceneling> hips = m_Animator ? m_Animator->Bone(HumanBone::Hips) : nullptr;
    if (!hips) return false;
    const Skeleton& skeleton = *m_Animator->Skeleton();
    return (hips->Rotation() * skeleton.RestRotation(skeleton.Find(HumanBone::Hips)).Inverse() * Vector3::Forward).y > 0;
}

void Ragdoll::Fall(Vector3 velocity) {
    if (IsLimp() || m_Parts.empty()) return;
    const Ref<engine::Body> body = FindComponent<engine::Body>();
    velocity += body && !body->IsKinematic() ? body->Velocity() : m_Animator->DeltaPosition() / std::max(Time::Delta(), 0.001f);
    SetLimp(true);
    for (const Part& part : m_Parts) part.body->SetVelocity(velocity);
}

/// Only the bones' bodies or only the figure's own are in the world.
void Ragdoll::SetLimp(bool isLimp) {
    m_State = isLimp ? State::Limp : State::Animated;
    if (m_Animator) m_Animator->SetEnabled(!isLimp);
    for (const Part& part : m_Parts) {
        if (!part.body) continue;   // a limb was taken away
        part.body->SetEnabled(isLimp);
        part.collider->SetEnabled(isLimp);
        if (part.joint) part.joint->SetEnabled(isLimp);
    }
    if (isLimp) {
        List<Ref<Collider>> own;
        Sceneling()->FindAll(own);
        m_Own.clear();
        for (const Ref<Collider>& collider : own)
            if (collider->IsEnabled()) m_Own.push_back(collider);
    }
    for (const Ref<Collider>& collider : m_Own)
        if (collider) collider->SetEnabled(!isLimp);
    if (const Ref<engine::Body> body = FindComponent<engine::Body>()) {
        if (isLimp) m_WasKinematic = body->IsKinematic();
        body->SetKinematic(isLimp || m_WasKinematic);
    }
}

void Ragdoll::Rise(float seconds) {
    if (!IsLimp()) return;
    const auto bone = [&](HumanBone role) { return m_Animator->Bone(role); };
    const std::string& state = LiesOnBack() ? m_RiseFromBack : m_RiseFromBelly;
    m_Lying.clear();
    for (int role = 1; role < int(HumanBone::LastBone); ++role)   // the hips have a place too
        if (const Ref<engine::Sceneling> object = bone(HumanBone(role))) m_Lying.push_back({object, object->LocalRotation()});
    const Ref<engine::Sceneling> hips = bone(HumanBone::Hips), head = bone(HumanBone::Head);
    m_LyingHips = hips->Position();
    m_LyingTurn = hips->Rotation();
    const Vector3 lying = (head->Position() - hips->Position()).Flat();

    SetLimp(false);
    m_State = State::Rising;
    m_EaseSeconds = m_EaseLeft = std::max(seconds, 0.001f);
    if (m_Animator->HasState(state)) m_Animator->Play(state, -1, 0);
    m_Animator->Evaluate(0);

    // The first pose of the clip is laid over the body, on the ground below it.
    const Ref<engine::Sceneling> figure = Sceneling();
    figure->SetEulerAngles({0, figure->EulerAngles().y + SignedAngle((head->Position() - hips->Position()).Flat(), lying, Vector3::Up), 0});
    const Vector3 way = (m_LyingHips - hips->Position()).Flat();
    const RayHit ground = Physics::CastRay(m_LyingHips + Vector3::Up * 0.3f, Vector3::Down, 100, {.hitsTriggers = false, .without = figure});
    figure->SetPosition({figure->Position().x + way.x, ground ? ground.point.y : figure->Position().y, figure->Position().z + way.z});
    Ease(0);
}

void Ragdoll::Ease(float seconds) {
    m_EaseLeft -= seconds;
    if (m_EaseLeft <= 0) {
        m_State = State::Animated;
        return;
    }
    const float left = m_EaseLeft / m_EaseSeconds, share = left * left * (3 - 2 * left);
    for (const Lying& each : m_Lying)
        if (each.bone) each.bone->SetLocalRotation(Slerp(each.bone->LocalRotation(), each.rotation, share));
    if (const Ref<engine::Sceneling> hips = m_Animator->Bone(HumanBone::Hips))
        hips->SetPose(Lerp(hips->Position(), m_LyingHips, share), Slerp(hips->Rotation(), m_LyingTurn, share));
}

/// The joints take the pose in which they are made as straight, so the figure stands at rest meanwhile.
void Ragdoll::Build() {
    const Skeleton& skeleton = *m_Animator->Skeleton();
    const auto bone = [&](Bone role) { return m_Animator->Bone(role); };
    std::vector<std::pair<Ref<engine::Sceneling>, Quaternion>> before;
    for (int role = 0; role < int(Bone::LastBone); ++role)
        if (const Ref<engine::Sceneling> object = bone(Bone(role))) {
            before.emplace_back(object, object->LocalRotation());
            object->SetLocalRotation(skeleton.Bones()[skeleton.Find(Bone(role))].rotation);
        }

    const float height = skeleton.RestPosition(skeleton.Find(Bone::Head)).y * 1.12f;
    for (const Shape& limb : Shapes) {
        const Ref<engine::Sceneling> object = bone(limb.bone), end = bone(limb.end);
        if (!object) continue;
        Part part{object->AddComponent<engine::Body>(), MakeCollider(*object, limb.bone, end ? object->PointToLocal(end->Position()) : Vector3(), limb.radius * height), {}};
        part.body->SetMass(m_Mass * limb.mass);
        part.body->SetAngularDrag(0.5f);
        if (const Ref<engine::Body> parent = limb.parent == Bone::LastBone ? nullptr : Body(limb.parent)) {
            const auto own = [&](Vector3 axis) { return object->DirectionToLocal(Sceneling()->DirectionToWorld(axis)); };
            part.joint = object->AddComponent<CharacterJoint>();
            part.joint->SetConnectedBody(parent);
            part.joint->SetAxis(own(limb.axis), own(limb.swingAxis));
            part.joint->SetLimits(limb.low, limb.high, limb.swing, limb.otherSwing);
        }
        m_Parts.push_back(part);
    }
    for (const auto& [object, rotation] : before) object->SetLocalRotation(rotation);
    SetLimp(false);
}

/// `way` leads to where the part ends, in the bone's own axes.
Ref<Collider> Ragdoll::MakeCollider(engine::Sceneling& bone, HumanBone role, Vector3 way, float radius) const {
    if (role == Bone::Head) {
        const Ref<SphereCollider> sphere = bone.AddComponent<SphereCollider>();
        sphere->SetRadius(radius);
        sphere->SetCenter(bone.DirectionToLocal(Sceneling()->Up()) * radius);
        return sphere;
    }
    const int axis = std::abs(way.x) > std::abs(way.y) ? std::abs(way.x) > std::abs(way.z) ? 0 : 2 : std::abs(way.y) > std::abs(way.z) ? 1 : 2;
    if (role == Bone::Hips || role == Bone::Spine) {   // the trunk is broader than deep
        const Ref<BoxCollider> box = bone.AddComponent<BoxCollider>();
        const float below = role == Bone::Hips ? radius : 0;
        const Vector3 broad = bone.DirectionToLocal(Sceneling()->Right());
        Vector3 size = Vector3::One * (radius * 1.4f);
        for (int i = 0; i < 3; ++i) size[i] = std::lerp(size[i], radius * 2.1f, std::abs(broad[i]));
        size[axis] = way.Length() + below;
        box->SetSize(size);
        box->SetCenter((way - way.Unit() * below) * 0.5f);
        return box;
    }
    // Hands and feet have no bodies: the part before them is longer.
    const bool isArm = role == Bone::LeftLowerArm || role == Bone::RightLowerArm, isLeg = role == Bone::LeftLowerLeg || role == Bone::RightLowerLeg;
    const float length = way.Length() * (isArm ? 1.5f : isLeg ? 1.15f : 1);
    const Ref<CapsuleCollider> capsule = bone.AddComponent<CapsuleCollider>();
    capsule->SetRadius(radius);
    capsule->SetHeight(std::max(length, 2 * radius));
    capsule->SetAxis(axis);
    capsule->SetCenter(way.Unit() * (length / 2));
    return capsule;
}

}
