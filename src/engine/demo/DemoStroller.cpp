/*
 * Strolls between random places around the point where it started. The agent only plans: its
 * movement is measured as a velocity, smoothed and passed to the walker as a wish, while the
 * body's real position is written back to the agent in each frame.
 */
#include "engine/demo/DemoStroller.h"
#include "engine/demo/DemoWalker.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"

ENGINE_DESCRIBE(engine::DemoStroller) {
    type.Field("m_Reach", &DemoStroller::m_Reach);
    type.Field("m_Pause", &DemoStroller::m_Pause);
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
    // How the agent went since it was put on the body: its steering, and how others push it.
    if (delta > 0) m_Way = Lerp(m_Way, (m_Agent->NextPosition() - m_Synced).Flat() / delta, delta / 0.15f);
    m_Synced = Sceneling()->Position();
    m_Agent->SetNextPosition(m_Synced);
    // The wait runs down only near the destination with no path pending, because && stops at the
    // first test that fails.
    if (!m_Agent->IsPathPending() && m_Agent->RemainingDistance() < 0.6f && (m_Wait -= delta) < 0) {
        const Vector3 wish = m_Home + Random::InsideUnitSphere().Flat() * m_Reach;
        if (const NavPoint place = Navigation::Nearest(wish, 5, m_Agent->Filter())) m_Agent->SetDestination(place.position);
        m_Wait = Random::Range(0.0f, m_Pause);
    }
    // Full agent speed becomes a wish of length 0.5, as in 1.5 / 1.5 * 0.5.
    m_Walker->SetWish(m_Way.Length() > 0.1f ? m_Way / m_Agent->Speed() * 0.5f : Vector3());
}

}
