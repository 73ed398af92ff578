#pragma once
#include "world/abilities/gravity/GravityTargetManager.h"
#include "world/weapons/FirearmWeapon.h"

namespace App {

/// A firearm that throws what it hits. Its gravity targets are dropped whenever it is armed, disarmed or deinitialised.
class KnockbackFirearm : public FirearmWeapon {
    ENGINE_TYPE(KnockbackFirearm)
protected:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnArm() override;
    void OnDisarm() override;
    void OnFixedUpdate(float step) override { gravityTargetManager.OnFixedUpdate(step); }

    /// Makes gravity targets of what the collider belongs to: a vehicle together with its driver, who is thrown out, or
    /// a person, or, if wanted, a loose body, an animal, the AI's helicopter or a boss. Objects that are targets
    /// already are skipped.
    void AddTargetsOf(const engine::Ref<engine::Collider>& collider, bool takesLooseBodies);

    GravityTargetManager gravityTargetManager;
};

}
