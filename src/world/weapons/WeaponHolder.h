#pragma once
#include "engine/scene/Component.h"

namespace App {

/// An attachment point for a weapon on a character, usually below a hand bone. Its +z is the barrel's direction.
class WeaponHolder final : public engine::Component {
    ENGINE_TYPE(WeaponHolder)
public:
    /// As `weaponID`: carries every weapon for which the character has no holder of its own.
    static constexpr std::string_view AnyWeapon = "*";

    const std::string& WeaponID() const { return weaponID; }
    bool IsOffHand() const { return isOffHand; }
    void SetLookAtPosition(engine::Vector3 position);
    /// Undoes `SetLookAtPosition`.
    void SetDefaultlValues();
    /// Records the rest pose, once.
    void TrySaveDefaultValues();

private:
    void OnFirstFrame() override { TrySaveDefaultValues(); }

    std::string weaponID;   ///< id of a weapon settings record, or `AnyWeapon`
    bool isOffHand = false; ///< carries the weapon's second model
    bool m_IsSetCustomValues = false;
    bool m_HasDefaultValues = false;
    engine::Vector3 m_DefaultPosition;
    engine::Quaternion m_DefaultRotation;
};

}
