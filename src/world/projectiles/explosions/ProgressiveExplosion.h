#pragma once
#include "engine/scene/Component.h"
#include "world/weapons/ProjectileImpactScheme.h"

namespace App {

class DestroyableVegetation;
class FragmentablePart;
class Health;

/// A blast whose front grows: it finds its victims when it is set off, and damages and pushes each when the front
/// reaches him, the less the farther out. It belongs to a power or a bullet and serves all its blasts.
class ProgressiveExplosion final : public engine::Component {
    ENGINE_TYPE(ProgressiveExplosion)
public:
    /// Restarts if running. The owner is the attacker, and not hit.
    void Explode(engine::Vector3 position, const engine::Ref<engine::Sceneling>& owner);
    void Deactivate();
    bool IsRunning() const { return isRunning; }

    float Radius = 3;  ///< metres
    float Speed = 20;  ///< metres a second
    float Force = 200; ///< at the centre, like the next
    float Damage = 500;
    bool IsAllowedDetectFragmentablePart = false;
    float FragmentPartExplosionForce = 50, FragmentPartExplosionRadius = 5;
    bool IsAllowedDetectVegetation = false;
    float VegetationExplostionForce = 100, VegetationRadius = 5;
    bool IsAllowedDetectProjectilImpact = false; ///< leaves the impacts of `ImpactScheme` on what it catches
    engine::Held<ProjectileImpactScheme> ImpactScheme;
    engine::Ref<engine::Sceneling> Owner;
    /// Called after each victim was damaged.
    engine::Listener<const engine::Ref<Health>&> TargetHit;

private:
    void OnObjectEnabled() override;
    void OnFrame(float deltaTime) override;
    void Collect(const engine::Ref<engine::Collider>& collider);
    void PlaceImpact(const engine::Ref<engine::Collider>& collider, const WhoIsResult& whoIs);
    void ProcessDamage(const engine::Ref<Health>& health);

    bool ExplodeOnActiation = false;     ///< goes off whenever its object is activated
    float VerticalOffset = -1;           ///< metres from the origin up to the centre of the damage
    float MinDistanceScaleRatio = 0.25f; ///< share of damage and push at the edge
    float HumanMassMod = 0.5f, VehicleMassMod = 1.5f, BreakableObjMassMod = 0.5f;

    float currentRadius = 0, maxRadius = 0; ///< metres
    bool isRunning = false;
    engine::Vector3 origin;
    engine::List<engine::Ref<Health>> healthTargets; ///< not reached yet
    engine::List<engine::Ref<FragmentablePart>> fragmentablePartTargets;
    engine::List<engine::Ref<DestroyableVegetation>> destroyableVegetationTargets;
    std::array<engine::Ref<engine::Collider>, 256> rayCastResults;
};

}
