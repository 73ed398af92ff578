#pragma once
#include "world/characters/damage/IParalyzable.h"
#include "world/vehicles/heavy/WalkerManager.h"

namespace App {

class Health;
class TransformerAnimatorHandler;
class WeaponController;

class TransformerManager final : public WalkerManager {
    ENGINE_TYPE(TransformerManager)
public:
    VehicleType DriverType() const override { return VehicleType::Transformer; }
    /// Each may be missing.
    engine::Ref<WeaponController> PrimaryWeapon() const { return WeaponOf("MechPrimaryAttack"); }
    engine::Ref<WeaponController> SecondaryWeapon() const { return WeaponOf("MechSecondaryAttack"); }

private:
    void SetControllerActive(bool isActive) override;
    engine::Ref<CabinDriver> DriverOf(const Object& owner) const override;
    engine::Ref<WeaponController> WeaponOf(std::string_view buttonName) const;
};

/// Walks a robot relative to the camera, under stronger gravity than the world's.
class TransformerController final : public engine::Component, public IParalyzable {
    ENGINE_TYPE(TransformerController)
public:
    /// Sideways and forward. It lapses after a quarter second.
    void Move(float x, float y);
    bool IsActive() const { return isActive; }
    void SetIsActive(bool active);
    void Paralyze(float seconds) override { m_Paralysis.Start(*Rigidbody, seconds); }

    engine::Ref<App::TransformerManager> TransformerManager;

private:
    void OnObjectCreated() override;
    void OnFrame(float deltaTime) override;
    void OnPhysicsStep(float step) override;

    float RunThreshold = 0.5f;                              ///< stick magnitude
    float MaxForwardSpeed = 7;                              ///< m/s
    float RotationSpeed = 80;                               ///< 1/s
    float WalkSoundInterval = 0.5f, RunSoundInteval = 0.8f; ///< seconds between footsteps
    float GravityMultiplicator = 2;                         ///< on top of the world's gravity
    float AnimSpeedRun = 1, AnimSpeedWalk = 0.75f;          ///< values of the animator's "Forward"

    engine::Ref<TransformerSounds> Sounds;
    engine::Ref<engine::Body> Rigidbody;
    engine::Ref<TransformerAnimatorHandler> AnimatorHandler;
    engine::Ref<Health> health;
    engine::Ref<engine::Sceneling> m_CameraTransform;
    bool isActive = false;
    WalkInput m_Input;
    BodyParalysis m_Paralysis;
    StepClock m_Steps;
};

}
