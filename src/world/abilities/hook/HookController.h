#pragma once
#include "engine/physics/Physics.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilitySounds.h"

namespace engine {
class Line;
}

namespace App {

class HookEffect;
class VehicleComponents;

/// Ties two things together and yanks them into each other. Each use of the power sets one point; the pulls are in
/// HookPulls.cpp.
class HookController final : public engine::Component {
    ENGINE_TYPE(HookController)
public:
    enum class JointType : int32_t { FixedPoint, Vehicle, Enemy };

    struct PointJoint {
        engine::Ref<engine::Sceneling> pointTransformOwner; ///< of the collider that was hit
        engine::LifeRef<engine::Sceneling> pointObject;     ///< of the body; nothing without one
        engine::Vector3 pointPosition;
        engine::Ref<engine::Body> pointRigidBody;
        JointType jointType = JointType::FixedPoint;
        engine::Ref<engine::Sceneling> jointSceneling; ///< the rope's end; it moves with what was hit
        engine::Vector3 impactVector;                  ///< from the hero to what was hit; a crash dents this way
    };

    void Initialize(const engine::Ref<PlayerAgent>& hero);
    /// Within reach, and no pull is running.
    bool isCorrectPoint(const engine::RayHit& hit) const;
    void SetPointHit(const engine::RayHit& hit);
    /// Stops everything at once and gives the bodies back.
    void ResetController();
    void DeactivateEffect();
    bool IsBusy() const { return isWorkingWithPoints; }

    static engine::Ref<engine::Body> GetPointRigidBody(const engine::RayHit& hit);
    static JointType GetJointType(const engine::RayHit& hit);
    /// Of a small one the rider is pulled instead.
    static bool IsVehicleHuge(const engine::Ref<VehicleComponents>& vehicle);

private:
    void OnFrame(float deltaTime) override;
    void CheckPointStates();
    bool arePointsTransformCorrect() const;
    engine::Runlet SetHitPointEffect(engine::Vector3 toPoint);
    void SetGrip(int value);
    void KillObject(const engine::Ref<engine::Sceneling>& object);
    void PlayRandomSound(const AbilityClips& clips) const;
    bool IsLight(const PointJoint& point) const;
    /// No body, or a heavy one: what is slammed against it stays pinned for a while.
    bool IsAnchor(const PointJoint& point) const;

    engine::Runlet RunPull(PointJoint first, PointJoint second);
    engine::Runlet BreakFixedPointToFixed(PointJoint fixedJoint1, PointJoint fixedJoint2);
    engine::Runlet BreakFixedPointToEnemy(PointJoint fixedJoint, PointJoint enemyJoint);
    engine::Runlet BreakFixedPointToVehicle(PointJoint fixedJoint, PointJoint vehicleJoint);
    engine::Runlet BreakEnemyToVehicle(PointJoint enemyJoint, PointJoint vehicleJoint);
    engine::Runlet BreakEnemyToEnemy(PointJoint enemyJoint1, PointJoint enemyJoint2);
    engine::Runlet BreakVehicleToVehicle(PointJoint vehicleJoint1, PointJoint vehicleJoint2);

    AbilityClips bodyWallCrashSound, smallCrashSound, mediumCrashSound, hitSound;
    engine::Ref<engine::Line> pathLineRenderer; ///< flashes from the hand to the point
    float movableRBMass = 11;                   ///< kg; lighter bodies fly to the other end

    engine::Ref<HookEffect> hookEffect;
    engine::Ref<PlayerAgent> player;
    engine::List<PointJoint> pointjoints; ///< up to two, in the order they were set
    engine::RunletHandle runlet;          ///< the pull
    bool isWorkingWithPoints = false;
    bool m_IsAiming = false;
    float activatedTime = 0; ///< seconds that this pull has been running
};

/// The power that drives the `HookController` on its object.
class AbilityHook final : public Ability {
    ENGINE_TYPE(AbilityHook)
public:
    bool CanActivate() override {
        return AimHit() && hookController->isCorrectPoint(AimHit()) && Ability::CanActivate();
    }
    float GetEnergyConsumationModifier() override;

private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    /// The object stays shown: the controller finishes by itself.
    void OnDeactivated() override {}
    void OnDisabled() override;

    engine::Ref<HookController> hookController;
};

}
