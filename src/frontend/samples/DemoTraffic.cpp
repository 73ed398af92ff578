/*
 * Steers a car round a closed loop of places in physics steps. The first frame finds the car,
 * turns the places into world space and picks the first target; each step then moves the target
 * on, chooses a wanted speed from the bend and from what stands ahead, and turns both into
 * throttle and steering for the car. m_Waiting carries the blocked time from step to step and
 * decides between standing, sounding the horn and creeping on.
 */
#include "frontend/samples/DemoTraffic.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "frontend/samples/DemoCar.h"
#include "frontend/samples/DemoCarSound.h"

ENGINE_DESCRIBE(engine::DemoTraffic) {
    ENGINE_FIELD(m_Way);
    ENGINE_FIELD(m_Speed);
}

namespace engine {

constexpr float BendSpeed = 4; ///< metres a second
constexpr float Patience = 4;  ///< seconds until it sounds its horn, and then pushes its way through

void DemoTraffic::OnFirstFrame() {
    m_Car = FindComponent<DemoCar>();
    if (const Ref<DemoCarSound> sound = FindComponent<DemoCarSound>()) sound->SetRunning(true);
    if (const Ref<engine::Sceneling> driver = Sceneling()->FindChild("Driver"))
        driver->FindComponent<Animator>()->Play("Sit");
    // Converted once, so places set after the first frame would stay in the parent's space and be
    // read as world points.
    if (const Ref<engine::Sceneling> parent = Sceneling()->Parent())
        for (Vector3& place : m_Way) place = parent->PointToWorld(place);
    // Whatever lies ahead and nearest comes first.
    float nearest = std::numeric_limits<float>::infinity();
    for (int i = 0; i < m_Way.Count(); ++i) {
        const Vector3 to = m_Way[i] - Sceneling()->Position();
        // If no place lies ahead, m_Next keeps its 0.
        if (Dot(to, Sceneling()->Forward()) > 0 && to.Length() < nearest) nearest = to.Length(), m_Next = i;
    }
}

// The look-ahead grows with the square of the speed, as a braking distance does: 1.5 m at a
// standstill, about 9.2 m at 8 m/s.
bool DemoTraffic::IsBlocked(Vector3 way, float speed) const {
    const Vector3 bumper = Sceneling()->PointToWorld({0, 0.8f, 2.1f});
    return bool(Physics::CastBox(bumper, {1.35f, 0.3f, 0.1f}, Quaternion::Look(way), way, 1.5f + speed * speed * 0.12f,
                                 {.hitsTriggers = false, .without = Sceneling()}));
}

void DemoTraffic::OnPhysicsStep(float step) {
    // An empty way would also make the modulo below divide by zero.
    if (m_Way.IsEmpty()) return;
    const Vector3 place = Sceneling()->Position();
    if (Distance(m_Way[m_Next].Flat(), place.Flat()) < 4) m_Next = (m_Next + 1) % m_Way.Count();
    const Vector3 way = (m_Way[m_Next] - place).Flat(), after = m_Way[(m_Next + 1) % m_Way.Count()] - m_Way[m_Next];
    const float turn = SignedAngle(Sceneling()->Forward().Flat(), way, Vector3::Up), speed = m_Car->Speed();

    // The coming bend counts from 18 m away and in full from 8 m. With an angle of 15 at 13 m it
    // gives 0.5 * 0.5 = 0.25, so a speed of 8 drops to 7. Facing away from the target slows the
    // car too.
    const float bend =
        Clamp01(std::max(Angle(way, after) / 30 * Clamp01((18 - way.Length()) / 10), std::abs(turn) / 20));
    float wanted = Lerp(m_Speed, BendSpeed, bend);
    m_Waiting = IsBlocked(way.Unit(), std::max(speed, 0.0f)) ? m_Waiting + step : 0;
    if (m_Waiting > 0 && m_Waiting < 2 * Patience) wanted = 0;
    // True only in the step that crosses Patience, so it honks once per wait. After twice that
    // time the car creeps, though still blocked.
    if (m_Waiting > Patience && m_Waiting - step <= Patience)
        if (const Ref<DemoCarSound> sound = FindComponent<DemoCarSound>()) sound->Honk();
    if (m_Waiting > 2 * Patience) wanted = 1.5f;

    // Half throttle is reached at 1.25 m/s too slow, and -1 at about 3.3 m/s too fast. At 0.5 m/s
    // or less, a car that should stop gets 0 instead of a negative value.
    const float throttle = wanted > speed ? Clamp((wanted - speed) * 0.4f, 0, 0.5f)
                           : speed > 0.5f ? Clamp((wanted - speed) * 0.3f, -1, 0)
                                          : 0;
    m_Car->Drive(throttle, turn / 25, false);
}

}
