// The six pulls of the hook, one for each pair of point kinds. Every body is held by a `BodyHold` that lives in the
// coroutine, so it is released however the coroutine ends.
#include "world/abilities/hook/HookController.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/hits/Hits.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Body, engine::Clamp01, engine::Freeze, engine::NextFrame, engine::NextPhysicsStep, engine::Push,
    engine::Ref, engine::Runlet, engine::Seconds, engine::Time, engine::Vector3;

namespace {

using PointJoint = HookController::PointJoint;

constexpr float TopPullSpeed = 50; // metres a second
constexpr float ReleaseImpulse = 50;
constexpr float VehicleClearance = 2.5f; // metres; dragged right onto a wall, a vehicle stays stuck in it

/// The speed and the time limit of one pull.
class PullClock {
public:
    // The deadline is fixed on construction, so any wait between creating the clock and entering
    // the loop uses up pulling time.
    PullClock(float startSpeed, float rate, float seconds)
        : m_Speed(startSpeed), m_Rate(rate), m_End(Time::PhysicsNow() + seconds) {}
    bool HasTime() const { return m_End > Time::PhysicsNow(); }
    /// Accelerates; returns this step's distance in metres.
    float Advance() {
        // Closes a share of the gap to the top speed on each step. From 3 m/s at rate 10 with a
        // 0.02 s step, the speed becomes 3 + 47 * 0.2 = 12.4 m/s and the step about 0.25 m. Rate
        // times step must stay below 1, or the speed overshoots the top.
        m_Speed += (TopPullSpeed - m_Speed) * Time::PhysicsDelta() * m_Rate;
        return m_Speed * Time::PhysicsDelta();
    }

private:
    float m_Speed, m_Rate;
    double m_End;
};

/// The object at one end of the rope: the point's own, or the rider who was pulled off it.
class RopeEnd {
public:
    explicit RopeEnd(const PointJoint& point) : m_Point(point) { Take(point.pointObject.Get()); }
    // Switches this end to another object, such as a rider in place of his vehicle. Position() and
    // MoveTo() then follow the new object, while Vehicle(), Dent() and FlingTowards() still refer
    // to the original point.
    void Take(const Ref<engine::Sceneling>& object) {
        m_Hold = BodyHold(object);
        m_Hold.BlockDespawn();
    }
    /// Its body was destroyed or despawned.
    bool IsLost() const { return !m_Point.pointRigidBody.IsEmpty() && !m_Hold; }
    Ref<engine::Sceneling> Object() const { return m_Hold.Target(); }
    // A point without a body has nothing to hold, so its recorded position stands in.
    Vector3 Position() const { return m_Hold ? PositionOf(Object()) : m_Point.pointPosition; }
    /// Where the rope is tied.
    Vector3 Knot() const { return m_Point.jointSceneling ? m_Point.jointSceneling->Position() : Position(); }

    // Places the object directly, so its velocity is cleared to keep physics from adding motion of
    // its own. The hips are looked up on every call because a human may go limp only after the
    // pull has begun.
    void MoveTo(Vector3 position) {
        if (!m_Hold) return;
        MoveWhole(Object(), position);
        if (const auto body = MainBody(); body && !body->IsKinematic()) body->SetVelocity({});
        if (const auto hips = LimpHipsOf(Object())) m_Hold.SetUsesGravity(hips, false);
    }
    void Drag(Vector3 goal, float metres) { MoveTo(MoveTowards(Position(), goal, metres)); }
    /// Drags it, with the rope's end at its centre.
    void DragWithRope(Vector3 goal, float metres) {
        // Moving the marker to the object's centre makes Knot() equal Position() from here on.
        Drag(goal, metres);
        if (m_Point.jointSceneling) m_Point.jointSceneling->SetPosition(Position());
    }
    /// Weightless and frozen, until the routine ends.
    void Pin() {
        if (const auto body = MainBody()) m_Hold.SetUsesGravity(body, false).SetFrozen(body, Freeze::Everything);
    }
    /// A light body flies on, past the other end.
    void FlingTowards(const PointJoint& other) const {
        // The direction comes from the points as they were set: by now the ends nearly coincide
        // and would give no usable direction. A kinematic body ignores forces, so that is switched
        // off first. An impulse of 50 adds 5 m/s to a 10 kg body.
        if (!m_Hold) return;
        m_Point.pointRigidBody->SetKinematic(false);
        m_Point.pointRigidBody->AddForce((other.pointPosition - m_Point.pointPosition).Unit() * ReleaseImpulse,
                                         Push::Impulse);
    }
    void Dent() const { App::Dent(m_Point.pointTransformOwner, m_Point.impactVector, Knot()); }

    Ref<VehicleComponents> Vehicle() const {
        return m_Point.pointObject ? m_Point.pointObject->FindInParents<VehicleComponents>() : nullptr;
    }
    Ref<AbstractVehicleDriver> KickOffDriver() const {
        return Vehicle() ? Vehicle()->KickOffCurrentDriver(true, false) : nullptr;
    }
    bool IsHugeVehicle() const { return Vehicle() && HookController::IsVehicleHuge(Vehicle()); }

private:
    // Limp hips take precedence, so a ragdoll is stopped or pinned by its hips; otherwise it is
    // the object's own body. Null when nothing is held.
    Ref<Body> MainBody() const {
        const auto hips = LimpHipsOf(Object());
        return hips || !m_Hold ? hips : Object()->FindComponent<Body>();
    }

    PointJoint m_Point;
    BodyHold m_Hold;
};

/// Keeps `carried` at its place on `carrier`. The caller awaits this coroutine and owns both ends.
Runlet Cling(RopeEnd* carried, RopeEnd* carrier, Vector3 place, float seconds) {
    // The place is converted to the host's local space once and back to world space on every step,
    // so the carried object follows the host as it moves and turns. Without a host nothing is
    // moved, and this only waits, leaving the carried object as it was.
    const auto host = carrier->Object();
    const Vector3 local = host ? host->PointToLocal(place) : place;
    for (const double end = Time::PhysicsNow() + seconds; end > Time::PhysicsNow() && !carrier->IsLost();) {
        if (host) carried->MoveTo(host->PointToWorld(local));
        co_await NextPhysicsStep();
    }
}

void ResetDriver(const Ref<AbstractVehicleDriver>& driver) {
    if (driver && !driver->Running()) driver->ResetStates();
}

}

// The points are taken by value because DeactivateEffect empties the list they came from while the
// pull is still running.
Runlet HookController::RunPull(PointJoint first, PointJoint second) {
    using enum JointType;
    isWorkingWithPoints = true;
    activatedTime = 0;
    const auto rank = [](const PointJoint& point) {
        return point.jointType == FixedPoint ? 0 : point.jointType == Enemy ? 1 : 2;
    };
    // Sorting by rank reduces the ordered pairs to six cases: a vehicle followed by an enemy is
    // swapped and handled as enemy to vehicle. The tests below rely on it, so a fixed second point
    // means that both are fixed.
    if (rank(first) > rank(second)) std::swap(first, second);
    if (second.jointType == FixedPoint)
        co_await BreakFixedPointToFixed(first, second);
    else if (first.jointType == FixedPoint && second.jointType == Enemy)
        co_await BreakFixedPointToEnemy(first, second);
    else if (first.jointType == FixedPoint)
        co_await BreakFixedPointToVehicle(first, second);
    else if (second.jointType == Enemy)
        co_await BreakEnemyToEnemy(first, second);
    else if (first.jointType == Enemy)
        co_await BreakEnemyToVehicle(first, second);
    else
        co_await BreakVehicleToVehicle(first, second);
    // Not reached when ResetController stops the coroutine, which is why that method clears the
    // flag itself.
    isWorkingWithPoints = false;
}

Runlet HookController::BreakFixedPointToFixed(PointJoint fixedJoint1, PointJoint fixedJoint2) {
    RopeEnd first(fixedJoint1), second(fixedJoint2);
    // A fixed point may still have a body, such as a loose object. It moves if it is light, if the
    // other end has no body, or if both are heavy. With a limit of 11 kg, a 5 kg body flies to a
    // 100 kg one that stays put, but the 100 kg one moves towards a bare wall.
    const auto isMovable = [this](const PointJoint& point, const PointJoint& other) {
        return point.pointRigidBody &&
               (IsLight(point) || !other.pointRigidBody || (IsAnchor(point) && IsAnchor(other)));
    };
    const bool moves1 = isMovable(fixedJoint1, fixedJoint2), moves2 = isMovable(fixedJoint2, fixedJoint1);
    // Shares the movement out by mass when both ends move. With 20 kg and 40 kg the ratio is 2, so
    // the first covers twice the step and the second half of it. With one moving end it stays 1,
    // and no mass of a missing body is read.
    const float massRatio =
        moves1 && moves2 ? fixedJoint2.pointRigidBody->Mass() / fixedJoint1.pointRigidBody->Mass() : 1;
    // Two bare points, or a pair where neither end may move, skip the loop and go straight to the
    // clean-up.
    for (PullClock clock(3, 10, 5); (moves1 || moves2) && clock.HasTime() && !first.IsLost() && !second.IsLost();) {
        const float step = clock.Advance();
        // Evaluated anew on each call, so the second end heads for where the first has just been
        // moved.
        const auto end1 = [&] { return moves1 ? first.Position() : fixedJoint1.pointPosition; };
        const auto end2 = [&] { return moves2 ? second.Position() : fixedJoint2.pointPosition; };
        if (moves1) first.DragWithRope(end2(), step * massRatio);
        if (moves2) second.DragWithRope(end1(), step / massRatio);
        if (Distance(end1(), end2()) <= 0.05f) break;
        co_await NextPhysicsStep();
    }
    // Two bare points meet without a sound.
    if (fixedJoint1.pointRigidBody || fixedJoint2.pointRigidBody) PlayRandomSound(bodyWallCrashSound);
    if (moves1) first.FlingTowards(fixedJoint2);
    if (moves2) second.FlingTowards(fixedJoint1);
    co_await NextFrame();
    DeactivateEffect();
    co_await Seconds(0.1);
}

Runlet HookController::BreakFixedPointToEnemy(PointJoint fixedJoint, PointJoint enemyJoint) {
    RopeEnd fixed(fixedJoint), human(enemyJoint);
    const bool isLight = IsLight(fixedJoint), isAnchor = IsAnchor(fixedJoint);
    // A target who is riding must leave his vehicle before he can be dragged away from it.
    if (human.KickOffDriver()) co_await Seconds(0.05);
    KillObject(human.Object());
    for (PullClock clock(3, 10, 7.5f); clock.HasTime() && !fixed.IsLost() && !human.IsLost();) {
        const float step = clock.Advance();
        // Only a light body is followed as it moves; otherwise the goal stays at the point that
        // was hit.
        const auto goal = [&] { return isLight ? fixed.Position() : fixedJoint.pointPosition; };
        human.DragWithRope(goal(), step);
        if (isLight) fixed.DragWithRope(human.Position(), step);
        if (Distance(goal(), human.Position()) <= 0.05f) break;
        co_await NextPhysicsStep();
    }
    PlayRandomSound(bodyWallCrashSound);
    // The pin lasts only as long as `human` holds the body, so the five-second wait at the end is
    // what keeps him stuck there. New points are refused during that time too, since RunPull has
    // not returned.
    if (isAnchor) human.Pin();
    co_await NextFrame();
    DeactivateEffect();
    co_await Seconds(0.1);
    if (isLight) fixed.FlingTowards(enemyJoint);
    if (isAnchor) co_await Seconds(5);
}

Runlet HookController::BreakFixedPointToVehicle(PointJoint fixedJoint, PointJoint vehicleJoint) {
    // `vehicle` stays on the vehicle for the dent, while `pulled` may switch to the rider.
    RopeEnd fixed(fixedJoint), vehicle(vehicleJoint), pulled(vehicleJoint);
    const bool isLight = IsLight(fixedJoint), isAnchor = IsAnchor(fixedJoint), isVehicleHuge = vehicle.IsHugeVehicle();
    PullClock clock(6, 30, 7.5f);
    const auto driver = vehicle.KickOffDriver();
    const bool pullsRider = driver && !isVehicleHuge;
    if (pullsRider) {
        pulled.Take(driver->Sceneling());
        co_await Seconds(0.05);
        KillObject(pulled.Object());
        co_await Seconds(0.05);
    }
    // For a vehicle the goal is shifted from the wall towards the player: with the point 20 m away
    // from him, it lies 17.5 m away. A rider is pulled right onto the point.
    const Vector3 goal = MoveTowards(fixedJoint.pointPosition, player->Position(), pullsRider ? 0 : VehicleClearance);
    while (clock.HasTime() && !fixed.IsLost() && !pulled.IsLost()) {
        const float step = clock.Advance();
        // A light object flies to the vehicle or rider, which is not moved. It stops 1 m from a
        // vehicle's position, which lies inside its bulk, but closes to 0.1 m on a rider.
        if (isLight) {
            fixed.DragWithRope(pulled.Position(), step);
            if (Distance(fixed.Position(), pulled.Position()) <= (pullsRider ? 0.1f : 1)) break;
        } else {
            // A vehicle is moved without touching its marker, which is parented to it and so stays
            // where the hook struck; the dent is placed there.
            if (pullsRider)
                pulled.DragWithRope(goal, step);
            else
                pulled.Drag(goal, step);
            if (Distance(pulled.Position(), goal) <= 1) break;
        }
        co_await NextPhysicsStep();
    }
    PlayRandomSound(isVehicleHuge ? mediumCrashSound : bodyWallCrashSound);
    pulled.Pin();
    if (isVehicleHuge) vehicle.Dent();
    DeactivateEffect();
    co_await NextFrame();
    if (isLight) fixed.FlingTowards(vehicleJoint);
    // A rider simply stays pinned, while a vehicle is kept in place relative to the heavy object,
    // in case that object moves.
    if (isAnchor && pullsRider)
        co_await Seconds(5);
    else if (isAnchor)
        co_await Cling(&pulled, &fixed, pulled.Position(), 3.5f);
    if (isVehicleHuge) ResetDriver(driver);
}

Runlet HookController::BreakEnemyToVehicle(PointJoint enemyJoint, PointJoint vehicleJoint) {
    RopeEnd human(enemyJoint), vehicle(vehicleJoint), rider(vehicleJoint);
    PullClock clock(3, 10, 7.5f);
    const bool isVehicleHuge = vehicle.IsHugeVehicle();
    // The driver of a huge vehicle keeps his seat here, and `driver` stays null, so the loop pulls
    // the human to the vehicle instead.
    const auto driver = isVehicleHuge ? nullptr : vehicle.KickOffDriver();
    if (driver) {
        rider.Take(driver->Sceneling());
        co_await Seconds(0.05);
        KillObject(rider.Object());
        co_await Seconds(0.05);
    }
    KillObject(human.Object());
    while (clock.HasTime() && !human.IsLost() && !rider.IsLost()) {
        // With a rider both ends move, so each takes half: a step of 0.4 m becomes 0.2 m from
        // either side, and the gap closes at the same rate.
        const float step = clock.Advance() * (driver ? 0.5f : 1);
        // On a vehicle the goal is the marker, which moves with it, so the human lands where the
        // hook struck and not at the centre.
        const auto goal = [&] { return driver ? rider.Position() : vehicle.Knot(); };
        human.DragWithRope(goal(), step);
        if (driver) rider.DragWithRope(human.Position(), step);
        if (Distance(human.Position(), goal()) <= 0.1f) break;
        co_await NextPhysicsStep();
    }
    PlayRandomSound(smallCrashSound);
    if (isVehicleHuge) vehicle.Dent();
    const Vector3 knot = vehicle.Knot(); // the next pair reuses the marker
    co_await NextFrame();
    DeactivateEffect();
    co_await Seconds(0.1);
    // Cleared early so that new points can be set while the human still clings. Starting the next
    // pull stops this coroutine, and that releases him.
    isWorkingWithPoints = false;
    if (!isVehicleHuge) co_return;
    co_await Cling(&human, &vehicle, knot, 3);
    // He is no longer carried along, but his body stays held until this wait ends.
    co_await Seconds(5);
}

Runlet HookController::BreakEnemyToEnemy(PointJoint enemyJoint1, PointJoint enemyJoint2) {
    RopeEnd first(enemyJoint1), second(enemyJoint2);
    KillObject(first.Object());
    KillObject(second.Object());
    for (PullClock clock(3, 15, 2.5f); clock.HasTime() && !first.IsLost() && !second.IsLost();) {
        // Each human takes half the step, as both move towards each other.
        const float step = clock.Advance() * 0.5f;
        first.DragWithRope(second.Position(), step);
        second.DragWithRope(first.Position(), step);
        if (Distance(first.Position(), second.Position()) <= 0.1f) break;
        co_await NextPhysicsStep();
    }
    PlayRandomSound(bodyWallCrashSound);
    co_await NextFrame();
    DeactivateEffect();
    co_await NextFrame();
}

Runlet HookController::BreakVehicleToVehicle(PointJoint vehicleJoint1, PointJoint vehicleJoint2) {
    RopeEnd first(vehicleJoint1), second(vehicleJoint2);
    // Read from the struck bodies before an end may be switched to a rider, so these remain the
    // vehicles' masses.
    const float mass1 = vehicleJoint1.pointRigidBody->Mass(), mass2 = vehicleJoint2.pointRigidBody->Mass();
    // Kills the driver; in a small vehicle he is pulled instead. One without a driver counts as big.
    const auto empty = [this](RopeEnd& end, bool& isHuge) {
        const auto driver = end.KickOffDriver();
        isHuge = !driver || end.IsHugeVehicle();
        if (!isHuge) end.Take(driver->Sceneling());
        if (driver) KillObject(driver->Sceneling());
        return driver;
    };
    bool isVehicleHuge1 = false, isVehicleHuge2 = false;
    const auto driver2 = empty(second, isVehicleHuge2), driver1 = empty(first, isVehicleHuge1);
    const bool areBothHuge = isVehicleHuge1 && isVehicleHuge2;

    for (PullClock clock(5, 15, 7.5f); clock.HasTime() && !first.IsLost() && !second.IsLost();) {
        const float step = clock.Advance();
        // A huge vehicle is represented by its marker, a small one by the rider who was taken from
        // it.
        const auto end1 = [&] { return isVehicleHuge1 ? first.Knot() : first.Position(); };
        const auto end2 = [&] { return isVehicleHuge2 ? second.Knot() : second.Position(); };
        if (areBothHuge) {
            // The lighter one travels farther; both stop before they overlap.
            const Vector3 gap = second.Position() - first.Position();
            // Steps are inversely proportional to mass. With 1000 kg, 3000 kg and a step of 0.1 m,
            // the first moves 0.4 m and the second about 0.13 m.
            const float step1 = step * (mass1 + mass2) / mass1, step2 = step * (mass1 + mass2) / mass2;
            // Scales the last step so that the markers end about 3.9 m apart. With the steps
            // above, 5 m apart gives a full share of 1, while 4.1 m gives 0.2 / 0.53, about 0.38,
            // and the loop ends. Already closer than 3.9 m, the share is 0 and nothing moves.
            const float share = Clamp01((Distance(end1(), end2()) - 3.9f) / (step1 + step2));
            first.MoveTo(first.Position() + gap.Unit() * (step1 * share));
            second.MoveTo(second.Position() - gap.Unit() * (step2 * share));
            if (share < 1) break;
        } else {
            // If just one vehicle is huge, it stands still and only the other one's rider flies.
            if (!isVehicleHuge1) first.DragWithRope(end2(), step);
            if (!isVehicleHuge2) second.DragWithRope(end1(), step);
            if (Distance(end1(), end2()) <= 0.1f) break;
        }
        co_await NextPhysicsStep();
    }
    PlayRandomSound(areBothHuge ? bodyWallCrashSound : mediumCrashSound);
    if (isVehicleHuge1) first.Dent();
    if (isVehicleHuge2) second.Dent();
    DeactivateEffect();
    co_await Seconds(0.5);
    ResetDriver(driver1);
    // Exactly one huge vehicle means that a rider hit it. He is carried at its centre for 3 s,
    // then stays held for 5 s more.
    if (isVehicleHuge1 != isVehicleHuge2) {
        RopeEnd &rider = isVehicleHuge1 ? second : first, &vehicle = isVehicleHuge1 ? first : second;
        co_await Cling(&rider, &vehicle, vehicle.Position(), 3);
        co_await Seconds(5);
    } else {
        co_await Seconds(0.35);
        ResetDriver(driver1);
        co_await Seconds(0.35);
        ResetDriver(driver2);
    }
}

}
