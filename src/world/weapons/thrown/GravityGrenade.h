#pragma once
#include "world/abilities/gravity/GravityTargetManager.h"
#include "world/weapons/thrown/Grenade.h"

namespace App {

class VehicleComponents;

/// Where it lands it draws in people, vehicles and loose things for four seconds, then flings them away.
class GravityGrenade final : public Grenade {
    ENGINE_TYPE(GravityGrenade)
public:
    void Activate() { OnActivated(Position()); }
    void OnActivated(engine::Vector3 position);

private:
    void OnInitialize() override;
    void OnUpdate(float deltaTime) override;
    void OnFixedUpdate(float step) override;
    void OnObjectDisabled() override;

    /// Adds what is new; true when anything is caught.
    bool GetTargetsInRadius(engine::Vector3 position, float radius, bool allowDestroyForce);
    void AddHumanTarget(const engine::Ref<engine::Sceneling>& victim);
    void Pull(GravityTarget& target, float deltaTime) const;
    engine::Runlet Blast();
    void Fling(GravityTarget& target) const;
    void Free(const engine::Ref<engine::Sceneling>& victim) const;
    void SetAggression(const engine::Ref<engine::Sceneling>& victim) const;
    engine::Vector3 Center() const { return (grenadeTransform ? grenadeTransform : Sceneling())->Position(); }

    engine::Held<engine::AudioClip> iniSound, explosionSound; ///< the hum, and the fling
    AbilitySounds sounds;
    engine::LayerMask targetMask;
    engine::Held<engine::Blueprint> effectBlueprint; ///< the vortex; may be missing
    engine::Ref<engine::Sceneling> grenadeTransform; ///< the centre of the pull
    float humanForceMultiplier = 1, vehicleForceMultiplier = 3;
    float impulseRadius = 10; ///< metres

    bool isActivated = false;
    bool explosionSequence = false; ///< the victims have been flung
    GravityTargetManager gravityTargetManager;
    std::array<engine::Ref<engine::Collider>, 256> colliders;
};

}
