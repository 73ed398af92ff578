#pragma once
#include "engine/scene/Component.h"

namespace App {

class Agent;
class IAIEntityBT;
class IAttackableObject;
class WeaponBase;

/// An attachment among a weapon's children that follows the weapon's life cycle.
class WeaponPart : public engine::Component {
    ENGINE_TYPE(WeaponPart)
public:
    void Initialize(const engine::Ref<WeaponBase>& weapon);
    void Deinitialize();
    void WeaponAssigned(const engine::Ref<Agent>& owner);
    void WeaponRemoved();
    void WeaponArm() { OnWeaponArm(); }
    void WeaponDisarm() { OnWeaponDisarm(); }

protected:
    virtual void OnInitalize(const engine::Ref<WeaponBase>&) {}
    virtual void OnDeinitalize() {}
    virtual void OnWeaponArm() {}
    virtual void OnWeaponDisarm() {}
    virtual void OnWeaponAssigned(const engine::Ref<Agent>&) {}
    virtual void OnWeaponRemoved() {}

    engine::Ref<WeaponBase> m_Weapon;
    engine::Ref<Agent> m_Owner; ///< only while the weapon is assigned
};

/// Points the muzzle of an AI's gun at its target, with a delay that lets a moving target dodge.
class AimShot final : public WeaponPart {
    ENGINE_TYPE(AimShot)
private:
    void OnWeaponArm() override;
    void OnWeaponDisarm() override { SetEnabled(false); }
    void OnWeaponAssigned(const engine::Ref<Agent>& owner) override;
    void OnWeaponRemoved() override { SetEnabled(false); }
    void OnFrame(float deltaTime) override;

    float time = 0;                                 ///< seconds until it aims again
    float AimLate = 0.3f;                           ///< seconds between two corrections
    engine::Ref<engine::Sceneling> projectileOuter; ///< empty on weapons without a muzzle
    engine::Ref<IAttackableObject> target;
    engine::Ref<IAIEntityBT> aiEntityBT;
    bool isValid = false;
};

/// Marks the model that a weapon puts in the other hand.
class OffHandWeapon final : public engine::Component {
    ENGINE_TYPE(OffHandWeapon)
public:
    const engine::Ref<engine::Sceneling>& ProjectilePosition() const { return m_ProjectilePosition; }

private:
    engine::Ref<engine::Sceneling> m_ProjectilePosition; ///< its muzzle; empty on melee weapons
};

}
