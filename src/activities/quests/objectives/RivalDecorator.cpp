#include "activities/quests/GameplayObjective.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "world/characters/PlayerAgent.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"

namespace App {

using engine::List, engine::Ref, engine::Vector3;

/// Drives the course of a race beside the player, and arrives when his time is up: whoever is there before it was in
/// time. It is a picture, so nothing can hold it up and it holds up nobody. It starts at its own place.
class RivalObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(RivalObjectiveDecorator)
private:
    struct Point {
        Vector3 place;
        float speed = 0, time = 0; ///< metres a second; seconds from the start, as the car would drive by itself
    };

    static constexpr float SideSpeed = 4; ///< metres a second

    void OnActivated() override {
        List<Ref<ObjectiveWaypoint>> waypoints;
        m_TimeLimit = _objective->RemainingTime();
        if (!m_Course || !m_Course->TryGetWaypoints(waypoints) || waypoints.IsEmpty() || m_TimeLimit <= 0) return;
        m_Next = 1;
        m_Hero = 0;
        m_Time = m_Aside = 0;
        LayOut(waypoints);
        FindTimes();
        const auto& effects = _objective->EffectManager();
        if (effects && (m_Car = effects->GetEffect(m_Blueprint))) m_Car->Activate(m_Points[0].place);
        Drive(0);
    }

    void OnDeactivated() override {
        if (const auto car = std::exchange(m_Car, {})) car->Deactivate();
    }

    /// Level with the hero, who may have been put before or behind his place.
    Vector3 Start() const {
        const auto hero = _objective->Player();
        const Vector3 forward = Sceneling()->Forward();
        return hero ? Position() + forward * Dot(hero->Position() - Position(), forward) : Position();
    }

    /// A point for each metre or so, with round corners.
    void LayOut(const List<Ref<ObjectiveWaypoint>>& waypoints) {
        constexpr float Corner = 9, Step = 1; // metres
        constexpr int CornerSteps = 12;
        m_Points.Clear();
        Vector3 from = Start();
        const auto drive = [&](Vector3 to) {
            const int count = std::max(1, int(Distance(from, to) / Step));
            for (int i = 0; i < count; ++i) m_Points.Add({Lerp(from, to, float(i) / float(count))});
            from = to;
        };
        for (int i = 0; i < waypoints.Count(); ++i) {
            const Vector3 corner = waypoints[i]->Position();
            if (i + 1 == waypoints.Count()) {
                drive(corner);
                break;
            }
            const Vector3 next = waypoints[i + 1]->Position();
            const float round = std::min({Corner, Distance(from, corner), Distance(corner, next) / 2});
            const Vector3 in = corner - (corner - from).Unit() * round, out = corner + (next - corner).Unit() * round;
            drive(in);
            for (int k = 0; k < CornerSteps; ++k) {
                const float t = float(k) / CornerSteps;
                m_Points.Add({Lerp(Lerp(in, corner, t), Lerp(corner, out, t), t)});
            }
            from = out;
        }
        m_Points.Add({from});
        for (Point& point : m_Points) point.place = RoadAt(point.place);
    }

    /// A bridge rises between two waypoints.
    static Vector3 RoadAt(Vector3 place) {
        constexpr float Reach = 4; // metres up and down
        const auto road = engine::Physics::CastRay(
            place + Vector3::Up * Reach, Vector3::Down, 2 * Reach,
            {.layers = LayerMasks::Of({Layers::Default, Layers::Ground}), .hitsTriggers = false});
        return road ? road.point : place;
    }

    /// It brakes before the corners and accelerates out of them.
    void FindTimes() {
        constexpr float Start = 1, Fastest = 17, Grip = 5, Acceleration = 6, Braking = 7; // m/s, m/s²
        const int last = m_Points.Count() - 1;
        const auto reach = [&](int i, int from, float rate) {
            const float metres = Distance(m_Points[i].place, m_Points[from].place), speed = m_Points[from].speed;
            m_Points[i].speed = std::min(m_Points[i].speed, std::sqrt(speed * speed + 2 * rate * metres));
        };
        for (int i = 0; i <= last; ++i) {
            const Vector3 before = m_Points[i].place - m_Points[std::max(0, i - 2)].place,
                          after = m_Points[std::min(last, i + 2)].place - m_Points[i].place;
            const float bend = before.Length() > 0 && after.Length() > 0 ? Angle(before, after) * engine::ToRadians : 0;
            m_Points[i].speed = bend > 0 ? std::min(Fastest, std::sqrt(Grip * after.Length() / bend)) : Fastest;
        }
        m_Points[0].speed = Start;
        for (int i = 1; i <= last; ++i) reach(i, i - 1, Acceleration);
        for (int i = last; i-- > 0;) reach(i, i + 1, Braking);
        for (int i = 1; i <= last; ++i)
            m_Points[i].time = m_Points[i - 1].time + 2 * Distance(m_Points[i].place, m_Points[i - 1].place) /
                                                          (m_Points[i].speed + m_Points[i - 1].speed);
    }

    void OnFrame(float deltaTime) override {
        if (!m_Car) return;
        FindHero();
        Drive(deltaTime);
    }

    /// The point beside him. Where the course crosses itself, the one that he comes to next.
    void FindHero() {
        constexpr int Back = 15, Ahead = 45; // points
        const auto hero = _objective->Player();
        if (!hero) return;
        const auto away = [&](int i) { return (m_Points[i].place - hero->Position()).Flat().LengthSquared(); };
        const int from = std::max(0, m_Hero - Back), to = std::min(m_Points.Count() - 1, m_Hero + Ahead);
        m_Hero = engine::Clamp(m_Hero, from, to);
        for (int i = from; i <= to; ++i)
            if (away(i) < away(m_Hero)) m_Hero = i;
    }

    /// Where it wants to be, as the time that it would have needed by itself. It keeps him company: first a little
    /// ahead of whoever is in time, and behind him at the end. From who is late it draws away, to arrive in time.
    float Aim(float passed) const {
        constexpr float Lead = 1, Lag = 0.7f; // seconds
        const float all = m_Points[m_Points.Count() - 1].time, his = m_Points[m_Hero].time, due = all * passed;
        const float beside = his + engine::Lerp(Lead, -Lag, his / all);
        return his > due ? beside : engine::Lerp(beside, std::max(due, beside), passed);
    }

    void Drive(float deltaTime) {
        constexpr float Slowest = 0.5f, Fastest = 1.6f; // of its own pace
        const float all = m_Points[m_Points.Count() - 1].time, passed = 1 - _objective->RemainingTime() / m_TimeLimit;
        const float latest = all - Fastest * m_TimeLimit * (1 - passed); // else it would come too late itself
        if (passed > 0)
            m_Time = std::max(engine::Clamp(Aim(passed), m_Time + Slowest * deltaTime, m_Time + Fastest * deltaTime),
                              latest);
        m_Time = engine::Clamp(m_Time, 0, all);
        while (m_Next > 1 && m_Points[m_Next - 1].time > m_Time) --m_Next;
        while (m_Next < m_Points.Count() - 1 && m_Points[m_Next].time <= m_Time) ++m_Next;
        const Point &from = m_Points[m_Next - 1], &to = m_Points[m_Next];
        const Vector3 place = Lerp(from.place, to.place, engine::InverseLerp(from.time, to.time, m_Time));
        if (deltaTime > 0) Rev(Distance(place, m_Place) / deltaTime);
        m_Place = place;
        const auto way = engine::Quaternion::Look((to.place - from.place).Flat());
        m_Aside = engine::MoveTowards(m_Aside, GiveRoom(place, way), SideSpeed * deltaTime);
        m_Car->Sceneling()->SetPose(place + way * Vector3::Right * m_Aside, way);
    }

    void Rev(float speed) const {
        constexpr float Idle = 0.45f, Full = 1.35f, Fastest = 25; // of the recorded pitch, metres a second
        if (const auto sound = m_Car->FindInChildren<engine::AudioSource>())
            sound->SetPitch(engine::Lerp(Idle, Full, speed / Fastest));
    }

    /// Metres to its right at which it does not drive through the hero.
    float GiveRoom(Vector3 place, engine::Quaternion way) const {
        constexpr float Near = 9, Room = 2.7f, Road = 3.2f; // metres
        const auto hero = _objective->Player();
        const Vector3 his = hero ? way.Inverse() * (hero->Position() - place) : Vector3{0, 0, Near};
        if (std::abs(his.z) >= Near || std::abs(his.x - m_Aside) >= Room) return m_Aside;
        return engine::Clamp(his.x + std::copysign(Room, m_Aside - his.x), -Road, Road);
    }

    Ref<WaypointsProviderObjectiveDecorator> m_Course;
    engine::Held<engine::Blueprint> m_Blueprint; ///< an effect; it looks to +z

    Ref<GameplayEffect> m_Car;
    List<Point> m_Points;
    int m_Next = 1;        ///< the point ahead of it
    int m_Hero = 0;        ///< the point beside him
    float m_Time = 0;      ///< how far it is, as the time of a `Point`
    float m_Aside = 0;     ///< metres to the right of the course
    Vector3 m_Place;       ///< on the course, beside which it drives
    float m_TimeLimit = 0; ///< seconds
};

}

ENGINE_DESCRIBE(App::RivalObjectiveDecorator) {
    ENGINE_FIELD(m_Course);
    ENGINE_FIELD(m_Blueprint);
}
