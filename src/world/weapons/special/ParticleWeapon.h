#pragma once
#include "foundation/app/WhoIs.h"
#include "foundation/records/VehicleType.h"
#include "world/abilities/gravity/GravityTargetKinds.h"
#include "world/projectiles/ParticleBullet.h"
#include "world/weapons/launchers/KnockbackFirearm.h"

namespace App {

/// Fires a `ParticleBullet`, which hands what it touches back to the weapon to be lifted, thrown and damaged.
class ParticleWeapon : public KnockbackFirearm, public IParticleBulletWeapon {
    ENGINE_TYPE(ParticleWeapon)
public:
    using BulletAction = std::function<void(const engine::Ref<engine::Collider>&)>;

    void ProcessTargets(const engine::Ref<engine::Collider>& collider, BulletAction bulletAction) override;
    engine::Ref<engine::Sceneling> LastHumanTarget() const override { return m_LastHumanTarget; }
    bool IsDeinitialized() const override { return m_IsDeinitialized; }

protected:
    virtual void OnVehicleDriverHit(const engine::Ref<engine::Sceneling>&) {}

private:
    enum class Pass { Humans, Vehicles, DamageOnly };

    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    engine::Runlet LiftTargets(engine::Ref<engine::Collider> collider, BulletAction bulletAction);
    void LiftTargets(Pass pass, const engine::Ref<engine::Collider>& collider, const BulletAction& bulletAction);
    void OnLiftHuman(HumanGravityTarget& target);
    void OnLiftVehicle(VehicleGravityTarget& target);
    void ApplyDamage(const GravityTarget& target) const;

    engine::List<VehicleType> m_NotKickOffVehicle{
        VehicleType::Car};                     ///< keep their drivers, and are not lifted with one
    float hitForceBulletVehicleMultiplier = 0; ///< 0 lifts no vehicles
    float hitForceBulletHumanMultiplier = 0;   ///< 0 lifts no people
    float bulletLifeTime = 4;                  ///< seconds
    engine::Held<engine::Blueprint> particleBullet;
    engine::LayerMask layerMask; ///< what its bullets react to

    engine::Ref<engine::Sceneling> m_LastHumanTarget; ///< whom the current hit has lifted last
    bool m_IsDeinitialized = false;
    WhoIsMask allHumansDef;
    GravityTargetList addedTargets;
    engine::List<engine::RunletHandle> m_LiftRunlets;
};

/// Makes the driver of a vehicle that it hits choke.
class PigGun final : public ParticleWeapon {
    ENGINE_TYPE(PigGun)
private:
    void OnVehicleDriverHit(const engine::Ref<engine::Sceneling>& driver) override;

    engine::List<engine::Held<engine::AudioClip>> painMale, painFemale;
};

}
