#pragma once
#include "world/weapons/melee/MeleeWeapon.h"

namespace App {

class Health;

/// The reference melee weapon: it wounds, breaks props and glass, and may leave its victim crawling or knocked out.
class MeleeWeaponBase : public MeleeWeapon {
    ENGINE_TYPE(MeleeWeaponBase)
public:
    MeleeWeaponBase();

protected:
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon) override;
    /// Once a swing; the damage is divided by `reduction`.
    virtual void ApplyDamageToEnemy(const SceneRef& target, const ColliderRef& collider, float reduction);

    float hitReductionDriver = 5; ///< divides the damage that a rider takes through his vehicle
    float m_KnockOutChance = 0.5f;
};

class Knife final : public MeleeWeaponBase {
    ENGINE_TYPE(Knife)
};

/// One blade in each hand.
class DoubleKnives : public MeleeWeaponBase {
    ENGINE_TYPE(DoubleKnives)
public:
    DoubleKnives();
    SceneRef GetLeftHandPosition() const override { return {}; }
    SceneRef GetWeaponModel() const override { return weaponModelRightHand; }

protected:
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon) override;
    /// A rider takes the full damage.
    void ApplyDamageToEnemy(const SceneRef& target, const ColliderRef& collider, float) override {
        MeleeWeaponBase::ApplyDamageToEnemy(target, collider, 1);
    }

private:
    bool doImpactDeform = false; ///< contacts also dent bodywork
    SceneRef weaponModelRightHand;
};

/// Cuts off the touched limb by chance.
class WolwerineClaws final : public DoubleKnives {
    ENGINE_TYPE(WolwerineClaws)
private:
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon) override;

    float chanceToCut = 0; ///< 0..1 for each contact
};

}
