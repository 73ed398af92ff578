#include "activities/quests/GameplayObjective.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "engine/core/Describe.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerController.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"

namespace App {

using engine::List, engine::Ref, engine::Vector3;

/// Drives the course of a race in exactly the time that the player has: whoever is ahead of it is in time. It is a
/// picture, so nothing can hold it up and it holds up nobody. It starts at its own place.
class RivalObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(RivalObjectiveDecorator)
private:
    struct Point {
        Vector3 place;
        float speed = 0, time = 0; ///< metres a second; seconds from the start, as the car would drive by itself
    };

    void OnActivated() override {
        List<Ref<ObjectiveWaypoint>> waypoints;
        m_TimeLimit = _objective->RemainingTime();
        if (!m_Course || !m_Course->TryGetWaypoints(waypoints) || waypoints.IsEmpty() || m_TimeLimit <= 0) return;
        m_Next = 1;
        LayOut(waypoints);
        FindTimes();
        const auto& effects = _objective->EffectManager();
        if (effects && (m_Car = effects->GetEffect(m_Blueprint))) m_Car->Activate(m_Points[0].place);
        Drive();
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
            const Vector3 in = corner - (corner - from).Unit() * Corner,
                          out = corner + (waypoints[i + 1]->Position() - corner).Unit() * Corner;
            drive(in);
            for (int k = 0; k < CornerSteps; ++k) {
                const float t = float(k) / CornerSteps;
                m_Points.Add({Lerp(Lerp(in, corner, t), Lerp(corner, out, t), t)});
            }
            from = out;
        }
        m_Points.Add({from});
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

    void OnFrame(float) override {
        if (m_Car) Drive();
    }

    void Drive() {
        constexpr float Eager = 1.25f; // at first, of its pace: a good driver has it beside him, and overtakes it
        const auto hero = _objective->Player();
        const bool hasBegun = hero && hero->PlayerController()->controlled; // not while the course is shown
        const float passed = hasBegun ? 1 - _objective->RemainingTime() / m_TimeLimit : 0;
        const float time = (Eager * passed + (1 - Eager) * passed * passed) * m_Points[m_Points.Count() - 1].time;
        while (m_Next > 1 && m_Points[m_Next - 1].time > time) --m_Next;
        while (m_Next < m_Points.Count() - 1 && m_Points[m_Next].time <= time) ++m_Next;
        const Point &from = m_Points[m_Next - 1], &to = m_Points[m_Next];
        const Vector3 place = Lerp(from.place, to.place, engine::InverseLerp(from.time, to.time, time));
        m_Car->Sceneling()->SetPose(place, engine::Quaternion::Look((to.place - from.place).Flat()));
    }

    Ref<WaypointsProviderObjectiveDecorator> m_Course;
    engine::Held<engine::Blueprint> m_Blueprint; ///< an effect; it looks to +z

    Ref<GameplayEffect> m_Car;
    List<Point> m_Points;
    int m_Next = 1;        ///< the point ahead of it
    float m_TimeLimit = 0; ///< seconds
};

}

ENGINE_DESCRIBE(App::RivalObjectiveDecorator) {
    ENGINE_FIELD(m_Course);
    ENGINE_FIELD(m_Blueprint);
}
