#pragma once
#include "engine/core/List.h"
#include "foundation/util/scene/GizmoTag.h"

namespace engine {
class Animator;
}

namespace App {

enum class GunType : int32_t;
class IWeapon;
class VehicleManagerBase;
class WeaponController;

enum class WeaponLocationType : int32_t { Default, LeftHand, RightHand, Head };

/// Ties a fire button of a rideable animal or a transformer to a weapon list, and to where that sits on the rider.
struct AttackButtonMappingInfo {
    ENGINE_RECORD(AttackButtonMappingInfo)
    App::WeaponLocationType WeaponLocationType() const { return m_WeaponLocationType; }
    const std::string& ButtonName() const { return m_ButtonName; }
    const engine::Ref<App::WeaponController>& WeaponController() const { return m_WeaponController; }

    App::WeaponLocationType m_WeaponLocationType = App::WeaponLocationType::Default;
    std::string m_ButtonName;
    engine::Ref<App::WeaponController> m_WeaponController; ///< may be missing
};

/// Where weapons of some gun types sit on a rider.
class GunIKMappingPoint final : public GizmoTag {
    ENGINE_TYPE(GunIKMappingPoint)
public:
    bool ContainsGunType(GunType type) const { return m_GunTypes.Contains(type); }

    // The weapon's local pose when this point was chosen
    engine::Vector3 InitPosition;
    engine::Quaternion InitRotation;

private:
    engine::List<GunType> m_GunTypes;
};

/// On the rider of a vehicle with hand weapons: while a fire button is held, turns rider and weapon to the aim point,
/// reaches for it, and fires.
class GunIKMappingController final : public engine::Component {
    ENGINE_TYPE(GunIKMappingController)
private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override { EnableWeaponLists(true); }
    void OnObjectDisabled() override { EnableWeaponLists(false); }
    void OnFrame(float deltaTime) override;
    void OnInverseKinematics(int layer) override;

    void EnableWeaponLists(bool isEnabled) const;
    /// Null while the vehicle is not active, too.
    const AttackButtonMappingInfo* PressedButton() const;
    /// Whether the button's list has a current weapon.
    bool SetCurrentWeapon(const AttackButtonMappingInfo& info);
    /// Turns it back to the pose that its mapping point remembers.
    void ReleaseWeapon();

    engine::List<engine::Ref<GunIKMappingPoint>> m_GunIKMappingPoints;
    engine::Ref<VehicleManagerBase> m_VehicleManagerBase;
    engine::Ref<engine::Animator> m_Animator;
    engine::Ref<engine::Sceneling> m_VirtualTargetTransform, m_CurrentWeaponTransform;
    engine::Ref<GunIKMappingPoint> m_CurrentMappingPoint;
    bool m_CanShot = false; ///< a held frame has aimed already
};

}
