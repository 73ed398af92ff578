#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Math.h"

namespace engine {
class Animator;
class NavAgent;
class Sceneling;
struct Contact;
}

namespace App {

class Agent;
class EnemyAgent;
class HumanAgent;
class VehiclesManager;

/// Walks an NPC along the path of his navigation agent, which only plans: root motion carries the body. He gets on
/// where others, a parked car or the edge of the mesh would hold him for good, and lets cars pass before he crosses.
class PathFollower {
public:
    /// `hasTree`: AI modules also walk without a path. `vehicles` is missing in scenes without traffic.
    void Initialize(const engine::Ref<Agent>& owner, bool hasTree, const engine::Ref<VehiclesManager>& vehicles);
    void Reset();
    void StandOnGround();

    /// False when no path could be requested.
    bool GoTo(engine::Vector3 destination);
    void Stop();

    /// In each frame: turns the plan into the animator's "Forward" and "Turn", and the body towards the path.
    void SynchronizeAnimator(float deltaTime, bool isBlocked);
    /// Each time the animator moves the root.
    void ApplyRootMotion(bool isBlocked);
    /// Remembers the vehicle that he touches.
    void OnContact(const engine::Contact& contact);

private:
    void LookForWayBack();
    void StepBack();
    float GroundHeight(engine::Vector3 place);
    engine::Quaternion TurnedTowards(engine::Vector3 direction, float deltaTime) const;
    engine::Vector3 PlannedStep(float deltaTime);
    bool WaitsForTraffic(float deltaTime);
    void GiveUpWhereNoWayLeadsOn(float deltaTime);

    engine::Ref<engine::Sceneling> m_Body;
    engine::Ref<engine::Animator> m_Animator;
    engine::Ref<engine::NavAgent> m_Agent;
    engine::Ref<HumanAgent> m_Human;
    engine::Ref<EnemyAgent> m_Enemy;
    engine::Ref<VehiclesManager> m_Vehicles;
    bool m_HasTree = false;
    engine::Vector2 m_SmoothDeltaPosition, m_Velocity; ///< in the body's frame (sideways, ahead); m and m/s
    engine::Vector3 m_GroundPoint, m_GroundNormal;     ///< the plane it walks on; no normal before it is known
    engine::Vector3 m_VehicleNormal;                   ///< towards him from the vehicle that he touches
    double m_VehicleContactTime = -1;
    float m_HeldUpTime = 0, m_SqueezeTime = 0; ///< seconds
    engine::Vector3 m_WayBack;                 ///< the place on the mesh that he walks to from off it; zero: none
    bool m_IsWaiting = false;                  ///< for a car that is about to pass
    float m_WaitTime = 0, m_LookTime = 0;      ///< seconds that he has waited, and until he looks again
    engine::Vector3 m_StoodAt;                 ///< since when he has come no farther:
    float m_StoodTime = 0;                     ///< seconds
};

}
