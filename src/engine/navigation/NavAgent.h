#pragma once
#include "engine/navigation/NavFilter.h"
#include "engine/navigation/NavPath.h"
#include "engine/scene/Component.h"

namespace engine {

struct NavCrowdAgent;

enum class Avoidance : uint8_t { None, Low, Medium, Good, High };

/// Finds a path over the navigation mesh and steers along it with local avoidance. It moves and rotates its object or,
/// with that turned off, advances an internal position that the mover reads and writes back. Requests fail while it is
/// disabled or off the mesh; it joins the mesh automatically.
class NavAgent final : public Builtin {
    ENGINE_TYPE(NavAgent)
public:
    NavAgent();
    ~NavAgent() override;

    /// False when the request is refused. The search completes within a few frames; until then the status reads
    /// complete.
    bool SetDestination(Vector3 destination);
    Vector3 Destination() const;
    bool SetPath(const NavPath& path);
    /// The remaining path.
    void ReadPath(NavPath& path) const;
    void ClearPath();
    /// With this agent's areas and costs, from where it stands.
    bool FindPath(Vector3 destination, NavPath& path) const;

    bool HasPath() const;
    bool IsPathPending() const; ///< a search runs
    NavStatus PathStatus() const;
    float RemainingDistance() const; ///< metres; infinite while a search runs, 0 without a path
    bool IsOnMesh() const;
    Vector3 Velocity() const;
    Vector3 DesiredVelocity() const; ///< towards the next corner

    /// A stopped agent keeps its path, never moves its object, and goes on from where that is.
    void SetStopped(bool isStopped);
    bool IsStopped() const;
    /// Also before it is enabled. False when there is no mesh near.
    bool Warp(Vector3 position);
    Vector3 NextPosition() const;
    void SetNextPosition(Vector3 position);

    void SetMoving(bool moves) { m_MovesObject = moves; }
    bool IsMoving() const { return m_MovesObject; }
    void SetTurning(bool turns) { m_TurnsObject = turns; }
    bool IsTurning() const { return m_TurnsObject; }

    float Speed() const { return m_Speed; }
    void SetSpeed(float speed) {
        m_Speed = speed;
        Apply();
    }
    float Acceleration() const { return m_Acceleration; }
    void SetAcceleration(float acceleration) {
        m_Acceleration = acceleration;
        Apply();
    }
    float AngularSpeed() const { return m_AngularSpeed; }
    void SetAngularSpeed(float degrees) { m_AngularSpeed = degrees; }
    float StoppingDistance() const { return m_StoppingDistance; }
    void SetStoppingDistance(float distance) {
        m_StoppingDistance = distance;
        Apply();
    }
    float Radius() const { return m_Radius; }
    void SetRadius(float radius) {
        m_Radius = radius;
        Apply();
    }
    float Height() const { return m_Height; }
    void SetHeight(float height) { m_Height = height; }
    bool IsBraking() const { return m_Brakes; }
    void SetBraking(bool brakes) {
        m_Brakes = brakes;
        Apply();
    }
    bool IsRepathing() const { return m_Repaths; }
    void SetRepathing(bool repaths) {
        m_Repaths = repaths;
        Apply();
    }
    Avoidance AvoidanceQuality() const { return m_Avoidance; }
    void SetAvoidanceQuality(Avoidance quality) {
        m_Avoidance = quality;
        Apply();
    }
    int AvoidancePriority() const { return m_Priority; }
    void SetAvoidancePriority(int priority) {
        m_Priority = priority;
        Apply();
    }
    int AgentType() const { return m_AgentType; }
    void SetAgentType(int type);
    uint32_t Areas() const { return m_Areas; }
    void SetAreas(uint32_t areas) {
        m_Areas = areas;
        Apply();
    }
    void SetAreaCost(int area, float cost); ///< of this agent alone; infinity closes the area
    NavFilter Filter() const { return {m_AgentType, m_Areas, m_AreaCosts}; }

    /// Updates all agents.
    static void StepAll(float seconds);

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { OnObjectDisabled(); }
    void Apply();
    void TakeBody();
    void MoveBody(float seconds);

    int m_AgentType = 0;
    float m_Radius = 0.4f, m_Height = 1.8f; ///< metres, for avoidance
    float m_Speed = 3.5f;                   ///< metres a second
    float m_Acceleration = 8;
    float m_AngularSpeed = 120; ///< degrees a second
    float m_StoppingDistance = 0;
    bool m_Brakes = true;  ///< slows down before the destination
    bool m_Repaths = true; ///< searches again when the mesh changes
    bool m_MovesObject = true, m_TurnsObject = true;
    Avoidance m_Avoidance = Avoidance::Good;
    int m_Priority = 50; ///< avoidance priority: yields to equal and lower numbers
    uint32_t m_Areas = NavFilter::AllAreas;
    NavFilter::Costs m_AreaCosts = NavFilter::AreasOwn; ///< negative where the area's own counts

    std::unique_ptr<NavCrowdAgent> m_Walker;
    bool m_IsIn = false;
    Vector3 m_Written;                 ///< the position last written to the object
    std::optional<Vector3> m_WarpedTo; ///< while disabled
    Vector3 m_BodyAtWarp;
};

}
