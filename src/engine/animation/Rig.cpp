/*
 * Ties a skeleton's bones to scene objects once, then carries poses onto them. Add accumulates one
 * clip at a time into a caller's pose and notes which bones that clip moves or scales; Write
 * copies the finished pose to the objects. The notes outlive the pose and decide whether Write
 * touches a bone's position and scale.
 */
#include "engine/animation/Rig.h"
#include "engine/animation/Animator.h"

namespace engine {

Rig::Rig(const Held<engine::Skeleton>& skeleton, const Sceneling& root)
    : m_Skeleton(skeleton),
      m_Objects(skeleton->Bones().size()),
      m_IsMoved(m_Objects.size()),
      m_IsScaled(m_Objects.size()) {
    Find(root);
}

void Rig::Find(const Sceneling& parent) {
    for (int i = 0; i < parent.ChildCount(); ++i) {
        const Ref<Sceneling> child = parent.Child(i);
        if (child->FindComponent<Animator>()) continue; // a rider or a pair of wings has bones of its own
        // The search is depth first, so of several objects with one name the first met keeps the
        // bone.
        if (const int bone = m_Skeleton->Find(child->Name()); bone >= 0 && !m_Objects[bone]) m_Objects[bone] = child;
        Find(*child);
    }
}

void Rig::Add(Pose& pose, const Clip& clip, double at, float share, BlendSigns& signs) {
    const RetargetedClip& fitted = RetargetedClip::For(clip, *m_Skeleton);
    fitted.AddTo(pose, at, share, signs);
    for (int bone : fitted.movedBones) m_IsMoved[bone] = true;
    for (int bone : fitted.scaledBones) m_IsScaled[bone] = true;
}

void Rig::Write(const Pose& pose) {
    for (size_t i = 0; i < m_Objects.size(); ++i) {
        Sceneling* object = m_Objects[i].Get();
        if (!object) continue;
        if (!m_IsMoved[i] && !m_IsScaled[i]) {
            object->SetLocalRotation(pose.rotations[i]); // position and scale are left to code that moves the bone
            continue;
        }
        const engine::Skeleton::Bone& rest = m_Skeleton->Bones()[i];
        // Offsets and growths are relative to the bind pose, so it is added back here.
        object->SetLocalPose(m_IsMoved[i] ? rest.position + pose.offsets[i] : object->LocalPosition(),
                             pose.rotations[i], m_IsScaled[i] ? rest.scale + pose.growths[i] : object->LocalScale());
    }
}

}
