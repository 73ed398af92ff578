#pragma once
#include "world/characters/AgentComponent.h"

namespace engine {
class Body;
}

namespace App {

enum class CharacterRotationType : int32_t { None, LostWall, StandUp, Flip };

/// Turns the hero upright after a climb, over several physics steps and about a fixed point.
class CharacterRotator final : public AgentComponent {
    ENGINE_TYPE(CharacterRotator)
public:
    void CommonRotate(engine::Quaternion targetRotation, const engine::Ref<engine::Sceneling>& rotationPoint);
    void StandUp(engine::Quaternion targetRotation, const engine::Ref<engine::Sceneling>& rotationPoint);
    /// Over and down, until he is nearly upright.
    void Flip(const engine::Ref<engine::Sceneling>& rotationPoint);
    void Interrupt() { FixingRotation = false; }

    bool FixingRotation = false; ///< a correction runs: do not turn or move him

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnPhysicsStep(float step) override;
    void Start(CharacterRotationType type, const engine::Ref<engine::Sceneling>& rotationPoint,
               engine::Quaternion targetRotation, float speed, float coeff);

    float flipRotationSpeed = 350, standUpRotationSpeed = 350, commonRotationSpeed = 180; ///< degrees a second
    float flipDownForce = 1000;                                                           ///< newtons

    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<engine::Sceneling> RotationPoint;
    engine::Quaternion TargetRotation;
    CharacterRotationType RotationType = CharacterRotationType::None;
    float speedCoeff = 1;
    engine::Vector3 rotationAxis;
    float rotationSpeed = 0;
};

}
