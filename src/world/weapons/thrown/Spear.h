#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/weapons/melee/MeleeWeapon.h"
#include "world/weapons/thrown/SpearWeapon.h"

namespace App {

/// Impales up to three people and carries them along; aimed at something farther off, it is thrown, and the next one
/// is in the hand a frame later.
class Spear final : public MeleeWeapon {
    ENGINE_TYPE(Spear)
public:
    Spear();

    /// Somebody hangs on the one in the hand.
    bool IsStingedEnemy() const { return spearWeapon && spearWeapon->VictimCount() > 0; }

    void ExtraAttack() override;
    void RemoteAttack() override;
    bool CanUseMeleeAttack() const override { return spearWeapon && spearWeapon->GetFreeSlot(); }
    bool CanUseRemoteAttack() const override;
    bool CanUseOnlyAgainstLiveEnemy() const override { return true; }
    SceneRef GetRemoteAttackGrip() const override;

private:
    void OnUpdate(float deltaTime) override;
    void OnDisarm() override { throwTimer.Stop(); }
    void OnActivatePreviewMode() override;
    void OnDeactivatePreviewMode() override;
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon) override;

    void SetNewSpear();
    void ThrowSpear();
    void OnModelContact(const ColliderRef& other, const ColliderRef& weapon);
    void ApplyDamageToEnemy(const SceneRef& victim, const ColliderRef& weapon);
    static bool IsCorrectRemoteTarget(const ColliderRef& collider);

    engine::Held<engine::Blueprint> spearBlueprint; ///< with a `SpearWeapon`
    SceneRef remoteAttackGrip;

    engine::Ref<SpearWeapon> spearWeapon; ///< in the hand; none right after a throw
    SceneRef spearPreview;
    DurationTimer resetTargetTimer; ///< runs during an extra attack, until it may hit the same target again
    DurationTimer throwTimer;       ///< runs from the start of a remote attack to the release
};

}
