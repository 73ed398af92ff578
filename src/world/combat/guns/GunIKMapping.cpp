/*
 * Finds the hand poses for a gun type by searching one of two lists, raised or lowered, where the
 * first match counts.
 */
#include "world/combat/guns/GunIKMapping.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::GunIKMapping) {
    ENGINE_FIELD(gunType);
    ENGINE_FIELD(useLeftHandIK);
    ENGINE_FIELD(leftHandIKLocalPosition);
    ENGINE_FIELD(leftHandIKLocalRotation);
    ENGINE_FIELD(useRightHandIK);
    ENGINE_FIELD(rightHandIKLocalPosition);
    ENGINE_FIELD(rightHandIKLocalRotation);
}
ENGINE_DESCRIBE(App::GunIKMappingsDataform) {
    ENGINE_FIELD(mappings);
    ENGINE_FIELD(idleMappings);
}

namespace App {

const char* GunIKMapping::GetTitle() const {
    if (useLeftHandIK) return useRightHandIK ? "Mapped [Left + Right]" : "Mapped [Left]";
    return useRightHandIK ? "Mapped [Right]" : "Not Mapped";
}

const GunIKMapping* GunIKMappingsDataform::GetMapping(GunType gun, MappingType mappingType) const {
    // The enum starts at 1, so a zero value names neither list. It gets null here instead of
    // ending up in the idle list below.
    if (mappingType != MappingType::Aim && mappingType != MappingType::Idle) return nullptr;
    return (mappingType == MappingType::Aim ? mappings : idleMappings).Find([gun](const GunIKMapping& mapping) {
        return mapping.gunType == gun;
    });
}

}
