#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"

namespace App {

class ExoskeletonTentacles;
class InputActions;

enum class LegsState : int32_t { None, Uplifting, Up, Lowering, Low, Ready };

/// Lifts the hero onto the tentacles by growing his capsule, and walks him on them.
class TentaclesLegsManager final : public engine::Object {
public:
    static constexpr const char* StandingUP_AnimationID = "StandingUP";

    explicit TentaclesLegsManager(const engine::Ref<ExoskeletonTentacles>& exoskeleton);

    void Activate();
    /// Without force the legs drop two frames later.
    void Stop(bool isForceStop);
    void OnUpdate(float deltaTime);
    void OnFixedUpdate(float fixedDeltaTime);
    /// The stick; it must be fed again within a quarter of a second.
    void Move(float x, float y);
    void OnLiftUp() { m_State = LegsState::Ready; }
    void OnLowering(float) { m_State = LegsState::Low; }

    bool IsActivate() const { return m_IsActivate; }
    LegsState State() const { return m_State; }

private:
    static constexpr float m_RunThreshold = 0.5f;      ///< stick deflection above which he runs
    static constexpr float m_RotationSpeed = 80;       ///< per second
    static constexpr float m_GravityMultiplicator = 2; ///< extra gravity
    static constexpr float m_AnimSpeedRun = 1, m_AnimSpeedWalk = 0.75f;
    static constexpr float DefaultMovementSpeed = 10; ///< metres per second

    void StandingUp_OnNotify();
    void OnExitStandingUP();
    void OnUpLifting(float deltaTime);
    void OnLow();
    void UpdateMovement(float deltaTime);
    engine::Vector3 MoveAccordingToCameraDirection(float deltaTime) const;
    engine::Vector2 Stick() const;

    engine::Ref<ExoskeletonTentacles> m_TentaclesExoskeleton;
    engine::Ref<InputActions> m_Input;
    float m_MovementSpeed = DefaultMovementSpeed; ///< metres per second
    bool m_IsActivate = false;
    engine::Vector2 m_Move;           ///< length at most 1
    float m_CleanTimer = 0;           ///< seconds until `m_Move` is forgotten
    engine::Vector3 m_OriginalCenter; ///< of the hero's capsule
    float m_OriginalHeight = 0;
    LegsState m_State = LegsState::None;
};

}
