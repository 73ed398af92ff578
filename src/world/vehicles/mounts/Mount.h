#pragma once
#include "engine/physics/Body.h"
#include "foundation/records/DamageTypes.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/vehicles/IVehicleComponent.h"

namespace engine {
class AnimalRagdoll;
class Animator;
}

namespace App {

class Health;
class MountDriver;

enum class MountAnimatorState : int32_t { Locomotion, Death };

class MountAnimatorHandler final : public engine::Component {
    ENGINE_TYPE(MountAnimatorHandler)
public:
    void SetMovement(float vertical, float horizontal);
    void SetState(MountAnimatorState state);

private:
    void OnObjectCreated() override;

    engine::Ref<engine::Animator> Animator;
};

/// A horse. It moves by the root motion of its clips, whose blend follows the rider's input.
class MountController final : public engine::Component, public IParalyzable, public IRepairable {
    ENGINE_TYPE(MountController)
public:
    /// Right and forward, each -1..1.
    void Move(float x, float y);
    /// It lies limp for that long, and then dies.
    void Paralyze(float seconds) override;
    void Repair() override;
    void HandleRagdoll(bool isEnabled);
    void HandleTriggers(bool isEnabled);
    void DismountDriver();

    engine::Ref<MountDriver> driver; ///< the player, while he rides

private:
    void OnObjectCreated() override;
    void OnFrame(float deltaTime) override;
    void OnRootMotion() override;
    void OnDie(const engine::Ref<Health>&, const engine::Ref<engine::Sceneling>&, DamageTypes, float);
    void PlaceHandles() const;

    float acceleration = 1, decceleration = 2; ///< of the forward value, per second
    float rotationSpeed = 10;                  ///< of the turning value, per second
    engine::Ref<engine::Sceneling> handles;    ///< what the rider's hands hold
    engine::Ref<engine::Sceneling> handlesPositionInStay, handlesPositionInSprint, handlesPositionDismounted;
    engine::Ref<engine::AnimalRagdoll> animalRagdoll;
    float moveSpeedMultiplier = 1; ///< on the root motion
    float verticalMultiplier = 1;  ///< the forward value at full pace

    engine::Ref<MountAnimatorHandler> animatorHandler;
    engine::Ref<VehicleComponents> vehicleComponents;
    engine::Ref<Health> health;
    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<engine::Animator> animator;
    DurationTimer paralyzeTimer;
    engine::Freeze m_Constraints = engine::Freeze::Nothing; ///< as authored
    float verticalCurrent = 0, horizontalCurrent = 0;
    float verticalTo = 0, horizontalTo = 0;
};

}
