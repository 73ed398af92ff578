#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "engine/math/Rotation.h"

namespace App {

enum class GunType : int32_t;

/// Where the hands go for one gun type. A hand's pose is that of its wrist: +z along the fingers, +y out of the back of
/// the hand.
struct GunIKMapping {
    ENGINE_RECORD(GunIKMapping)
    /// The label that editors show.
    const char* GetTitle() const;

    GunType gunType{};
    bool useLeftHandIK = false;
    engine::Vector3 leftHandIKLocalPosition; ///< of the weapon's left-hand grip, in its parent
    engine::Quaternion leftHandIKLocalRotation;
    bool useRightHandIK = false;
    engine::Vector3 rightHandIKLocalPosition; ///< of the character's right-hand target, in its parent
    engine::Quaternion rightHandIKLocalRotation;
};

/// The hand poses of all gun types, raised and lowered.
class GunIKMappingsDataform final : public engine::Asset {
    ENGINE_TYPE(GunIKMappingsDataform)
public:
    enum class MappingType : int32_t { Aim = 1, Idle = 2 };

    /// Null when there is none; valid as long as this asset is.
    const GunIKMapping* GetMapping(GunType gun, MappingType mappingType) const;

    engine::List<GunIKMapping> mappings, idleMappings;
};

}
