/*
 * Carries an object along a spline at a given speed, from one control point to the next. Either
 * the frame or the physics hook hands the metres of its step to Advance, which stops at each point
 * on the way, raises the events and may change to another spline through TakeJunction. Whatever is
 * left of the step is then spent from the new place. Place finally turns the distance into a pose,
 * so the distance is the state and the pose follows from it.
 */
#include "engine/splines/SplineFollower.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"

ENGINE_DESCRIBE_ENUM(engine::SplineClamping) { type.values = {{"Clamp", 0}, {"Loop", 1}}; }
ENGINE_DESCRIBE_ENUM(engine::SplineJunction) { type.values = {{"Stay", 0}, {"Random", 1}}; }
ENGINE_DESCRIBE(engine::SplineJunctionControl) { ENGINE_FIELD(m_UsesJunction); }
ENGINE_DESCRIBE(engine::SplineFollower) {
    ENGINE_FIELD(m_Spline);
    ENGINE_FIELD(m_Distance);
    ENGINE_FIELD(m_Speed);
    ENGINE_FIELD(m_IsBackward);
    ENGINE_FIELD(m_Clamping);
    ENGINE_FIELD(m_Orients);
    ENGINE_FIELD(m_FacesTravel);
    ENGINE_FIELD(m_Junction);
    ENGINE_FIELD(m_MovesInPhysicsStep);
    ENGINE_FIELD(m_IsUnscaled);
    ENGINE_FIELD(m_BeginsAnew);
    type.Event("StartReached", &SplineFollower::m_StartReached);
    type.Event("EndReached", &SplineFollower::m_EndReached);
}

namespace engine {

void SplineFollower::SetSpline(const Ref<engine::Spline>& spline) {
    m_Spline = spline;
    // Fits the old distance to the length of the new spline. Without a spline the object stays
    // where it is.
    SetDistance(m_Distance);
}

void SplineFollower::SetDistance(float distance) {
    m_Distance = distance;
    if (!m_Spline) return;
    const float length = m_Spline->Length();
    // On a length of 10, a distance of 12 becomes 2 when looping and 10 when clamped. A length of
    // 0 cannot be repeated, so it is clamped as well.
    m_Distance =
        m_Clamping == SplineClamping::Loop && length > 0 ? Repeat(distance, length) : Clamp(distance, 0, length);
    Place(false);
}

void SplineFollower::OnFrame(float deltaTime) {
    constexpr float Longest = 0.1f; // seconds, after a hitch
    // At 5 metres per second, a hitch of a whole second moves the object by only 0.5 m.
    if (m_IsUnscaled) deltaTime = std::min(Time::UnscaledDelta(), Longest);
    if (!m_MovesInPhysicsStep) Advance(m_Speed * deltaTime);
}

void SplineFollower::OnPhysicsStep(float deltaTime) {
    if (m_MovesInPhysicsStep) Advance(m_Speed * deltaTime);
}

// The comparisons are strict, so the point it stands on is not found again and Advance gets on.
// Needs a spline.
std::pair<Ref<SplinePoint>, float> SplineFollower::NextPoint() const {
    const auto& points = m_Spline->Points();
    if (m_IsBackward) {
        for (int i = points.Count(); i-- > 0;)
            if (points[i]->Distance() < m_Distance) return {points[i], points[i]->Distance()};
        return {};
    }
    for (const auto& point : points)
        if (point->Distance() > m_Distance) return {point, point->Distance()};
    if (m_Distance < m_Spline->Length()) return {points.First(), m_Spline->Length()}; // the last curve of a closed one
    return {};
}

void SplineFollower::Advance(float metres) {
    // Listeners may disable the follower, destroy it or give it another spline, so all is read anew after each point.
    const Ref<SplineFollower> self(this);
    while (metres > 0 && m_Spline && m_Spline->Length() > 0) {
        const auto [point, distance] = NextPoint();
        if (!point) {
            if (m_Clamping == SplineClamping::Clamp) break;
            // Jumping to the other end uses up no metres and raises no event for the point there.
            m_Distance = m_IsBackward ? m_Spline->Length() : 0;
            continue;
        }
        const float gap = std::abs(distance - m_Distance);
        // Rounding may land on the point, which then counts as reached.
        const float next = m_Distance + (m_IsBackward ? -metres : metres);
        // From 9 with 3 metres to go and a point at 10, next is 12: the point is reached, 1 metre
        // is used and 2 remain.
        if (m_IsBackward ? next > distance : next < distance) {
            m_Distance = next;
            break;
        }
        metres -= gap;
        // Set before the event, so that listeners read the distance of the point itself.
        m_Distance = distance;
        m_PointReached.Raise(point);
        if (self && m_Spline && !TakeJunction(point) && !NextPoint().first)
            (m_IsBackward ? m_StartReached : m_EndReached).Raise();
        // Checked before any further member is touched, as a listener may have destroyed the
        // follower. A disabled one is still placed at the point it reached.
        if (!self) return;
        if (!IsActiveAndEnabled()) break;
    }
    // Runs even when there were no metres to go, so a standing follower keeps up with a spline
    // that moves.
    if (m_Spline) Place(true);
}

bool SplineFollower::TakeJunction(const Ref<SplinePoint>& point) {
    if (m_Junction == SplineJunction::Stay || !point->Connection()) return false;
    struct Branch {
        Ref<SplinePoint> point;
        bool isBackward;
    };
    // Only branches that lead on are taken: nothing turns round on the spot.
    const Vector3 travel = m_Spline->TangentAt(m_Distance) * (m_IsBackward ? -1.0f : 1.0f);
    List<Branch> branches;
    for (const auto& other : point->Connection()->Points()) {
        const auto spline = other ? other->Spline() : nullptr;
        if (!spline || !spline->Sceneling()->IsActive()) continue;
        // A branch whose tangent points against the travel is run through backward.
        const bool isBackward = Dot(spline->TangentAt(other->Distance()), travel) < 0;
        const bool isAtEnd = other == (isBackward ? spline->Points().First() : spline->Points().Last());
        if (!isAtEnd || spline->IsClosed()) branches.Add({other, isBackward});
    }
    if (branches.IsEmpty()) return false;
    const Branch& branch = branches[Random::Range(0, branches.Count())];
    // The connection lists this point too, so going straight on can be drawn like the other
    // branches.
    if (branch.point == point) return false;
    m_Spline = branch.point->Spline();
    m_IsBackward = branch.isBackward;
    m_Distance = branch.point->Distance();
    // The first point of a closed spline lies at 0 and at Length alike; going backward from 0
    // would count as standing at the end.
    if (m_IsBackward && m_Distance == 0) m_Distance = m_Spline->Length();
    return true;
}

void SplineFollower::Place(bool isMoving) {
    const Vector3 position = m_Spline->PositionAt(m_Distance);
    Quaternion rotation = m_Orients ? m_Spline->OrientationAt(m_Distance) : Sceneling()->Rotation();
    if (m_Orients && m_IsBackward && m_FacesTravel) rotation = rotation * Quaternion::Euler(0, 180, 0);
    // Only steps of the physics movement go through the body; SetDistance jumps there directly.
    const auto body = isMoving && m_MovesInPhysicsStep ? FindComponent<Body>() : nullptr;
    if (body && body->IsKinematic())
        body->MoveTo(position, rotation);
    else
        Sceneling()->SetPose(position, rotation);
}

}
