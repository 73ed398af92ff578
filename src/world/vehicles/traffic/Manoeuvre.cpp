/*
 * Plans a short drive as a chain of rear axle poses and then steers the car along it. Start puts
 * the car's pose into a best-first search, and each Update tries a few more poses until Finish
 * turns the chain into m_Way or the state becomes Impossible. Once it is Ready, Steer moves m_Next
 * along m_Way and IsBlocked tests the poses just ahead. Settle is the test for ground, water and
 * room that the search, IsBlocked and HasRoom share.
 */
#include "world/vehicles/traffic/Manoeuvre.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Sceneling.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Vector3;

namespace {

// Longer than the diagonal of a cell in Cell (about 1.06 m), so a step cannot end in the cell it
// began in and be rejected as already visited.
constexpr float Step = 1.5f;    ///< metres between two poses
constexpr float Caution = 1.2f; ///< of the turning radius: planned turns leave some lock to correct errors with

Vector3 HeadingAt(float yaw) { return {std::sin(yaw * engine::ToRadians), 0, std::cos(yaw * engine::ToRadians)}; }

}

void Manoeuvre::Start(const Car& car, const Goal& goal) {
    Clear();
    m_Car = car;
    m_Goal = goal;
    m_State = State::Searching;
    // Node 0 is where the car stands. Its `previous` of -1 marks the first step, for which Expand
    // and Advance have rules of their own.
    m_Nodes.push_back({CarPose()});
    m_Open.push_back({0, 0});
}

void Manoeuvre::Clear() {
    m_State = State::None;
    m_Nodes.clear();
    m_Open.clear();
    m_Closed.clear();
    m_Way.Clear();
    m_Next = 0;
}

// The rear axle is the reference because a car that rolls without skidding moves there straight
// along its heading, which keeps the arcs in Advance simple.
Manoeuvre::Pose Manoeuvre::CarPose() const {
    return {m_Car.root->PointToWorld({0, 0, m_Car.rearAxle}), m_Car.root->EulerAngles().y};
}

uint32_t Manoeuvre::Cell(const Pose& pose) {
    constexpr float Size = 0.75f, Turn = 15; // metres, degrees
    // Rounding down keeps -0.3 and 0.3 in different cells, where a plain cast would put both into
    // cell 0. Each index has 12 bits, so cells repeat after 4096 * 0.75 = 3072 m, far beyond a
    // search. The driving direction is not part of the key.
    const auto index = [](float value, float size) { return uint32_t(int(std::floor(value / size))) & 0xfff; };
    return index(pose.position.x, Size) | index(pose.position.z, Size) << 12 |
           uint32_t(engine::Repeat(pose.yaw, 360) / Turn) << 24;
}

float Manoeuvre::Estimate(const Pose& pose) const {
    constexpr float Greed = 1.5f; // finds a good way sooner than the best one
    // Turning costs way too: with a radius of 5 m, a quarter turn needs an arc of 7.9 m, which
    // outweighs a goal only 4 m off.
    const float turn = std::abs(engine::DeltaAngle(pose.yaw, m_Goal.yaw)) * engine::ToRadians * m_Car.turningRadius;
    return Greed * std::max(Distance(pose.position.Flat(), m_Goal.position.Flat()), turn);
}

void Manoeuvre::Update() {
    constexpr int NodesPerStep = 8, MostNodes = 2000;
    for (int i = 0; i < NodesPerStep && m_State == State::Searching; ++i) {
        // An empty heap means that no reachable pose is left to try; the limit on closed cells
        // ends searches that would go on too long.
        if (m_Open.empty() || int(m_Closed.size()) > MostNodes) {
            m_State = State::Impossible;
            return;
        }
        // The heap has its smallest estimate on top. Expand must push with the same comparison and
        // projection, or the order breaks.
        std::ranges::pop_heap(m_Open, std::greater(), &Open::estimate);
        const int index = m_Open.back().node;
        m_Open.pop_back();
        // This reference is good only until Expand or Finish, which add to or clear m_Nodes.
        const Pose& pose = m_Nodes[index].pose;
        // Cells close when taken out, not when put in, so several nodes may wait for one cell. The
        // first one out wins and the rest are skipped.
        if (!m_Closed.insert(Cell(pose)).second) continue;
        if (Distance(pose.position.Flat(), m_Goal.position.Flat()) < m_Goal.reach &&
            std::abs(engine::DeltaAngle(pose.yaw, m_Goal.yaw)) < m_Goal.slack)
            Finish(index);
        else
            Expand(index);
    }
}

void Manoeuvre::Expand(int index) {
    constexpr float ReverseCost = 1.5f, ShiftCost = 4, TurnCost = 0.3f; // for each metre, each time, each time
    // A copy, because the push_back below may move the nodes in memory.
    const Node from = m_Nodes[index];
    for (const bool isReverse : {false, true}) {
        // People move, so they matter only for setting off: a direction with somebody close is
        // dropped for the first step.
        if (from.previous < 0 && IsSomebodyClose(isReverse)) continue;
        for (const int turn : {0, -1, 1}) {
            const std::optional<Pose> pose = Advance(from, isReverse, turn);
            if (!pose) continue;
            const bool isShift = from.previous >= 0 && from.pose.isReverse != isReverse;
            // A straight step forwards costs 1.5. Changing from forwards to reverse with a new
            // turn costs 2.25 + 4 + 0.3 = 6.55, so shifts stay rare.
            const float cost = from.cost + Step * (isReverse ? ReverseCost : 1) + (isShift ? ShiftCost : 0) +
                               (turn != from.turn ? TurnCost : 0);
            m_Nodes.push_back({*pose, cost, index, turn});
            m_Open.push_back({cost + Estimate(*pose), int(m_Nodes.size()) - 1});
            std::ranges::push_heap(m_Open, std::greater(), &Open::estimate);
        }
    }
}

std::optional<Manoeuvre::Pose> Manoeuvre::Advance(const Node& from, bool isReverse, int turn) const {
    const bool isFirst = from.previous < 0;
    // Arc length over radius: at a radius of 5 m a step turns the car by 1.5 / 6 radians, about 14
    // degrees. The negative way in reverse also flips the turn, as it does with a real car.
    const float way = isReverse ? -Step : Step,
                turned = float(turn) * way / (m_Car.turningRadius * Caution) * engine::ToDegrees;
    const auto poseAt = [&](float share) {
        // The chord of an arc points midway between its first and last heading, hence half the
        // turn.
        const Vector3 heading = HeadingAt(from.pose.yaw + turned * share / 2);
        return Pose{from.pose.position + heading * (way * share), from.pose.yaw + turned * share, isReverse};
    };
    // Tested before the casts because it is much cheaper.
    if (m_Closed.contains(Cell(poseAt(1)))) return {};
    // A corner of the hull may swing past a post between two poses that miss it.
    const int parts = isFirst ? 4 : turn != 0 ? 2 : 1;
    for (int part = 1; part <= parts; ++part) {
        Pose pose = poseAt(float(part) / float(parts));
        // Where it stands now, it may touch what it has to get away from.
        if (!Settle(pose, isFirst ? -0.1f : 0.25f)) return {};
        if (part == parts) return pose;
    }
    return {};
}

bool Manoeuvre::Settle(Pose& pose, float margin) const {
    constexpr float Rise = 1.5f, Drop = 1;            // metres
    constexpr float Bottom = 0.4f, HalfHeight = 0.4f; // metres, of the space that must be free
    const float edgeMargin = margin > 0 ? 0.6f : 0;   // a wheel over an edge is worse than a scratch
    const Vector3 heading = HeadingAt(pose.yaw), right = HeadingAt(pose.yaw + 90);
    // Nose and tail are measured from the rear axle, the tail usually negative: 3.6 and -0.9 put
    // the middle 1.35 m ahead of the axle, with a half length of 2.25 m.
    const Vector3 middle = pose.position + heading * ((m_Car.nose + m_Car.tail) / 2);
    const float halfLength = (m_Car.nose - m_Car.tail) / 2;
    const engine::Filter solids{.layers = LayerMasks::Obstacles, .hitsTriggers = false, .without = m_Car.root};
    float height = 0;
    for (const float ahead : {-1.0f, 1.0f}) {
        for (const float side : {-1.0f, 1.0f}) {
            const Vector3 corner = middle + heading * (ahead * (halfLength + edgeMargin)) +
                                   right * (side * (m_Car.halfWidth + edgeMargin));
            const auto ground =
                engine::Physics::CastRay(corner + Vector3::Up * Rise, Vector3::Down, Rise + Drop, solids);
            // Each corner needs ground from 1.5 m above to 1 m below the pose's present height.
            // Every step starts from the settled height of the one before, so slopes can be
            // followed.
            if (!ground) return false;
            height += ground.point.y / 4;
        }
    }
    pose.position.y = height;
    const Vector3 floor{middle.x, height, middle.z};
    // Starts above the floor and ends on it, so it finds water that covers the ground there.
    if (engine::Physics::CastRay(floor + Vector3::Up * Rise, Vector3::Down, Rise,
                                 {.layers = LayerMasks::Of({Layers::Water})}))
        return false;
    // The box spans 0.4 to 1.2 m above the floor, so kerbs and other low things do not count as
    // obstacles.
    return engine::Physics::IsBoxFree(floor + Vector3::Up * (Bottom + HalfHeight),
                                      {m_Car.halfWidth + margin, HalfHeight, halfLength + margin},
                                      engine::Quaternion::Euler(0, pose.yaw, 0),
                                      {.layers = m_Car.obstacles, .hitsTriggers = false, .without = m_Car.root});
}

bool Manoeuvre::HasRoom(const Car& car, Vector3 position, float yaw) {
    Manoeuvre other;
    other.m_Car = car;
    Pose pose{position, yaw};
    return other.Settle(pose, 0.25f);
}

void Manoeuvre::Finish(int last) {
    // Walking back from the goal and inserting in front gives driving order. Node 0 is left out
    // since the car is already there; a goal met at the start leaves an empty way, and Steer is
    // done at once.
    for (int i = last; i > 0; i = m_Nodes[i].previous) m_Way.Insert(0, m_Nodes[i].pose);
    m_Nodes.clear();
    m_Open.clear();
    m_Closed.clear();
    m_State = State::Ready;
}

bool Manoeuvre::Steer(float& steering, bool& isReverse) {
    constexpr float Reached = 0.5f, Lookahead = 1.3f; // metres
    const Pose now = CarPose();
    const Vector3 heading = HeadingAt(now.yaw), right = HeadingAt(now.yaw + 90);
    // Metres still to go in the pose's driving direction, negative once it is passed. Sideways
    // error does not count, so a pose missed by a little is not chased.
    const auto along = [&](const Pose& pose) {
        return Dot(pose.position - now.position, heading) * (pose.isReverse ? -1.0f : 1.0f);
    };
    while (m_Next < m_Way.Count() && along(m_Way[m_Next]) < Reached) ++m_Next;
    if (m_Next == m_Way.Count()) return false;
    isReverse = m_Way[m_Next].isReverse;
    // Aims at a pose farther on to smooth the steering, but never beyond a change of direction,
    // which the car has to reach first.
    int aim = m_Next;
    while (aim + 1 < m_Way.Count() && m_Way[aim + 1].isReverse == isReverse && along(m_Way[aim]) < Lookahead) ++aim;
    // For a place 4 m ahead and 1 m to the right the curvature is 2 * 1 / 17; with a turning
    // radius of 5 m that gives a steering of 0.59. The same circle serves in reverse, so no sign
    // changes.
    const Vector3 way = (m_Way[aim].position - now.position).Flat();
    // The circle through both places that is tangent to the car's heading.
    steering = engine::Clamp(2 * Dot(way, right) / way.LengthSquared() * m_Car.turningRadius, -1, 1);
    return true;
}

bool Manoeuvre::IsSomebodyClose(bool isReverse) const {
    constexpr float Room = 0.8f, HalfHeight = 0.4f; // metres
    const Pose now = CarPose();
    // The middle of a box 0.8 m deep that begins right at the bumper: a nose at 3.6 m gives 3.6 to
    // 4.4 m.
    const float end = isReverse ? m_Car.tail - Room / 2 : m_Car.nose + Room / 2;
    std::array<engine::Ref<engine::Collider>, 8> found;
    const int count =
        engine::Physics::FindInBox(found, now.position + HeadingAt(now.yaw) * end + Vector3::Up * (2 * HalfHeight),
                                   {m_Car.halfWidth, HalfHeight, Room / 2}, engine::Quaternion::Euler(0, now.yaw, 0),
                                   {.layers = m_Car.obstacles, .hitsTriggers = false, .without = m_Car.root});
    return std::any_of(found.begin(), found.begin() + count, [](const auto& collider) {
        const auto object = collider->Owner();
        const auto vehicle = object->template FindInParents<VehicleComponents>();
        // A part of a vehicle is judged by that vehicle and not by its tag, so an empty one is
        // nobody here and is left to Settle as an obstacle.
        return vehicle ? vehicle->driver && vehicle->IsStreetVehicleOrMotorbike()
                       : object->Tag() == Tags::Player || object->Tag() == Tags::Enemy;
    });
}

bool Manoeuvre::IsBlocked() const {
    if (m_Next < m_Way.Count() && IsSomebodyClose(m_Way[m_Next].isReverse)) return true;
    for (int i = m_Next; i < std::min(m_Next + 3, m_Way.Count()); ++i) {
        // A copy, since Settle overwrites the height. Only the next three poses are tested, with a
        // slightly shrunken hull, because the car may drive closer to things than planned.
        Pose pose = m_Way[i];
        if (!Settle(pose, -0.1f)) return true;
    }
    return false;
}

}
