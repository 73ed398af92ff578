#pragma once
#include "world/characters/AgentComponent.h"

namespace App {

/// Drives a miner's animator, and his body by its root motion.
class MinerControl final : public AgentComponent {
    ENGINE_TYPE(MinerControl)
public:
    void SetMinerType(int id);
    /// One pick stroke.
    void Mine();
    void SetWalk(bool isWalking);
    /// `move` is in world space; `deltaTime` is the time since the last call.
    void Move(engine::Vector3 move, float deltaTime);
    // Footstep events of the shared clips
    void RightFootSplash() {}
    void LeftFootSplash() {}

    bool ApplyRotationForAI = false; ///< turns the body itself instead of leaving that to the navigation agent

private:
    void OnRootMotion() override;

    float movingTurnSpeed = 360, stationaryTurnSpeed = 36; ///< degrees per second
    float moveSpeedMultiplier = 1, animSpeedMultiplier = 1;
    float turnAmount = 0; ///< radians
    float forwardAmount = 0;
    int minerTypeId = 0;
};

}
