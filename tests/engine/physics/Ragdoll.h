/*
 * Builds a jointed person from a table of capsules and measures how well it holds together. The
 * constructor walks the table once, hanging each bone on one made earlier, and notes for each
 * joint where it sits on the parent. Torn compares those notes with the current poses, and Fastest
 * tells how close the whole person is to rest.
 */
#pragma once
#include "Fixture.h"
#include "engine/physics/Joint.h"

/// A person of 11 bodies, each below the one it hangs on, standing on `feet`.
struct Ragdoll {
    Ragdoll(Vector3 feet, Quaternion rotation) {
        struct Part {
            const char* name;
            int parent;
            Vector3 joint, center;
            float radius, length;
            int axis;
            float mass, low, high, swing, other;
        };
        // Joints and centres are given for an upright person with the feet at the origin. A parent
        // must stand before its children, because its body is looked up in bones while the table
        // is being walked.
        const Part parts[] = {
            {"Hips", -1, {0, 0.95f, 0}, {0, 0.98f, 0}, 0.13f, 0.32f, 0, 12, 0, 0, 0, 0},
            {"Chest", 0, {0, 1.1f, 0}, {0, 1.3f, 0}, 0.15f, 0.45f, 1, 20, -20, 30, 15, 15},
            {"Head", 1, {0, 1.55f, 0}, {0, 1.67f, 0}, 0.1f, 0.25f, 1, 5, -30, 30, 30, 20},
            {"LeftArm", 1, {-0.2f, 1.45f, 0}, {-0.35f, 1.45f, 0}, 0.05f, 0.3f, 0, 2.5f, -60, 60, 70, 70},
            {"LeftForearm", 3, {-0.5f, 1.45f, 0}, {-0.65f, 1.45f, 0}, 0.045f, 0.3f, 0, 2, 0, 130, 3, 3},
            {"RightArm", 1, {0.2f, 1.45f, 0}, {0.35f, 1.45f, 0}, 0.05f, 0.3f, 0, 2.5f, -60, 60, 70, 70},
            {"RightForearm", 5, {0.5f, 1.45f, 0}, {0.65f, 1.45f, 0}, 0.045f, 0.3f, 0, 2, -130, 0, 3, 3},
            {"LeftThigh", 0, {-0.1f, 0.9f, 0}, {-0.1f, 0.7f, 0}, 0.07f, 0.42f, 1, 7, -70, 20, 25, 25},
            {"LeftShin", 7, {-0.1f, 0.48f, 0}, {-0.1f, 0.25f, 0}, 0.05f, 0.44f, 1, 4, 0, 100, 3, 3},
            {"RightThigh", 0, {0.1f, 0.9f, 0}, {0.1f, 0.7f, 0}, 0.07f, 0.42f, 1, 7, -70, 20, 25, 25},
            {"RightShin", 9, {0.1f, 0.48f, 0}, {0.1f, 0.25f, 0}, 0.05f, 0.44f, 1, 4, 0, 100, 3, 3},
        };
        for (const Part& part : parts) {
            const Ref<Sceneling> bone =
                Sceneling::Create(part.name, part.parent < 0 ? nullptr : bones[part.parent]->Sceneling());
            // The bone's origin is its joint, not its middle. The capsule is shifted by center -
            // joint to make up for that.
            bone->SetPose(feet + rotation * part.joint, rotation);
            const Ref<Body> body = bone->AddComponent<Body>();
            body->SetMass(part.mass);
            body->SetDrag(1);
            body->SetAngularDrag(1);
            const Ref<CapsuleCollider> skin = bone->AddComponent<CapsuleCollider>();
            skin->SetRadius(part.radius);
            skin->SetHeight(part.length);
            skin->SetAxis(part.axis);
            skin->SetCenter(part.center - part.joint);
            if (part.parent >= 0) {
                const Ref<CharacterJoint> joint = bone->AddComponent<CharacterJoint>();
                joint->SetConnectedBody(bones[part.parent]);
                // The forearms are picked out by their mass, as the only parts of exactly 2 kg, so
                // a new mass in the table also changes which joints bend about the upright axis.
                // Their ranges mirror each other: 0 to 130 on the left, -130 to 0 on the right.
                if (part.mass == 2) joint->SetAxis(Vector3::Up, Vector3::Right); // elbows are hinges
                joint->SetLimits(part.low, part.high, part.swing, part.other);
                // All bones start with the same rotation, so the difference of two table positions
                // is already in the parent's own frame. For the chest it is 1.1 - 0.95 = 0.15
                // upwards.
                anchors.push_back(part.joint - parts[part.parent].joint);
                parents.push_back(part.parent);
            }
            bones.push_back(body);
        }
    }
    /// The widest gap in a joint, metres.
    float Torn() const {
        float most = 0;
        for (size_t i = 0; i < anchors.size(); ++i) {
            const Body& parent = *bones[parents[i]];
            // The hips have no joint, so anchors[i] and parents[i] belong to bones[i + 1].
            most =
                std::max(most, Distance(bones[i + 1]->Position(), parent.Position() + parent.Rotation() * anchors[i]));
        }
        return most;
    }
    float Fastest() const {
        float most = 0;
        // Only linear speed counts; a bone spinning on the spot would pass as still.
        for (const Ref<Body>& bone : bones) most = std::max(most, bone->Velocity().Length());
        return most;
    }

    std::vector<Ref<Body>> bones;
    std::vector<Vector3> anchors;
    std::vector<int> parents;
};
