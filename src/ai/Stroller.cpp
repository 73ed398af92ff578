/*
 * Walks a character about by choosing one goal after another, and lets fear or a target take over.
 * Each update picks one case in a fixed order: off the mesh, scared, after a target, strolling.
 * All of them share m_Wait as their timer, and m_IsHurried tells whether the last state was a run.
 * Chasing and coming back open all areas to the legs; the next stroll that starts, or a new spawn,
 * restores those noted in OnInitialize.
 */
#include "ai/Stroller.h"
#include "agents/EnemyAgent.h"
#include "agents/FearData.h"
#include "agents/PlayerAgent.h"
#include "ai/AICharacterController.h"
#include "ai/EnemyBlackboard.h"
#include "app/gameplay/GameplayDirector.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"

ENGINE_DESCRIBE(App::Stroller) {
    ENGINE_FIELD(m_Reach);
    ENGINE_FIELD(m_Pause);
    ENGINE_FIELD(m_Goals);
}

namespace App {

using engine::Random;
using engine::Vector3;

void Stroller::OnInitialize(const engine::Ref<Agent>& agent) {
    m_Agent = agent.As<EnemyAgent>();
    if (agent->NavMeshAgent()) m_Areas = agent->NavMeshAgent()->Areas();
}

void Stroller::OnSpawned() {
    if (m_Agent && m_Agent->NavMeshAgent()) m_Agent->NavMeshAgent()->SetAreas(m_Areas);
    m_IsHurried = false;
    m_Wait = 0;
    // The goal starts where it stands, so the first update does not take the distance to an old
    // goal for a blocked way.
    m_Goal = Position();
    m_Gait = Random::Range(0.36f, 0.46f);
    // The streets fill where the player is.
    const auto player = gameplayDirector ? gameplayDirector->Player() : nullptr;
    m_Way = player ? (player->Position() - Position()).Flat().Unit() : Random::OnUnitSphere().Flat().Unit();
}

void Stroller::OnUpdate(float deltaTime) {
    const auto controller = m_Agent ? m_Agent->AICharacterController() : nullptr;
    if (!controller || !controller->IsBehaviourRunning()) return;
    const auto legs = m_Agent->NavMeshAgent();
    if (!legs->IsOnMesh()) return ComeBack(deltaTime);
    // While a path is pending, the remaining distance says nothing yet about the new goal.
    const bool hasArrived = !legs->IsPathPending() && legs->RemainingDistance() <= legs->StoppingDistance();
    if (m_Agent->IsScared()) {
        const Vector3 away =
            (Position() - m_Agent->Blackboard()->GetValue<FearData>(EnemyBlackboardKey::FearData).SourcePosition)
                .Flat();
        // A new run starts on the first scared update and after each arrival, while the threat is
        // nearer than 60 m. If Go fails, m_IsHurried stays false and the next update tries again.
        if (hasArrived || !m_IsHurried) m_IsHurried = away.Length() < 60 && Go(away.Unit(), 1);
        return;
    }
    if (const auto target = m_Agent->GetTarget()) return Pursue(target->Sceneling()->Position(), deltaTime);
    if (std::exchange(m_IsHurried, false)) legs->SetSpeed(m_Gait);
    // The wait counts down only after arrival, as the first test ends the condition before it. A
    // pause of 3 s drawn at departure is thus spent at the goal.
    if (!hasArrived || (m_Wait -= deltaTime) > 0) return;
    if (legs->Areas() != m_Areas) legs->SetAreas(m_Areas);
    if (Distance(m_Goal.Flat(), Position().Flat()) > 3) m_Way = -m_Way; // there was no way
    m_Wait = Go(m_Way, m_Gait) ? Random::Range(0.0f, m_Pause) : 0.5f;
}

void Stroller::Pursue(Vector3 place, float deltaTime) {
    // A chase that begins from a stroll acts at once; after that the aim is renewed every half
    // second.
    if (std::exchange(m_IsHurried, true) && (m_Wait -= deltaTime) > 0) return;
    m_Wait = 0.5f;
    m_Agent->NavMeshAgent()->SetAreas(engine::NavFilter::AllAreas); // the road is no refuge
    if (Distance(place, Position()) < 1.8f)
        m_Agent->AICharacterController()->AbortMovement();
    else
        m_Agent->AICharacterController()->SetDestination(place, 1);
}

/// Somebody threw it onto the road: it may cross that until it is back where it belongs.
void Stroller::ComeBack(float deltaTime) {
    if ((m_Wait -= deltaTime) > 0) return;
    m_Wait = 1;
    const auto legs = m_Agent->NavMeshAgent();
    legs->SetAreas(engine::NavFilter::AllAreas);
    const auto home = engine::Navigation::Nearest(Position(), 30, Goals());
    // With home 1.5 m away it is put there directly; at 12 m it is set on the mesh where it stands
    // and walks the rest.
    if (home && legs->Warp(home.distance < 2 ? home.position : Position()))
        m_Agent->AICharacterController()->SetDestination(home.position, m_Gait);
}

bool Stroller::Go(Vector3 direction, float speed) {
    // The random part is at most 0.8 long against a direction of 1, so the way bends by about 53
    // degrees at most and never turns back. With a reach of 30 the wish lies 10 to 30 m off.
    const Vector3 wish =
        Position() + (direction + 0.8f * Random::OnUnitSphere().Flat()).Unit() * Random::Range(m_Reach / 3, m_Reach);
    const auto place = engine::Navigation::Nearest(wish, 10, Goals());
    m_Goal = place ? place.position : Position();
    // Without a place the next try looks the other way. The goal is then its own position, so
    // OnUpdate does not turn m_Way round a second time.
    m_Way = place ? (m_Goal - Position()).Flat().Unit() : -direction;
    return place && m_Agent->AICharacterController()->SetDestination(m_Goal, speed);
}

}
