/*
 * Turns bones directly in world space: ReachLimb solves a limb of two bones as a triangle and
 * turns first the upper, then the lower bone, while AimBone applies part of one turn.
 */
#include "engine/animation/Reach.h"

namespace engine {

void ReachLimb(Sceneling& upper, Sceneling& lower, Sceneling& end, Vector3 target, Vector3 pole) {
    const Vector3 root = upper.Position(), joint = lower.Position(), tip = end.Position();
    const Quaternion tipRotation = end.Rotation();
    const float upperLength = Distance(root, joint), lowerLength = Distance(joint, tip),
                whole = upperLength + lowerLength;
    const Vector3 aim = target - root, way = aim.Unit();
    // Without lengths or a direction there is no triangle, so the limb stays as it is.
    if (upperLength < 1e-4f || lowerLength < 1e-4f || way == Vector3::Zero) return;

    // The joint lies off the line from root to target, on the side where it is now.
    const float reach = Clamp(aim.Length(), std::abs(upperLength - lowerLength) + 1e-3f * whole, whole * 0.9999f);
    Vector3 side = ProjectOnPlane(joint - root, (tip - root).Unit());
    // A nearly straight limb has no clear bend, so the pole decides.
    if (side.Length() < 0.02f * whole) side += pole.Unit() * (0.02f * whole);
    side = ProjectOnPlane(Quaternion::FromTo(tip - root, aim) * side, way).Unit();
    // By the law of cosines: lengths of 0.5 and a reach of 0.8 put the joint 0.4 along and 0.3
    // aside.
    const float along = (upperLength * upperLength + reach * reach - lowerLength * lowerLength) / (2 * reach);
    const Vector3 newJoint =
        root + way * along + side * std::sqrt(std::max(upperLength * upperLength - along * along, 0.0f));

    upper.SetRotation(Quaternion::FromTo(joint - root, newJoint - root) * upper.Rotation());
    // Positions are read again, as turning the upper bone moved both.
    lower.SetRotation(Quaternion::FromTo(end.Position() - lower.Position(), root + way * reach - newJoint) *
                      lower.Rotation());
    end.SetRotation(tipRotation);
}

void AimBone(Sceneling& bone, Vector3 forward, Vector3 aim, float share) {
    if (share <= 0) return;
    const Quaternion turn = Quaternion::Look(aim) * Quaternion::Look(forward).Inverse();
    bone.SetRotation(Slerp(Quaternion::Identity, turn, share) * bone.Rotation());
}

}
