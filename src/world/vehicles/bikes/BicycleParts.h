#pragma once
#include "world/characters/AgentComponent.h"
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class AudioSource;
class Body;
}

namespace App {

class BicycleController;
class RotateObject;

/// Spins wheels and pedals where physics does not.
class BicycleAnimator final : public engine::Component {
    ENGINE_TYPE(BicycleAnimator)
public:
    /// Metres per second, degrees.
    void SetSpeed(float speed, float steerAngle);
    void UpdateRotateObjects(bool isOn);

private:
    void OnObjectCreated() override;

    float wheelDiameter = 0.5f; ///< metres
    float pedalsRatio = 0.5f;
    engine::Ref<RotateObject> frontWheel, backWheel, pedals;
    engine::Ref<engine::Sceneling> handles;
    bool initialized = false;
};

/// Sets up the springs of a jointed bicycle and moves their meshes. Every object may be missing.
class SuspensionManager final : public VehicleComponent {
    ENGINE_TYPE(SuspensionManager)
public:
    void Setup();

    engine::Ref<engine::Sceneling> fSuspension, rSuspension; ///< carry the joints
    engine::Ref<engine::Sceneling> chain, frontSuspensionMesh, spring;

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;

    bool enable = false;
    float frontSpring = 0, frontDamper = 0, rearSpring = 0, rearDamper = 0;
    // Rest poses
    engine::Vector3 fWheelInitLocalPos, springInitLocalScale = engine::Vector3::One;
    engine::Quaternion chainInitLocalRot, frontSuspensionInitLocalRot;
    engine::Ref<BicycleController> bicycleController;
};

/// Puts the moving parts of a jointed bicycle back to their rest poses whenever it changes hands.
class BicycleResetor final : public VehicleComponent {
    ENGINE_TYPE(BicycleResetor)
public:
    void SavePositions();
    void ResetPositions();

private:
    struct SavedTransformations {
        engine::Ref<engine::Sceneling> object;
        engine::Vector3 localPos;
        engine::Quaternion localRot;
        engine::Vector3 localScale;
    };

    void OnObjectCreated() override { SavePositions(); }
    void OnObjectEnabled() override { ResetPositions(); }
    void OnObjectDisabled() override { ResetPositions(); }
    void OnSpawn() override { ResetPositions(); }
    void OnDespawn() override { ResetPositions(); }

    engine::List<SavedTransformations> saved;
    engine::Ref<SuspensionManager> suspensionManager; ///< may be missing
    engine::List<engine::Ref<engine::Body>> allRigidbodies;
};

class BicycleSounds final : public UpdatableVehicleComponent {
    ENGINE_TYPE(BicycleSounds)
private:
    void OnUpdate(float deltaTime) override;

    engine::Ref<engine::AudioSource> pedallingAudioSource, bodyHitAudioSource, tyreHitFAudioSource, tyreHitRAudioSource;
    float fHitCoolDown = 0, rHitCoolDown = 0, bHitCoolDown = 0, hopCoolDown = 0; ///< 0..1
};

/// On the hero: feeds his animator while he rides a jointed bicycle.
class CyclistAnimController final : public AgentComponent {
    ENGINE_TYPE(CyclistAnimController)
public:
    engine::Ref<BicycleController> CurrentBicycleController;

private:
    void OnFrame(float) override;
};

}
