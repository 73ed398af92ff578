#pragma once
#include "engine/animation/Clip.h"

namespace engine {

/// Poses of all bones relative to their parents. Places and sizes are differences from the skeleton at rest.
struct Pose {
    std::vector<Quaternion> rotations;
    std::vector<Vector3> offsets, growths;

    void Clear(size_t bones) {
        rotations.assign(bones, {0, 0, 0, 0});
        offsets.assign(bones, {});
        growths.assign(bones, {});
    }
    /// After clips were added with shares that need not sum up to 1.
    void Normalize(float sum);
};

/// A clip laid out for one skeleton, on which the figure may have other proportions: what is read each frame.
struct FittedClip {
    const Clip* clip;
    int frameCount, boneCount;
    std::vector<Quaternion> rotations; ///< frame * boneCount + bone, neighbouring frames on one side
    std::vector<int> movedBones, scaledBones;
    std::vector<Vector3> offsets, growths; ///< frame * movedBones.size() + place in that list
    std::vector<Quaternion> rootRotations; ///< empty when the figure stays where it is
    std::vector<Vector3> rootPositions;

    struct Root {
        Vector3 position;
        Quaternion rotation;
    };
    /// How the root travels between two shares of the length; whole numbers count loops.
    Root Travel(double from, double to) const;
    /// Adds the pose at a share of the length.
    void AddTo(Pose& pose, float at, float share) const;

    /// Made when first needed and kept with the clip.
    static const FittedClip& For(const Clip& clip, const Skeleton& skeleton);

private:
    Root RootAt(float at) const;
};

/// The bone that carries the figure's way through the world.
inline constexpr std::string_view RootBone = "Root";

}
