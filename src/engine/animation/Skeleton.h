#pragma once
#include "engine/assets/Asset.h"
#include "engine/math/Rotation.h"

namespace engine {

/// Humanoid bones; they are found by these names.
enum class HumanBone : uint8_t {
    Hips,
    LeftUpperLeg,
    RightUpperLeg,
    LeftLowerLeg,
    RightLowerLeg,
    LeftFoot,
    RightFoot,
    Spine,
    Chest,
    Neck,
    Head,
    LeftShoulder,
    RightShoulder,
    LeftUpperArm,
    RightUpperArm,
    LeftLowerArm,
    RightLowerArm,
    LeftHand,
    RightHand,
    LeftToes,
    RightToes,
    LeftEye,
    RightEye,
    Jaw,
    LeftThumbProximal,
    LeftThumbIntermediate,
    LeftThumbDistal,
    LeftIndexProximal,
    LeftIndexIntermediate,
    LeftIndexDistal,
    LeftMiddleProximal,
    LeftMiddleIntermediate,
    LeftMiddleDistal,
    LeftRingProximal,
    LeftRingIntermediate,
    LeftRingDistal,
    LeftLittleProximal,
    LeftLittleIntermediate,
    LeftLittleDistal,
    RightThumbProximal,
    RightThumbIntermediate,
    RightThumbDistal,
    RightIndexProximal,
    RightIndexIntermediate,
    RightIndexDistal,
    RightMiddleProximal,
    RightMiddleIntermediate,
    RightMiddleDistal,
    RightRingProximal,
    RightRingIntermediate,
    RightRingDistal,
    RightLittleProximal,
    RightLittleIntermediate,
    RightLittleDistal,
    UpperChest,
    LastBone ///< none
};

/// Named bones with their bind pose. Parents come before their children.
class Skeleton final : public Asset {
    ENGINE_TYPE(Skeleton)
public:
    struct Bone {
        std::string name;
        int parent = -1;
        Vector3 position;
        Quaternion rotation;
        Vector3 scale = Vector3::One;
    };

    Skeleton() = default;
    explicit Skeleton(std::vector<Bone> bones);

    std::span<const Bone> Bones() const { return m_Bones; }
    int Find(std::string_view name) const; ///< -1 when it has none of this name
    int Find(HumanBone role) const { return role < HumanBone::LastBone ? m_Roles[int(role)] : -1; }
    bool IsHuman() const { return Find(HumanBone::Hips) >= 0 && Find(HumanBone::Head) >= 0; }
    /// In the bind pose, relative to the skeleton's origin.
    Quaternion RestRotation(int bone) const { return m_RestRotations[bone]; }
    Vector3 RestPosition(int bone) const { return m_RestPositions[bone]; }
    /// Equal for skeletons with the same bones, parents and bind pose.
    uint64_t Hash() const { return m_Hash; }

private:
    std::vector<Bone> m_Bones;
    std::vector<Quaternion> m_RestRotations;
    std::vector<Vector3> m_RestPositions;
    std::array<int, int(HumanBone::LastBone)> m_Roles{};
    uint64_t m_Hash = 0;
};

}
