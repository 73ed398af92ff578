#pragma once
#include "engine/scene/Layers.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class HumanAgent;
class MovingPlatformGeneric;
class SplinoTrainManager;

/// Throws aside what a train runs into, but spares those who ride on it.
class TrainBumper final : public GameplayManager {
    ENGINE_TYPE(TrainBumper)
public:
    void SetCollisionIgnore(const engine::Ref<engine::Collider>& collider, bool isIgnored);
    /// The hero has left the train.
    void ResetPlayer();

    bool characterBumper = false;                        ///< else it is the one for vehicles
    engine::Ref<MovingPlatformGeneric> assignedPlatform; ///< may be missing

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;
    void ThrowCharacter(HumanAgent& agent, const SplinoTrainManager& train) const;

    float minSpeedToRagdoll = 5;                            ///< metres per second
    float throwVehicleForce = 20, throwCharacterForce = 20; ///< factors on the train's speed
    float collisionStayFrequencyCheck = 0.1f;               ///< seconds
    engine::LayerMask collisionLayers;
    DurationTimer triggerStayTimer;
};

}
