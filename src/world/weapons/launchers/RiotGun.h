#pragma once
#include "engine/physics/Physics.h"
#include "world/weapons/FirearmWeapon.h"

namespace App {

class EnemyAgent;
class VehicleComponents;

/// Fires tear gas: people who enter the cloud choke, and driven vehicles take damage.
class RiotGun final : public FirearmWeapon {
    ENGINE_TYPE(RiotGun)
public:
    /// Something has entered one of its clouds.
    void TargetDetection(const engine::Ref<engine::Collider>& other, const engine::Ref<engine::Sceneling>& smokeOwner);

private:
    void OnDisarm() override;
    void OnUpdate(float deltaTime) override;
    void OnDeinitialize() override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    void SetChokeToEnemy(const engine::Ref<EnemyAgent>& enemy);
    void ProcessVehicle(const engine::Ref<VehicleComponents>& vehicle);
    void CheckTargets();

    engine::Held<engine::Blueprint> bulletBlueprint; ///< carries a `RiotGunProjectile`
    float bulletSpeed = 750;                         ///< newtons, for one physics step
    engine::List<engine::Held<engine::AudioClip>> painMale, painFemale;
    float weaponDissipation = 0.05f;               ///< scatter per axis of the unit launch direction
    engine::List<engine::Ref<EnemyAgent>> targets; ///< gassed since it was armed
};

/// The pooled canister: flies on physics and leaves a cloud where it lands.
class RiotGunProjectile final : public engine::Component {
    ENGINE_TYPE(RiotGunProjectile)
public:
    void Initialize(const engine::Ref<RiotGun>& gun);

private:
    void OnPhysicsStep(float step) override;
    void Explosion(const engine::RayHit& hit);

    engine::Held<engine::Blueprint> impactParticle;     ///< the cloud: a `SmokeTrigger` and an audio source
    engine::Held<engine::Blueprint> projectileParticle; ///< trails the canister; may be empty, like the next
    engine::Held<engine::Blueprint> muzzleParticle;
    float colliderRadius = 1;    ///< metres, for a canister without a sphere collider
    float collideOffset = 0.15f; ///< metres off the surface at which it stops
    engine::Held<engine::AudioClip> grenadeGroundHit;

    engine::LifeRef<engine::Sceneling> m_FlightEffect;
    float rad = 0; ///< metres
    engine::Ref<engine::Body> rigidbody;
    engine::Ref<RiotGun> riotGun;
    bool isExploded = true; ///< not in flight
};

/// Reports who enters a gas cloud.
class SmokeTrigger final : public engine::Component {
    ENGINE_TYPE(SmokeTrigger)
public:
    using TriggerEnterEventHandler =
        engine::Event<const engine::Ref<engine::Collider>&, const engine::Ref<engine::Sceneling>&>;

    /// Subscribes for so many seconds. A cloud that goes back to its pool forgets its listeners.
    void Listen(TriggerEnterEventHandler::Handler handler, float seconds) {
        StartRunlet(Listen_Runlet(std::move(handler), seconds));
    }

    TriggerEnterEventHandler _OnTriggerEnter; ///< the collider, and the cloud

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override {
        _OnTriggerEnter.Raise(other, Sceneling());
    }
    void OnObjectDisabled() override { _OnTriggerEnter.Clear(); }
    engine::Runlet Listen_Runlet(TriggerEnterEventHandler::Handler handler, float seconds);
};

}
