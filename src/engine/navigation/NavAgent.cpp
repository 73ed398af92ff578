/*
 * Connects agent components with the walkers that the crowds simulate. Enabling an agent adds its
 * walker to the crowd of its agent type and the agent to a shared list; disabling undoes both.
 * Settings are copied to the walker by Apply, and path requests are passed on to the crowd. Once
 * per navigation phase StepAll reads the objects' positions into the walkers, steps each crowd,
 * and writes the results back to the objects.
 */
#include "engine/navigation/NavAgent.h"
#include "engine/loop/Loop.h"
#include "engine/navigation/NavCrowd.h"
#include "engine/navigation/NavObstacle.h"

namespace engine {

namespace {

// Holds an agent exactly while its m_IsIn is true. The pointers do not own, so an agent must leave
// before it is destroyed.
std::vector<NavAgent*> s_Agents;

const AtPhase s_Navigation(Phase::Navigation, "navigation", [](float delta) { NavAgent::StepAll(delta); });

}

NavAgent::NavAgent() : m_Walker(std::make_unique<NavCrowdAgent>()) {}
// The crowd and s_Agents both hold raw pointers, which must be gone before m_Walker is freed.
NavAgent::~NavAgent() { OnObjectDisabled(); }

void NavAgent::OnObjectEnabled() {
    NavCrowd& crowd = NavWorld::Of(m_AgentType).Crowd(); // first of all: content may name a type that does not exist
    const Vector3 body = Sceneling()->Position();
    // A warp made while disabled counts only if the object has not been moved since; otherwise the
    // object's present position wins.
    m_Walker->position = m_WarpedTo && m_BodyAtWarp == body ? *m_WarpedTo : body;
    m_WarpedTo.reset();
    m_Written = body;
    // Must be set before Apply, which fills in the filter only then, and the crowd needs the
    // filter to find the walker's polygon.
    m_IsIn = true;
    Apply();
    crowd.Add(*m_Walker);
    s_Agents.push_back(this);
}

void NavAgent::OnObjectDisabled() {
    // Makes a second call harmless: destruction, marking as destroyed and disabling all end up
    // here.
    if (!std::exchange(m_IsIn, false)) return;
    NavWorld::Of(m_AgentType).Crowd().Remove(*m_Walker);
    std::erase(s_Agents, this);
}

void NavAgent::Apply() {
    NavCrowdAgent& walker = *m_Walker;
    walker.radius = m_Radius, walker.speed = m_Speed, walker.acceleration = m_Acceleration,
    walker.stoppingDistance = m_StoppingDistance;
    walker.brakes = m_Brakes, walker.repaths = m_Repaths, walker.quality = int(m_Avoidance),
    walker.priority = m_Priority;
    // Settings changed while disabled leave the filter as it was; OnObjectEnabled applies them
    // again.
    if (m_IsIn) walker.filter = NavWorld::Filter(Filter());
}

void NavAgent::SetAgentType(int type) {
    if (type == m_AgentType) return;
    Navigation::AgentType(type); // raises an error for one that does not exist
    const bool wasIn = m_IsIn;
    // Leaves while m_AgentType still names the old crowd, since the walker is looked up there. The
    // path is lost on the way.
    if (wasIn) OnObjectDisabled();
    m_AgentType = type;
    if (wasIn) OnObjectEnabled();
}

void NavAgent::SetAreaCost(int area, float cost) {
    if (area < 0 || area >= NavFilter::MaxAreas) return;
    m_AreaCosts[size_t(area)] = cost;
    Apply();
}

bool NavAgent::SetDestination(Vector3 destination) {
    return m_IsIn && NavWorld::Of(m_AgentType).Crowd().SetDestination(*m_Walker, destination);
}
// Without a path, the agent's own position.
Vector3 NavAgent::Destination() const { return HasPath() || IsPathPending() ? m_Walker->destination : NextPosition(); }
bool NavAgent::SetPath(const NavPath& path) {
    return m_IsIn && NavWorld::Of(m_AgentType).Crowd().SetPath(*m_Walker, path);
}
void NavAgent::ReadPath(NavPath& path) const { NavWorld::Of(m_AgentType).Crowd().ReadPath(*m_Walker, path); }
void NavAgent::ClearPath() {
    if (m_IsIn) NavWorld::Of(m_AgentType).Crowd().ClearPath(*m_Walker);
}
bool NavAgent::FindPath(Vector3 destination, NavPath& path) const {
    return NavWorld::Of(m_AgentType).Crowd().FindPath(*m_Walker, destination, path);
}

bool NavAgent::HasPath() const { return m_Walker->hasPath; }
bool NavAgent::IsPathPending() const { return m_Walker->isPending; }
NavStatus NavAgent::PathStatus() const { return m_Walker->status; }
float NavAgent::RemainingDistance() const { return NavWorld::Of(m_AgentType).Crowd().Remaining(*m_Walker); }
bool NavAgent::IsOnMesh() const { return m_Walker->isOnMesh; }
Vector3 NavAgent::Velocity() const { return m_Walker->velocity; }
Vector3 NavAgent::DesiredVelocity() const { return m_Walker->desired; }
bool NavAgent::IsStopped() const { return m_Walker->isStopped; }

void NavAgent::SetStopped(bool isStopped) {
    if (m_Walker->isStopped == isStopped) return;
    // Comes before the flag changes: an agent about to go on is still stopped here, so its walker
    // takes the object's position.
    if (m_IsIn) TakeBody();
    m_Walker->isStopped = isStopped;
    m_Walker->velocity = m_Walker->desired = {};
}

bool NavAgent::Warp(Vector3 position) {
    if (!position.IsFinite()) return false;
    if (!m_IsIn) {
        const NavWorld& world = NavWorld::Of(m_AgentType);
        const NavWorld::Place place = world.Ground(position, NavWorld::Filter(Filter()));
        if (m_MovesObject) Sceneling()->SetPosition(place.polygon ? place.position : position);
        // Keeps the position asked for, not the one on the mesh, so that enabling searches from
        // there again. m_BodyAtWarp is read afterwards and shows whether the object has moved
        // since.
        m_WarpedTo = position;
        m_BodyAtWarp = Sceneling()->Position();
        return place.polygon;
    }
    NavWorld::Of(m_AgentType).Crowd().Warp(*m_Walker, position);
    if (m_MovesObject) {
        Sceneling()->SetPosition(m_Walker->position);
        // Otherwise TakeBody would take this move for one made by others.
        m_Written = m_Walker->position;
    }
    return m_Walker->isOnMesh;
}

Vector3 NavAgent::NextPosition() const { return m_IsIn ? m_Walker->position : Sceneling()->Position(); }
void NavAgent::SetNextPosition(Vector3 position) {
    if (m_IsIn) NavWorld::Of(m_AgentType).Crowd().MoveTo(*m_Walker, position);
}

/// Before a step: the object may have been moved by others.
void NavAgent::TakeBody() {
    const Vector3 body = Sceneling()->Position();
    // A walker that steers itself ignores the object unless somebody else moved it. With
    // m_MovesObject off, a lagging object therefore does not pull the walker back.
    const bool follows = m_Walker->isStopped || !m_Walker->isOnMesh || (m_MovesObject && body != m_Written);
    if (follows) NavWorld::Of(m_AgentType).Crowd().MoveTo(*m_Walker, body);
    m_Written = body;
}

void NavAgent::MoveBody(float seconds) {
    if (m_Walker->isStopped || !m_Walker->isOnMesh) return;
    if (m_MovesObject && m_Walker->position != m_Written) {
        Sceneling()->SetPosition(m_Walker->position);
        m_Written = m_Walker->position;
    }
    const Vector3 direction = m_Walker->velocity.Flat();
    // Turns only above 0.1 metres a second, where the direction means something. At 120 degrees a
    // second, a step of 0.02 seconds turns by at most 2.4 degrees.
    if (m_TurnsObject && direction.LengthSquared() > 0.01f)
        Sceneling()->SetRotation(
            RotateTowards(Sceneling()->Rotation(), Quaternion::Look(direction), m_AngularSpeed * seconds));
}

void NavAgent::StepAll(float seconds) {
    // The order matters: the worlds are updated first, then obstacles and objects report where
    // they are, then the crowds move, and only then are objects written.
    NavWorld::Update(false);
    static std::vector<NavDynamicObstacle> bumps;
    bumps.clear();
    NavObstacle::StepAll(seconds, bumps);
    for (NavAgent* agent : s_Agents) agent->TakeBody();
    // The index is the agent type; types without a world have a null entry.
    for (size_t i = 0; i < NavWorld::All().size(); ++i)
        if (NavWorld::All()[i]) NavWorld::Of(int(i)).Crowd().Step(seconds, bumps);
    for (NavAgent* agent : s_Agents) agent->MoveBody(seconds);
}

}

ENGINE_DESCRIBE_ENUM(engine::Avoidance) {
    // The numbers must match the enum. Apply hands them to the walker as its quality, where 0
    // switches avoidance off.
    type.values = {{"None", 0}, {"Low", 1}, {"Medium", 2}, {"Good", 3}, {"High", 4}};
}

ENGINE_DESCRIBE(engine::NavAgent) {
    using engine::NavAgent;
    // Only settings are listed. The walker, m_IsIn and the remembered positions are state of the
    // running agent.
    ENGINE_FIELD(m_AgentType);
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_Height);
    ENGINE_FIELD(m_Speed);
    ENGINE_FIELD(m_Acceleration);
    ENGINE_FIELD(m_AngularSpeed);
    ENGINE_FIELD(m_StoppingDistance);
    ENGINE_FIELD(m_Brakes);
    ENGINE_FIELD(m_Repaths);
    ENGINE_FIELD(m_MovesObject);
    ENGINE_FIELD(m_TurnsObject);
    ENGINE_FIELD(m_Avoidance);
    ENGINE_FIELD(m_Priority);
    ENGINE_FIELD(m_Areas);
    ENGINE_FIELD(m_AreaCosts);
}
