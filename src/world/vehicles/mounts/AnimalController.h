#pragma once
#include "world/characters/damage/IParalyzable.h"
#include "world/vehicles/heavy/Technology.h"
#include "world/vehicles/heavy/WalkerManager.h"

namespace engine {
class Animator;
}

namespace App {

class AnimalAnimatorHandlerBase;
class AnimalController;
class Health;

class AnimalManager final : public WalkerManager {
    ENGINE_TYPE(AnimalManager)
public:
    VehicleType DriverType() const override { return VehicleType::Animal; }

private:
    void SetControllerActive(bool isActive) override;
    engine::Ref<CabinDriver> DriverOf(const Object& owner) const override;
};

class AnimalTechnology : public VehicleTechnology {
    ENGINE_TYPE(AnimalTechnology)
public:
    void Initialize(const engine::Ref<AnimalController>& controller);

protected:
    engine::Ref<AnimalController> m_AnimalController;
};

/// Jets on an animal. It is steered in the air as on the ground, and lands only once the jets are off.
class AnimalFlyTechnology final : public JetTechnology<AnimalTechnology> {
    ENGINE_TYPE(AnimalFlyTechnology)
public:
    void Reset() override { m_Flight.Land(); }

private:
    void OnActivate() override;
    void OnMove(engine::Vector2 move) override;
    void OnPhysicsStep(float) override;

    float m_LaunchForce = 8000;                 ///< newton seconds
    float m_UpForce = 8000, m_DownForce = 8000; ///< newtons
    float m_MoveForce = 1000;                   ///< newtons for each m/s of `m_MaxForwardSpeed`
    engine::Held<engine::AudioClip> m_LaunchSound;
};

/// Walks a ridden animal relative to the camera. Subclasses add its attack.
class AnimalController : public VehicleComponent, public IParalyzable {
    ENGINE_TYPE(AnimalController)
public:
    /// Sideways and forward. It lapses after a quarter second.
    void Move(float x, float y);
    void MoveUp();
    void MoveDown();
    void ToggleTechnology();
    void Attack() { Attack(true); }
    /// Attacks while a weapon button of the manager's mapping is held.
    void UpdateAttack() { Attack(FindComponent<AnimalManager>()->FindPressedFireButton() != nullptr); }
    bool IsActive() const { return m_IsActive; }
    virtual void SetIsActive(bool isActive);
    bool IsCanFly() const { return CanFly && m_AnimalFlyTechnology; }
    bool IsFlying() const { return IsCanFly() && m_AnimalFlyTechnology->IsFlying(); }
    /// Whether there is ground within a metre below.
    bool TryLand() const { return bool(BoxCast.FindFooting(Sceneling(), 5)); }
    void Paralyze(float seconds) override { m_Paralysis.Start(*Rigidbody, seconds); }

    engine::Ref<engine::Animator> Animator;
    engine::Ref<TransformerSounds> Sounds;
    engine::Ref<engine::Body> Rigidbody;

protected:
    void OnInitialize() override;
    virtual bool CanUpdateMovement() const;
    virtual void Attack(bool isAttack);

    engine::Ref<AnimalAnimatorHandlerBase> AnimatorHandler;

private:
    void OnDespawn() override;
    void OnPhysicsStep(float step) override;
    void Walk(float step);
    /// Without a rider it may have been toppled, and its body doesn't turn by itself.
    void StandUp(float step);

    float RunThreshold = 0.5f;                              ///< stick magnitude
    float MaxForwardSpeed = 7;                              ///< m/s
    float WalkSoundInterval = 0.5f, RunSoundInteval = 0.8f; ///< seconds between footsteps
    bool CanFly = false;                                    ///< it then carries an `AnimalFlyTechnology`
    GroundProbe BoxCast;

    engine::Ref<Health> m_Health;
    engine::Ref<engine::Sceneling> m_CameraTransform;
    engine::Ref<AnimalFlyTechnology> m_AnimalFlyTechnology;
    bool m_IsActive = false;
    WalkInput m_Input;
    BodyParalysis m_Paralysis;
    StepClock m_Steps;
};

}
