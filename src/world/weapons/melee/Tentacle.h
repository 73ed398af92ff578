#pragma once
#include "world/weapons/melee/KnockDownWeapons.h"

namespace engine {
class Animator;
}

namespace App {

class PlayerAnimatorHandler;

/// Tentacles on the owner's hips. While his attack runs, some of them strike at up to four victims around him.
class Tentacle final : public KnockDownWeapon {
    ENGINE_TYPE(Tentacle)
public:
    Tentacle() { maxDistance = 8; }
    /// Empty except on mobile platforms.
    std::string GetGunName() const override;

private:
    void OnWeaponAssigned(const engine::Ref<Agent>& owner) override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnUpdate(float deltaTime) override;
    void OnSwing() override;
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon) override;

    void SetTargetsInRadius();
    void SetAttackMatrix();
    void Strike(int tentacle, const engine::Ref<Health>& victim, float deltaTime);
    bool IsAttacking() const;
    /// This share of the pause after the last strike has passed.
    bool HasPaused(float share) const;

    float attackTimeMin = 0.33f, attackTimeMax = 1;        ///< seconds between two strikes
    engine::List<engine::Ref<engine::Animator>> animators; ///< each gets its index as "Position"
    engine::List<SceneRef> IKTargets;                      ///< what each tentacle reaches for

    engine::Ref<PlayerAnimatorHandler> playerAnimatorHandler;
    engine::List<engine::Vector3> targetsInitialPos; ///< the IK targets' local positions at rest
    engine::List<bool> attackIKMatrix;               ///< which tentacles strike next
    engine::List<engine::Ref<Health>> targets;
    float attackOffTime = 0;   ///< seconds of the current pause
    double attackLastTime = 0; ///< physics time of the last strike
    engine::CallHandle m_SearchCall, m_RollCall;
};

/// Answers as a melee weapon with a reach of 7 m, for tentacles that something else drives. Its attacks do nothing.
class TentaclesWeapon final : public MeleeWeapon {
    ENGINE_TYPE(TentaclesWeapon)
public:
    TentaclesWeapon();
    int GetClipSize() const override { return 0; }
    SceneRef GetWeaponModel() const override { return Sceneling(); }
    const engine::List<ColliderRef>& GetWeaponCollider() const override { return m_Colliders; }

private:
    engine::List<ColliderRef> m_Colliders;
};

}
