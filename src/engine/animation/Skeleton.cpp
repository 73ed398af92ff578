/*
 * Builds a skeleton from its list of bones, with all that is looked up later: bind poses relative
 * to the origin, a hash, and the bone for each human role. Roles are matched by the names in the
 * enum's description, whose order has to follow the enum.
 */
#include "engine/animation/Skeleton.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(engine::Skeleton) {}

ENGINE_DESCRIBE_ENUM(engine::HumanBone) {
    static constexpr const char* names[] = {
        "Hips",          "LeftUpperLeg", "RightUpperLeg", "LeftLowerLeg", "RightLowerLeg", "LeftFoot",
        "RightFoot",     "Spine",        "Chest",         "Neck",         "Head",          "LeftShoulder",
        "RightShoulder", "LeftUpperArm", "RightUpperArm", "LeftLowerArm", "RightLowerArm", "LeftHand",
        "RightHand",     "LeftToes",     "RightToes",     "LeftEye",      "RightEye",      "Jaw"};
    // Each value is the number of entries so far: Jaw gets 23, the thirty finger joints 24 to 53,
    // and UpperChest 54.
    for (const char* name : names) type.values.push_back({name, int64_t(type.values.size())});
    for (const char* side : {"Left", "Right"})
        for (const char* finger : {"Thumb", "Index", "Middle", "Ring", "Little"})
            for (const char* joint : {"Proximal", "Intermediate", "Distal"})
                type.values.push_back({std::string(side) + finger + joint, int64_t(type.values.size())});
    type.values.push_back({"UpperChest", int64_t(engine::HumanBone::UpperChest)});
    type.values.push_back({"LastBone", int64_t(engine::HumanBone::LastBone)});
}

namespace engine {

Skeleton::Skeleton(std::vector<Bone> bones) : m_Bones(std::move(bones)) {
    m_Hash = m_Bones.size();
    const auto mix = [&](uint64_t value) {
        m_Hash = (m_Hash ^ value) * 0x9E3779B97F4A7C15ull;
        m_Hash ^= m_Hash >> 29;
    };
    for (const Bone& bone : m_Bones) {
        const int parent = bone.parent;
        // Reads the parent's result, hence the rule that parents come first.
        m_RestRotations.push_back(parent < 0 ? bone.rotation : m_RestRotations[parent] * bone.rotation);
        m_RestPositions.push_back(parent < 0 ? bone.position
                                             : m_RestPositions[parent] + m_RestRotations[parent] * bone.position);
        mix(std::hash<std::string>()(bone.name));
        mix(uint64_t(parent));
        // Rounded to steps of 0.00001, so tiny differences seldom count: 0.123456 and 0.123459
        // both give 12346.
        for (float f : {bone.position.x, bone.position.y, bone.position.z, bone.rotation.x, bone.rotation.y,
                        bone.rotation.z, bone.rotation.w})
            mix(uint64_t(std::lround(f * 1e5f)));
    }
    // Uses the role as an index into the described values. A role without a bone becomes -1.
    for (size_t role = 0; role < m_Roles.size(); ++role)
        m_Roles[role] = Find(EnumTypeOf<HumanBone>().values[role].name);
}

int Skeleton::Find(std::string_view name) const {
    for (size_t i = 0; i < m_Bones.size(); ++i)
        if (m_Bones[i].name == name) return int(i);
    return -1;
}

}
