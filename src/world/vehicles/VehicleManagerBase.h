#pragma once
#include "world/vehicles/VehicleComponent.h"

namespace App {

struct AttackButtonMappingInfo;

/// The base of the managers of tanks, helicopters, mechs, ships, transformers, airplanes and animals.
class VehicleManagerBase : public VehicleComponent {
    ENGINE_TYPE(VehicleManagerBase)
public:
    virtual bool IsActive() const { return m_IsActive; }
    /// The fire button that is pressed now, or null.
    const AttackButtonMappingInfo* FindPressedFireButton() const { return FindPressedFireButton_Internal(); }
    /// One entry for each weapon, or null when the vehicle has none.
    const engine::List<AttackButtonMappingInfo>* GetWeaponButtonMappingInfos() const {
        return GetWeaponButtonMappingInfos_Internal();
    }

protected:
    virtual const AttackButtonMappingInfo* FindPressedFireButton_Internal() const { return nullptr; }
    virtual const engine::List<AttackButtonMappingInfo>* GetWeaponButtonMappingInfos_Internal() const {
        return nullptr;
    }

    bool m_IsActive = false; ///< set while it has control
};

}
