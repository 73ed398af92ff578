#pragma once
#include "engine/animation/RetargetedClip.h"
#include "engine/scene/Sceneling.h"

namespace engine {

/// The bones of a skeleton as scene objects.
class Rig {
public:
    /// Finds them by name below `root`; missing ones are left out.
    Rig(const Held<engine::Skeleton>& skeleton, const Sceneling& root);

    const engine::Skeleton& Skeleton() const { return *m_Skeleton; }
    size_t Count() const { return m_Objects.size(); }
    Sceneling* Bone(int bone) const { return bone < 0 ? nullptr : m_Objects[bone].Get(); }
    Sceneling* Bone(HumanBone role) const { return Bone(m_Skeleton->Find(role)); }

    /// Accumulates the clip's pose. `at` is normalized time; the integer part counts loops.
    void Add(Pose& pose, const Clip& clip, double at, float share, BlendSigns& signs);
    void Write(const Pose& pose);

private:
    void Find(const Sceneling& parent);

    Held<engine::Skeleton> m_Skeleton;
    std::vector<Ref<Sceneling>> m_Objects;
    std::vector<char> m_IsMoved,
        m_IsScaled; ///< once a clip has translated or scaled a bone, every pose writes that channel
};

}
