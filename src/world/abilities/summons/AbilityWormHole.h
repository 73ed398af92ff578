#pragma once
#include "world/abilities/Ability.h"
#include "world/characters/ragdoll/BodyHold.h"

namespace App {

class AbilityWormHoleDetection;
class VehicleComponents;

/// A spinning hole in the ground that drifts to the nearest enemy, drags loose bodies in, and sinks and despawns what
/// touches it. It closes after a time, once it is empty.
class AbilityWormHole final : public Ability {
    ENGINE_TYPE(AbilityWormHole)
public:
    bool CanActivate() override;
    /// Minimum seconds that it stays open.
    float GetHoleTimeDeactivation() const;

private:
    using Object = engine::Ref<engine::Sceneling>;

    void OnInitialized() override;
    void OnActivated(engine::Vector3 point) override;
    void OnUpdate(float deltaTime) override;
    void OnDeactivated() override;
    void OnOwnerDied() override;

    // The hole
    void HoleInitialization(engine::Vector3 point);
    void SetTargetToPursuite();
    void ClearHoleTarget();
    void PursuiteTarget(float deltaTime);
    void HoleResting(float deltaTime);
    void HoleExpansion(float deltaTime);
    void DeactivateHole();
    void SetholeSizeByAddedTarget(const Object& object);
    engine::Vector3 getHoleSizeByTarget(const Object& object) const;
    float getMaxAxisSizeOfTarget(const Object& object) const;

    // Its victims
    static bool bDoesEnemyDriveVehicle(const Object& object);
    float getEfficientPullDistance() const { return hole->LocalScale().x * 0.75f; }
    bool isTargetInEffectivePullDistance(const Object& object) const;
    void SetPullTargets();
    void StartPulling(const Object& object);
    void PullTargetsIntoHole(float deltaTime);
    void CollisionHit(const Object& object);
    static BodyHold TakeOffNavigation(const Object& object);
    void Sink(const Object& object, float deltaTime);
    void DespawnDoneObjects(bool all);
    void Dispose(const Object& object);
    void DespawnVehicle(const engine::Ref<VehicleComponents>& vehicle);

    Object hole;
    engine::Ref<AbilityWormHoleDetection> holeDetection;
    engine::Vector3 holeDefaultScale{3, 0.001f, 3};
    float maxDistanceToTarget = 50; ///< metres, for aiming and for the chase
    float maxAxisSize = 12;         ///< metres; the largest thing that the hole adapts to

    engine::Vector3 holeTargetScale;
    bool bHoleIsGrowing = true;
    float holeMovingSpeed = 0.1f;          ///< share of the remaining way a second
    float yPosition = 0;                   ///< the height that it keeps
    double holeBlockTime = 0;              ///< physics time before which it does not chase
    double wormHoleTimeAction = 0;         ///< physics time after which it closes
    Object holeTarget;                     ///< the enemy that it chases
    std::vector<BodyHold> pullHoleTargets; ///< being dragged in
    std::vector<BodyHold> targetsToDone;   ///< swallowed
    engine::CallHandle m_ChaseSearch, m_PullSearch;
};

}
