#pragma once
#include "engine/animation/Clip.h"

namespace engine {

/// Local poses of all bones. Translations and scales are relative to the bind pose.
struct Pose {
    std::vector<Quaternion> rotations;
    std::vector<Vector3> offsets, growths;

    void Clear(size_t bones) {
        rotations.assign(bones, {0, 0, 0, 0});
        offsets.assign(bones, {});
        growths.assign(bones, {});
    }
    /// Call after adding clips whose weights may not sum to 1.
    void Normalize(float sum);
};

/// A clip retargeted to one skeleton, in the layout that is sampled each frame.
struct RetargetedClip {
    const Clip* clip;
    int frameCount, boneCount;
    std::vector<RotationKey> rotations; ///< frame * boneCount + bone; neighbouring frames lie in the same hemisphere
    std::vector<int> movedBones, scaledBones;
    std::vector<Vector3> offsets, growths; ///< frame * movedBones.size() + index in that list
    std::vector<Quaternion> rootRotations; ///< empty without root motion
    std::vector<Vector3> rootPositions;

    struct Root {
        Vector3 position;
        Quaternion rotation;
    };
    /// Root motion between two normalized times; the integer part counts loops.
    Root Travel(double from, double to) const;
    /// Accumulates the pose at a normalized time.
    void AddTo(Pose& pose, float at, float share) const;

    /// Built on first use and cached in the clip.
    static const RetargetedClip& For(const Clip& clip, const Skeleton& skeleton);

private:
    Root RootAt(float at) const;
};

/// The bone that carries the root motion.
inline constexpr std::string_view RootBone = "Root";

}
