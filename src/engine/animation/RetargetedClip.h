#pragma once
#include "engine/animation/Clip.h"
#include <bitset>

namespace engine {

/// The signs with which a pose's rotations are added to others. A quaternion and its negative are the same rotation,
/// but blend in opposite directions. The shorter one is chosen at first and kept; otherwise an arm that goes round in
/// circles would leap to the other side each time it passes the far point.
struct BlendSigns {
    static constexpr size_t Kept = 128; ///< bones; further ones take the shorter direction each time
    std::bitset<Kept> isNegative;
    bool isChosen = false;
};

/// Local poses of all bones. Translations and scales are relative to the bind pose.
struct Pose {
    std::vector<Quaternion> rotations;
    std::vector<Vector3> offsets, growths;
    float weight = 0; ///< of all that has been added

    void Clear(size_t bones) {
        rotations.assign(bones, {0, 0, 0, 0});
        offsets.assign(bones, {});
        growths.assign(bones, {});
        weight = 0;
    }
    void Add(const Pose& other, BlendSigns& signs);
    void Scale(float share);
    /// Call after adding, whatever the weights sum to.
    void Normalize();
};

/// A clip retargeted to one skeleton, in the layout that is sampled each frame.
struct RetargetedClip {
    const Clip* clip;
    int frameCount, boneCount;
    std::vector<RotationKey> rotations; ///< frame * boneCount + bone; neighbouring frames lie in the same hemisphere
    bool hasOddLoops =
        false; ///< some bone turns full circle, so keys for every second loop follow, with its sign changed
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
    /// Accumulates the pose at a normalized time; the integer part counts loops.
    void AddTo(Pose& pose, double at, float share, BlendSigns& signs) const;

    /// Built on first use and cached in the clip.
    static const RetargetedClip& For(const Clip& clip, const Skeleton& skeleton);

private:
    Root RootAt(float at) const;
};

/// The bone that carries the root motion.
inline constexpr std::string_view RootBone = "Root";

}
