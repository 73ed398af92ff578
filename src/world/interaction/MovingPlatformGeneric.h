#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {
enum class Sight;
}

namespace App {

class Agent;
class Health;
class TrainBumper;

/// Carries the people in the trigger beside it: while they are inside they are its children.
class MovingPlatformGeneric final : public engine::Component {
    ENGINE_TYPE(MovingPlatformGeneric)
public:
    /// Lets all go where they are, dead or alive. Call it before the platform is destroyed, or it takes them along.
    void ReleaseAll(bool kill);

    engine::List<engine::Ref<Health>> AttachedHealths;
    engine::Ref<TrainBumper> AssignedHumanBumper; ///< may be missing

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override { TryAttach(collider); }
    void OnTriggerStay(const engine::Ref<engine::Collider>& collider) override { TryAttach(collider); }
    void OnTriggerExit(const engine::Ref<engine::Collider>& collider) override;
    void OnObjectDisabled() override { ReleaseAll(false); }
    void OnLateFrame(float) override;
    void TryAttach(const engine::Ref<engine::Collider>& collider);
    void Detach(const engine::Ref<Health>& health);
    void SetSight(const engine::Ref<Health>& health, engine::Sight sight);
    void AddVelocity(const engine::Ref<Health>& health, engine::Vector3 velocity);
    void OnDespawned(const engine::Ref<Agent>& agent);

    float m_Yaw = 0;            ///< degrees, in the last frame
    engine::Vector3 m_Position; ///< in the last frame
    engine::Vector3 m_Velocity; ///< metres per second
};

}
