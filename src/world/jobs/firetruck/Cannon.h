#pragma once
#include "foundation/app/WhoIs.h"
#include "world/weapons/WeaponAdapter.h"

namespace engine {
class Particles;
}

namespace App {

class Trigger;

/// A stream of water that grows out of its nozzle: it puts out burning vehicles, knocks people over and blows loose
/// parts off. With `throwingAcid` it sets people on fire instead. It never runs dry.
class Cannon final : public WeaponAdapter {
    ENGINE_TYPE(Cannon)
public:
    /// Initialises the weapon with its own settings record, for a vehicle.
    void Mount(const engine::Ref<engine::Sceneling>& vehicle, const engine::Ref<App::GameplayDirector>& director);
    /// In each physics step.
    void Control(bool attackPressed);
    void Clear();

    float Range() const override { return MaxDistance; }
    engine::Ref<engine::Sceneling> AttackPosition() const override {
        return attackPosition ? attackPosition : Sceneling();
    }
    bool IsAutomat() const override { return true; }
    void FocusMissileOuterTo(engine::Vector3 target) override { Sceneling()->LookAt(target); }
    /// Sprays until a moment after the last call.
    void Shoot() override;
    bool Shooting() const override { return isShooting; }
    engine::Ref<engine::Sceneling> GetLeftHandPosition() const override { return Sceneling(); }
    int GetAmmo() const override { return ammo; }
    void SetAmmo(int value) override { ammo = value; }
    void SetAmmoReserve(int reserve) override { ammoReserves = reserve; }
    int GetAmmoReserve() const override { return commonAmmoReserves; }
    int GetAmmoCommonReserve() const override { return ammoReserves; }

    float MaxDistance = 10; ///< metres

private:
    static constexpr float RestLength = 0.5f; ///< metres

    void OnObjectCreated() override;
    void OnObjectDestroyed() override;
    void OnFirstFrame() override { Clear(); }
    void OnUpdate(float deltaTime) override;
    void SetLength(float metres);
    /// Empty for an owner already hit in this physics step.
    WhoIsResult Classify(const engine::Ref<engine::Collider>& collider);
    void Spray(const engine::Ref<engine::Collider>& collider);
    void SprayHuman(const engine::Ref<engine::Collider>& collider, const engine::Ref<engine::Sceneling>& human);
    void SprayRider(const engine::Ref<engine::Sceneling>& vehicle);

    engine::Ref<engine::Sceneling> attackPosition;  ///< its own object unless set
    engine::Ref<engine::Sceneling> waterFlowObject; ///< its z scale is the stream's length
    engine::Ref<engine::Particles> waterFlowParticles;
    bool throwingAcid = false;
    bool ignorePlayerRagdoll = false;
    std::string gunName;         ///< not read
    engine::LayerMask layerMask; ///< not read
    int commonAmmoReserves = 10;

    float Distance = RestLength; ///< metres
    bool isShooting = false;
    int ammo = 0, ammoReserves = 0;
    float fireCheckTimer = -1; ///< seconds until `Shoot` lets go; -1 while idle
    WhoIs::UsedTransforms checkedCollisionTransforms;
    engine::Ref<Trigger> trigger;
    engine::List<engine::Ref<engine::Collider>> colliders; ///< in the stream
};

}
