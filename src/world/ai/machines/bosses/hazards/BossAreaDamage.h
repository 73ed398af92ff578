#pragma once
#include "foundation/app/BaseBehaviour.h"

namespace App {

class Health;

/// One instant blow in a sphere: it knocks people over, shoves vehicles, breaks props and hurts everything.
class BossAreaDamage final : public BaseBehaviour {
    ENGINE_TYPE(BossAreaDamage)
public:
    /// Around this object. The owner's own colliders are spared.
    void HitNow(const engine::Ref<engine::Sceneling>& owner);

    bool IsAllowedDetectFragmentablePart = false;
    float FragmentPartExplosionForce = 50, FragmentPartExplosionRadius = 5;
    bool IsAllowedDetectVegetation = false;
    float VegetationExplostionForce = 100, VegetationRadius = 5;
    engine::Vector3 HitDirection{0, 1, 1}; ///< local
    float Radius = 3;                      ///< metres
    float Force = 200;
    float Damage = 500;
    float HumanMassMod = 0.5f, VehicleMassMod = 1.5f, BreakableObjMassMod = 0.5f; ///< factors on the push
    float NPCDamageMultiplier = 10, VehicleDamageMultiplier = 5, BreakableDamageMultiplier = 10;

    engine::Ref<engine::Sceneling> Owner;
    std::function<void(const engine::Ref<Health>&)> TargetHit; ///< may be empty

private:
    void Strike(const engine::Ref<Health>& health) const;
};

}
