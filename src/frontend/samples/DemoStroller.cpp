/*
 * Makes a walker wander around the place where it began. The NavAgent only plans, with its own
 * moving and turning switched off: its steering becomes a wish for DemoWalker, and each frame it
 * is put back where the body really stands.
 */
#include "frontend/samples/DemoStroller.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "frontend/samples/DemoWalker.h"

ENGINE_DESCRIBE(engine::DemoStroller) {
    ENGINE_FIELD(m_Reach);
    ENGINE_FIELD(m_Pause);
}

namespace engine {

void DemoStroller::OnFirstFrame() {
    m_Agent = Sceneling()->FindOrAdd<NavAgent>();
    m_Walker = FindComponent<DemoWalker>();
    m_Walker->SetHomeRadius(0);
    m_Agent->SetMoving(false);
    m_Agent->SetTurning(false);
    m_Agent->SetSpeed(Random::Range(1.2f, 1.7f));
    m_Home = m_Synced = Sceneling()->Position();
    m_Wait = Random::Range(0.0f, m_Pause);
}

void DemoStroller::OnFrame(float delta) {
    const Vector3 place = Sceneling()->Position();
    // How the agent went since it was put on the body: its steering, and how others push it.
    if (delta > 0) m_Way = Lerp(m_Way, (m_Agent->NextPosition() - m_Synced).Flat() / delta, delta / 0.15f);
    // Held up means that the agent wants more than 0.5 m/s while the body made less than 0.2 m/s.
    // It needs m_Synced from the frame before, so it must come before the update below.
    const bool isHeldUp = m_Way.Length() > 0.5f && Distance(place, m_Synced) < 0.2f * delta;
    m_HeldUp = isHeldUp ? m_HeldUp + delta : 0;
    m_Synced = place;
    m_Agent->SetNextPosition(place);
    if (!m_Agent->IsOnMesh()) { // somebody threw it onto the road
        if (const NavPoint back = Navigation::Nearest(place, 20, m_Agent->Filter()))
            m_Way = (back.position - place).Flat().Unit() * m_Agent->Speed();
    } else if (!m_Agent->IsPathPending() &&
               ((m_Agent->RemainingDistance() < 0.6f && (m_Wait -= delta) < 0) || m_HeldUp > 2)) {
        // Comes here when the wait is over, which runs only within 0.6 m of the goal, or after two
        // seconds held up.
        const Vector3 wish = m_Home + Random::InsideUnitSphere().Flat() * m_Reach;
        if (const NavPoint next = Navigation::Nearest(wish, 5, m_Agent->Filter()))
            m_Agent->SetDestination(next.position);
        m_Wait = Random::Range(0.0f, m_Pause);
        m_HeldUp = 0;
    }
    // The agent's full speed becomes a wish of length 0.5.
    m_Walker->SetWish(m_Way.Length() > 0.1f ? m_Way / m_Agent->Speed() * 0.5f : Vector3());
}

}
