#pragma once
#include "engine/animation/FittedClip.h"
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

    /// Adds the clip's pose. `at` is a share of its length, whose whole numbers count loops.
    void Add(Pose& pose, const Clip& clip, double at, float share);
    void Write(const Pose& pose);

private:
    void Find(const Sceneling& parent);

    Held<engine::Skeleton> m_Skeleton;
    std::vector<Ref<Sceneling>> m_Objects;
    std::vector<char> m_IsMoved, m_IsScaled; ///< a clip did it, so from now on each pose says where they are
};

}
