#pragma once
#include "world/weapons/melee/KatanaCuts.h"
#include "world/weapons/melee/MeleeWeaponBase.h"

namespace App {

/// Two swords that take a head, an arm or a leg by chance, the likelier the weaker the victim is.
class DoubleKatana final : public DoubleKnives {
    ENGINE_TYPE(DoubleKatana)
private:
    void OnUpdate(float deltaTime) override;
    /// They cut whenever their colliders are on.
    bool IsHitWindowOpen() const override { return true; }
    void ApplyDamageToEnemy(const SceneRef& target, const ColliderRef& collider, float reduction) override;

    KatanaCuts m_Cuts;
    bool forceManageMeleeController = false; ///< keeps its owner's melee controller running
};

}
