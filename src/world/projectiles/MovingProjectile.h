#pragma once
#include "foundation/util/data/Ranges.h"
#include "world/projectiles/Projectile.h"

namespace App {

class IAttackableObject;

/// Flies at its weapon's projectile speed, sweeping a small sphere ahead in every physics step.
class MovingProjectile : public Projectile {
    ENGINE_TYPE(MovingProjectile)
protected:
    void OnSpawn() override;
    void OnResetToDefault() override;
    bool IsValidTarget(const engine::Ref<IHitZoneOwner>& owner) const override;
    void OnHit(const engine::RayHit& hit) override;
    virtual void OnMoveStart(float) {}
    virtual void OnMoved(float) {}

    bool m_IgnoreDespawnOnHit = false; ///< it flies on through what it hits
    float m_SphereCastRadius = 0.1f;   ///< metres
    bool m_IsDone = false;             ///< it has hit, and neither sweeps nor moves any more

private:
    void OnPhysicsStep(float step) final;
    /// Blanks the entries that it flies through; answers whether any is left.
    bool DropOwnHits(std::span<engine::RayHit> hits) const;
    void Move(float deltaTime);
    void PlaceCirclingChild();

    bool m_ApplyGravity = false;
    float m_ApplyGravityAt = 0.25f;     ///< share of the weapon's range flown straight
    bool m_ApplyRadialMovement = false; ///< `m_ObjectToRotate` circles around the flight line
    engine::Ref<engine::Sceneling> m_ObjectToRotate;
    bool m_RandomDirection = false;
    float m_Radius = 0.1f;         ///< metres, of the circles
    float m_FullRadiusTime = 0.5f; ///< seconds
    float m_AnimationDuration = 1; ///< radians a second
    bool m_ApplyRandomOffset = false;

    engine::Vector3 m_Velocity;          ///< only with gravity
    float m_ApplyGravityDistance = 0;    ///< metres
    float m_RadialMovementDirection = 1; ///< 1 or -1
    float m_ElapsedTime = 0;             ///< seconds
    float m_Offset = 0;                  ///< radians
};

/// Steers towards an object or a point. With neither it flies straight.
class GuidedProjectile : public MovingProjectile {
    ENGINE_TYPE(GuidedProjectile)
public:
    using MovingProjectile::Spawn;
    void Spawn(engine::Vector3 targetPos, engine::Vector3 position, engine::Vector3 forward, float range,
               const engine::Ref<engine::Sceneling>& owner, bool isPlayer,
               const engine::Ref<WeaponSettingsItem>& weaponSettings, engine::LayerMask layerMask);
    void Spawn(const engine::Ref<IAttackableObject>& target, engine::Vector3 position, engine::Vector3 forward,
               float range, const engine::Ref<engine::Sceneling>& owner, bool isPlayer,
               const engine::Ref<WeaponSettingsItem>& weaponSettings, engine::LayerMask layerMask);
    void SetTarget(const engine::Ref<IAttackableObject>& target);

protected:
    void OnResetToDefault() override;
    void OnMoveStart(float deltaTime) override;

private:
    float m_StartGuidingDistance = 2; ///< metres
    FloatRange m_TurnSpeed{1, 15};    ///< radians a second: the slowest turn, and the factor of the angle off the nose
    float m_MinDistance = 3;          ///< metres; closer, it points straight at the target
    engine::Ref<engine::Sceneling> m_Target;
    std::optional<engine::Vector3> m_TargetPos;
};

}
