/*
 * Builds the bodies, colliders and joints of a ragdoll from a table of limbs. The figure is first
 * put into its rest rotations, in which lengths are measured and joint axes are converted, and
 * gets its former rotations back at the end. Limbs are made in the order of the table, so a joint
 * finds the body of its parent among the parts already made. Limbs whose bone is missing are left
 * out.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/Ragdoll.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"

namespace engine {
namespace {

using Bone = HumanBone;

/// Angles are degrees from the pose at rest, arms stretched to the sides. The first pair turns about `axis`.
struct Shape {
    // LastBone stands for no end; the head needs none, as its sphere is sized by the radius alone.
    Bone bone, end; ///< reaches from one to the other
    // Has to come earlier in the table, or the limb gets no joint. The hips name LastBone, which
    // no part has.
    Bone parent;
    float radius; ///< share of the figure's height
    float mass;   ///< share of the figure's mass
    // In the figure's directions; they are turned into the bone's own when the joint is made.
    Vector3 axis, swingAxis;
    float low, high, swing, otherSwing;
};

// The masses add up to 1, so the parts together weigh the mass asked for. Elbows share one axis
// but have mirrored limits, since the arms point to opposite sides.
constexpr Shape Shapes[] = {
    {Bone::Hips, Bone::Spine, Bone::LastBone, 0.085f, 0.17f, {}, {}, 0, 0, 0, 0},
    {Bone::Spine, Bone::Neck, Bone::Hips, 0.085f, 0.3f, Vector3::Right, Vector3::Up, -20, 45, 20, 20},
    {Bone::Head, Bone::LastBone, Bone::Spine, 0.065f, 0.07f, Vector3::Right, Vector3::Up, -35, 35, 50, 25},
    {Bone::LeftUpperArm, Bone::LeftLowerArm, Bone::Spine, 0.028f, 0.03f, Vector3::Right, Vector3::Up, -45, 45, 75, 85},
    {Bone::RightUpperArm, Bone::RightLowerArm, Bone::Spine, 0.028f, 0.03f, Vector3::Right, Vector3::Up, -45, 45, 75,
     85},
    {Bone::LeftLowerArm, Bone::LeftHand, Bone::LeftUpperArm, 0.024f, 0.025f, Vector3::Up, Vector3::Forward, 0, 135, 5,
     5},
    {Bone::RightLowerArm, Bone::RightHand, Bone::RightUpperArm, 0.024f, 0.025f, Vector3::Up, Vector3::Forward, -135, 0,
     5, 5},
    {Bone::LeftUpperLeg, Bone::LeftLowerLeg, Bone::Hips, 0.042f, 0.105f, Vector3::Right, Vector3::Up, -100, 20, 20, 35},
    {Bone::RightUpperLeg, Bone::RightLowerLeg, Bone::Hips, 0.042f, 0.105f, Vector3::Right, Vector3::Up, -100, 20, 20,
     35},
    {Bone::LeftLowerLeg, Bone::LeftFoot, Bone::LeftUpperLeg, 0.032f, 0.07f, Vector3::Right, Vector3::Up, 0, 130, 5, 5},
    {Bone::RightLowerLeg, Bone::RightFoot, Bone::RightUpperLeg, 0.032f, 0.07f, Vector3::Right, Vector3::Up, 0, 130, 5,
     5},
};

/// `way` leads to where the part ends, in the bone's own axes.
Ref<Collider> MakeCollider(const Sceneling& figure, Sceneling& bone, Bone role, Vector3 way, float radius) {
    if (role == Bone::Head) {
        const Ref<SphereCollider> sphere = bone.AddComponent<SphereCollider>();
        sphere->SetRadius(radius);
        // One radius up from the bone, so the sphere begins where the neck ends.
        sphere->SetCenter(bone.DirectionToLocal(figure.Up()) * radius);
        return sphere;
    }
    // The bone's axis closest to the limb's direction: (0.1, -0.4, 0.05) gives 1, which is y.
    const int axis = std::abs(way.x) > std::abs(way.y)   ? std::abs(way.x) > std::abs(way.z) ? 0 : 2
                     : std::abs(way.y) > std::abs(way.z) ? 1
                                                         : 2;
    if (role == Bone::Hips || role == Bone::Spine) { // the trunk is broader than deep
        const Ref<BoxCollider> box = bone.AddComponent<BoxCollider>();
        // The hips' box also reaches one radius below the bone.
        const float below = role == Bone::Hips ? radius : 0;
        const Vector3 broad = bone.DirectionToLocal(figure.Right());
        Vector3 size = Vector3::One * (radius * 1.4f);
        // The bone's axes may point anywhere, so each gets breadth by how far it runs along the
        // figure's right: a radius of 0.1 gives 0.21 across and 0.14 in depth.
        for (int i = 0; i < 3; ++i) size[i] = std::lerp(size[i], radius * 2.1f, std::abs(broad[i]));
        // Comes after the loop, as it replaces the value along the limb.
        size[axis] = way.Length() + below;
        box->SetSize(size);
        // Halfway between both ends: with 0.1 above and 0.15 below the bone, the box is 0.25 long
        // and centred 0.025 below it.
        box->SetCenter((way - way.Unit() * below) * 0.5f);
        return box;
    }
    // Hands and feet have no bodies: the part before them is longer.
    const bool isArm = role == Bone::LeftLowerArm || role == Bone::RightLowerArm,
               isLeg = role == Bone::LeftLowerLeg || role == Bone::RightLowerLeg;
    const float length = way.Length() * (isArm ? 1.5f : isLeg ? 1.15f : 1);
    const Ref<CapsuleCollider> capsule = bone.AddComponent<CapsuleCollider>();
    capsule->SetRadius(radius);
    // A capsule cannot be shorter than its two round ends, so a very short limb becomes a sphere.
    capsule->SetHeight(std::max(length, 2 * radius));
    capsule->SetAxis(axis);
    // Half the length along the limb, so that the capsule starts at the joint.
    capsule->SetCenter(way.Unit() * (length / 2));
    return capsule;
}

}

/// The joints take the pose in which they are made as straight, so the figure stands at rest meanwhile.
std::vector<RagdollPart> CreateRagdollBodies(const Ref<Animator>& figure, float mass) {
    const Skeleton& skeleton = *figure->Skeleton();
    const auto bone = [&](Bone role) { return figure->Bone(role); };
    const Sceneling& root = *figure->Sceneling();
    std::vector<RagdollPart> parts;
    std::vector<std::pair<Ref<Sceneling>, Quaternion>> before;
    for (int role = 0; role < int(Bone::LastBone); ++role)
        if (const Ref<Sceneling> object = bone(Bone(role))) {
            // Noted before it is overwritten, for the way back at the end.
            before.emplace_back(object, object->LocalRotation());
            object->SetLocalRotation(skeleton.Bones()[skeleton.Find(Bone(role))].rotation);
        }

    // The head bone sits below the crown, hence the addition: a bone at 1.5 makes a height of
    // 1.68.
    const float height = skeleton.RestPosition(skeleton.Find(Bone::Head)).y * 1.12f;
    for (const Shape& limb : Shapes) {
        const Ref<Sceneling> object = bone(limb.bone), end = bone(limb.end);
        if (!object) continue;
        if (const Ref<Body> known =
                object->FindComponent<Body>()) { // from content, or in a copy of a figure that fell before
            // Listed like a new part, so that limbs further down can be joined to it. Its mass and
            // joint are left as they are.
            parts.push_back(
                {limb.bone, known, object->FindComponent<Collider>(), object->FindComponent<CharacterJoint>()});
            continue;
        }
        const Vector3 way = end ? object->PointToLocal(end->Position()) : Vector3();
        RagdollPart part{limb.bone,
                         object->AddComponent<Body>(),
                         MakeCollider(root, *object, limb.bone, way, limb.radius * height),
                         {}};
        part.body->SetMass(mass * limb.mass);
        part.body->SetAngularDrag(0.5f);
        // Without a parent part, as at the hips, the body stays free.
        if (const auto parent = std::ranges::find(parts, limb.parent, &RagdollPart::bone); parent != parts.end()) {
            const auto own = [&](Vector3 axis) { return object->DirectionToLocal(root.DirectionToWorld(axis)); };
            part.joint = object->AddComponent<CharacterJoint>();
            part.joint->SetConnectedBody(parent->body);
            part.joint->SetAxis(own(limb.axis), own(limb.swingAxis));
            part.joint->SetLimits(limb.low, limb.high, limb.swing, limb.otherSwing);
        }
        parts.push_back(part);
    }
    // Only after all joints are made, since they take the present pose as straight.
    for (const auto& [object, rotation] : before) object->SetLocalRotation(rotation);
    return parts;
}

}
