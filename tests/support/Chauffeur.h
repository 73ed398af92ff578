/*
 * Turns a route over the lanes into points about a metre apart, then follows them frame by frame
 * with held keys. The constructor fills `m_Way`; `m_Reached` is the index of the point reached so
 * far, it only grows, and position, yaw and arrival are read from it. `Drive` looks along the
 * points ahead for bends and obstacles before it sets the keys. A car that gets nowhere for too
 * long is set back on the way where there is room.
 */
#pragma once
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "foundation/app/Layers.h"
#include "support/Steps.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/RoadGraph.h"

namespace support {

/// Drives the hero's car along the lanes of the road graph with the movement keys.
class Chauffeur {
public:
    using Vector3 = engine::Vector3;
    using Lane = engine::Ref<App::TrafficRoute>;

    /// The shortest way by number of lanes, between the lanes nearest to two places.
    Chauffeur(Vector3 from, Vector3 to) {
        const Lane first = NearestLane(from), last = NearestLane(to);
        // A breadth-first search, so a lane is first reached over the fewest lanes. The map also
        // marks the visited lanes, and the empty predecessor of the start ends the walk back.
        std::map<const App::TrafficRoute*, Lane> cameFrom{{first.Get(), {}}};
        std::vector<Lane> open{first};
        for (size_t i = 0; i < open.size() && open[i] != last; ++i)
            for (int next = 0; next < open[i]->GetNextRouteCount(); ++next)
                if (const Lane lane = open[i]->GetNextRoute(next); cameFrom.emplace(lane.Get(), open[i]).second)
                    open.push_back(lane);
        engine::Ref<App::RoadSegment> segment;
        // Each lane is walked from its far end: a length of 12.7 gives the metres 11 to 0. If the
        // search never reached `last`, `at` throws.
        for (Lane lane = last; lane; lane = cameFrom.at(lane.Get()))
            for (int metre = int(lane->road->Length); metre-- > 0;)
                m_Way.push_back(lane->GetPosition(float(metre), segment));
        std::ranges::reverse(m_Way);
    }
    ~Chauffeur() { LetGo(); }

    // Of 100 points, index 85 is already the goal.
    bool HasArrived() const { return m_Reached + 15 >= int(m_Way.size()); }
    Vector3 Position() const { return Ahead(0); }
    float Yaw() const { return engine::Quaternion::Look(Ahead(2) - Ahead(0)).EulerAngles().y; }
    /// Metres that it has put the car forward because it did not get on by driving.
    int Skipped() const { return m_Skipped; }

    /// Moves on along the way to where a car has room.
    void FindRoom() {
        // A function, since the yaw changes with each point tried.
        const auto rotation = [&] { return engine::Quaternion::Euler(0, Yaw(), 0); };
        while (!HasArrived() && !engine::Physics::IsBoxFree(Position() + Vector3::Up, {1.5f, 0.5f, 9}, rotation(),
                                                            {.layers = Traffic, .hitsTriggers = false}))
            ++m_Reached;
    }

    /// Before each frame. It slows down for bends and stops for whatever stands on its way.
    void Drive(App::VehicleComponents& car, float topSpeed) {
        const Vector3 position = car.Position(), forward = car.Sceneling()->Forward();
        while (!HasArrived() && Distance(Ahead(1), position) < Distance(Ahead(0), position) + 0.2f) ++m_Reached;
        const float speed = Dot(car.Rigidbody()->Velocity(), forward);
        // Grows with the square of the speed, as a braking distance does: 9 m at 5 m/s, 17 m at 10
        // m/s. Bends are looked for 6 m beyond that.
        const int sight = 7 + int(speed * speed / 10);
        float wanted = topSpeed;
        for (int metres = 2; metres < sight + 6; metres += 2) {
            if (Angle(forward, Ahead(metres + 2) - Ahead(metres)) > 25) wanted = std::min(wanted, BendSpeed);
            if (metres > 3 && metres < sight &&
                !engine::Physics::IsBoxFree(Ahead(metres) + Vector3::Up, {0.8f, 0.4f, 0.8f}, {},
                                            {.layers = Traffic, .hitsTriggers = false, .without = car.Sceneling()}))
                wanted = 0;
        }
        // The point it steers for moves away with speed, 4 m ahead at a standstill and 9 m at 10
        // m/s.
        const float turn = SignedAngle(forward.Flat(), (Ahead(4 + int(speed / 2)) - position).Flat(), Vector3::Up);
        const float slack = speed > 12 ? 1.5f : 4; // degrees
        Hold(engine::KeyCode::A, turn < -slack);
        Hold(engine::KeyCode::D, turn > slack);
        // From `wanted` to 1 m/s above it neither W nor S is held, so they don't alternate.
        Hold(engine::KeyCode::W, wanted > 0 && speed < wanted);
        Hold(engine::KeyCode::S, speed > wanted + 1);

        // Waiting behind an obstacle counts as standing, too. One frame of moving near the way
        // starts the count afresh.
        m_Stood = std::abs(speed) < 0.5f || Distance(position, Position()) > 6 ? m_Stood + s_FrameTime : 0;
        if (m_Stood > Patience) SkipAhead(car);
    }

    // `Drive` leaves keys held between frames, so whoever stops calling it must let go.
    static void LetGo() {
        using enum engine::KeyCode;
        for (const auto key : {W, A, S, D}) Hold(key, false);
    }

private:
    static constexpr float BendSpeed = 5; ///< metres per second
    static constexpr float Patience = 12; ///< seconds
    static constexpr auto Traffic = App::LayerMasks::Of({App::Layers::Impact, App::Layers::Enemy});

    static Lane NearestLane(Vector3 place) {
        engine::List<Lane> lanes;
        engine::Scenes::FindAll(lanes);
        lanes.RemoveAll([](const Lane& lane) { return !lane->beginConnector; }); // nobody gets onto these
        engine::Ref<App::RoadSegment> segment;
        // At least one lane must be left, as `min` needs a range that isn't empty.
        return std::ranges::min(lanes.Span(), {}, [&](const Lane& lane) {
            return Distance(lane->GetClosestPosition(place, segment), place);
        });
    }
    Vector3 Ahead(int metres) const { return m_Way[std::clamp(m_Reached + metres, 0, int(m_Way.size()) - 1)]; }
    void SkipAhead(App::VehicleComponents& car) {
        const int before = m_Reached;
        FindRoom();
        // One point counts as one metre; it adds 0 if there is room at once.
        m_Skipped += m_Reached - before;
        m_Stood = 0;
        car.Sceneling()->SetPose(Position() + Vector3::Up * 0.1f, engine::Quaternion::Euler(0, Yaw(), 0));
        car.ResetVelocity();
    }

    std::vector<Vector3> m_Way; ///< a point each metre
    int m_Reached = 0, m_Skipped = 0;
    double m_Stood = 0; ///< seconds
};

}
