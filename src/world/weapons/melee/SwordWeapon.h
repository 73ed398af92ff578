#pragma once
#include "engine/assets/Assets.h"
#include "foundation/records/VehicleType.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/abilities/gravity/GravityTargetManager.h"
#include "world/weapons/melee/KnockDownWeapons.h"

namespace engine {
class Blueprint;
class BoneChain;
class Renderer;
}

namespace App {

class VehicleComponents;

/// Cuts off the limb that it touches, fells its victim and kicks drivers out. Its subclasses throw their victims.
class SwordWeapon : public KnockDownWeapon {
    ENGINE_TYPE(SwordWeapon)
public:
    SwordWeapon();
    ~SwordWeapon() override;

    /// False for the heavy kinds.
    static bool CanThrowVehicle(const VehicleComponents& vehicle);

protected:
    void OnInitialize() override;
    void OnFixedUpdate(float step) override;
    void OnUpdate(float deltaTime) override;
    void OnSwing() override;
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon) override;
    void OnObjectEnabled() override { gravityTargetManager.ClearTargets(); }
    void OnObjectDisabled() override;

    /// Away from the owner. A body that is still flying is left alone.
    void Throw(const SceneRef& target, float multiplier);

private:
    void DisplayHitEffectParticles(engine::Vector3 position) const;

    float cutBoneChance = 1;                            ///< 0..1 for each contact
    SceneRef slashParticle;                             ///< may be missing
    float slashParticleVisibleTime = 0.33f;             ///< seconds from an attack's start until the slash shows
    engine::Held<engine::Blueprint> hitEffectBlueprint; ///< may be missing
    engine::List<VehicleType> restrictedKickOffVehicleTypes{VehicleType::Car}; ///< these keep their drivers
    DurationTimer slashDuration;
    GravityTargetManager gravityTargetManager;
};

/// A sword with authored animation counts.
class DeathSword final : public SwordWeapon {
    ENGINE_TYPE(DeathSword)
};

/// Throws whatever it hits.
class ThrowingHammer : public SwordWeapon {
    ENGINE_TYPE(ThrowingHammer)
protected:
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon) override;

    float throwMultiplier = 1;
};

class DevilsHammer final : public ThrowingHammer {
    ENGINE_TYPE(DevilsHammer)
public:
    DevilsHammer() { throwMultiplier = 0.35f; }
};

/// Also bursts the head that it hits.
class SledgeHammer final : public ThrowingHammer {
    ENGINE_TYPE(SledgeHammer)
public:
    SledgeHammer();
    ~SledgeHammer() override;

private:
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon) override;
    void HeadExplosion(const SceneRef& target);

    engine::Held<engine::Blueprint> headExplosionBlueprint; ///< carries a `HeadExplosion`
};

/// A floppy thing that slaps people and vehicles away, and cuts nothing.
class SlappingWeapon final : public SwordWeapon {
    ENGINE_TYPE(SlappingWeapon)
public:
    SlappingWeapon();
    ~SlappingWeapon() override;

private:
    void OnActivatePreviewMode() override;
    void OnDeactivatePreviewMode() override;
    void OnUpdate(float deltaTime) override;
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon) override;

    engine::Ref<engine::BoneChain> tailAnimator; ///< may be missing, like the next
    engine::Ref<engine::Renderer> tailRenderer;
    engine::AssetLink<engine::Material> tailPreviewMaterialRef;
    engine::Held<engine::Material> tailOrgMaterial; ///< while the preview's is shown
};

}
