#pragma once
#include "foundation/util/data/Ranges.h"
#include "world/characters/TargetingManager.h"
#include "world/weapons/FirearmWeapon.h"

namespace App {

class ProjectileManager;

/// A gun whose shots are pooled projectiles, scattered and optionally homing.
class ProjectileWeapon : public FirearmWeapon {
    ENGINE_TYPE(ProjectileWeapon)
public:
    /// Scatter per world axis, in hundredths of the unit direction.
    struct Dispersion {
        ENGINE_RECORD(Dispersion)
        // clang-format off: the formatter takes X for a table macro
        bool IsEmpty() const { return X.IsEmpty() || Y.IsEmpty() || Z.IsEmpty(); }
        engine::Vector3 GetDispersion() const { return {X.GetRandomValue(), Y.GetRandomValue(), Z.GetRandomValue()}; }

        FloatRange X, Y, Z;
        // clang-format on
    };

    engine::Vector3 GetDispersion() const;

protected:
    void OnArm() override;
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;

private:
    engine::Vector3 HomingPoint() const;
    /// A long barrel reaches into whoever or whatever is at arm's length: there the shot begins before them.
    engine::Ray BeforeObstacle(const engine::Ray& shot) const;

    engine::AssetLink<engine::Blueprint> m_ProjectileBlueprintRef;
    int m_PreCacheProjectiles = 1;
    Dispersion m_DispersionOverride;       ///< replaces the settings' dispersion unless empty
    bool m_Guidance = false;               ///< needs a `GuidedProjectile`
    bool m_IsMovingTargetTracking = false; ///< homes on a chosen target instead of the aim point
    float m_MaxTargetAngle = 60;           ///< degrees off the camera's axis
    bool m_CheckPhysics = true;            ///< targets need a line of sight
    TargetMask m_TargetMask = TargetMask::All;
    engine::Ref<ProjectileManager> m_ProjectileManager;
    engine::Ref<TargetingManager> m_TargetingManager;
    float m_Dispersion = 0; ///< for the present owner
};

/// Its projectiles can hit the player, even when he fires them.
class ExplodableProjectileWeapon final : public ProjectileWeapon {
    ENGINE_TYPE(ExplodableProjectileWeapon)
public:
    engine::LayerMask GetLayerMask() const override;
};

}
