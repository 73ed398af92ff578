#pragma once
#include "engine/scene/Sceneling.h"

namespace engine {

/// A snapshot of many world poses, for jobs to read while the objects move on.
class PoseSnapshot {
public:
    struct Pose {
        Matrix4 toWorld;
        Vector3 position;
        Quaternion rotation;
        bool isAlive = false; ///< else the rest is invalid
    };

    /// On the main thread, and not while jobs read the last one. Empty and destroyed references keep their places.
    void Take(std::span<const Ref<Sceneling>> objects) {
        m_Poses.resize(objects.size());
        for (size_t i = 0; i < objects.size(); ++i) {
            const Sceneling* object = objects[i].Get();
            m_Poses[i] = object ? Pose{object->ToWorld(), object->Position(), object->Rotation(), true} : Pose{};
        }
    }
    std::span<const Pose> Poses() const { return m_Poses; }

private:
    std::vector<Pose> m_Poses;
};

}
