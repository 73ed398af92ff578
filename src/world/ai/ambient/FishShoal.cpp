#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"

namespace App {

using engine::Ref, engine::Vector3;

/// The fish below its object circle around it, and dart away from the hero. Its own height is that of the sea's bed.
class FishShoal final : public engine::Component {
    ENGINE_TYPE(FishShoal)
private:
    struct Fish {
        Ref<engine::Sceneling> body;
        Vector3 place, velocity; ///< beside the shoal's object; metres a second
        float angle = 0;         ///< radians: where on its circle it wants to be
        float radius = 0;        ///< metres, like the next
        float height = 0;
        float beat = 0; ///< radians: of its tail
    };

    void OnFirstFrame() override {
        m_Director = FindInParents<GameplayDirector>();
        for (int i = 0; i < Sceneling()->ChildCount(); ++i) {
            Fish fish{.body = Sceneling()->Child(i),
                      .angle = m_Spread * float(i) + engine::Random::Range(0.0f, 0.4f),
                      .radius = m_Radius * engine::Random::Range(0.75f, 1.25f),
                      .height = engine::Random::Range(m_Lowest, m_Highest)};
            fish.place = WantedPlace(fish);
            fish.body->SetActive(false);
            m_Fish.push_back(fish);
        }
    }

    void OnFrame(float deltaTime) override {
        constexpr float Reach = 45; // metres: the water is not that clear
        const auto player = m_Director ? m_Director->Player() : nullptr;
        const bool areShown = player && Distance(player->Position(), Sceneling()->Position()) < Reach;
        if (std::exchange(m_AreShown, areShown) != areShown)
            for (const Fish& fish : m_Fish) fish.body->SetActive(areShown);
        if (!areShown || deltaTime <= 0) return;
        const Vector3 hero = Sceneling()->PointToLocal(player->Position() + Vector3::Up);
        for (Fish& fish : m_Fish) Move(fish, hero, deltaTime);
    }

    Vector3 WantedPlace(const Fish& fish) const {
        return {fish.radius * std::cos(fish.angle), fish.height, fish.radius * std::sin(fish.angle)};
    }

    void Move(Fish& fish, Vector3 hero, float deltaTime) const {
        constexpr float Shyness = 4.5f, Least = 0.4f;       // metres
        constexpr float Dart = 7, Pull = 0.8f, Agility = 4; // metres a second, a second, a second
        constexpr float Swing = 16, Degrees = 180 / engine::Pi;
        fish.angle += m_Speed / fish.radius * deltaTime;
        const Vector3 away = fish.place - hero;
        const float distance = away.Length();
        const bool isFleeing = distance < Shyness;
        Vector3 wanted = (WantedPlace(fish) - fish.place) * Pull;
        if (wanted.Length() > 2 * m_Speed) wanted = wanted.Unit() * (2 * m_Speed);
        if (isFleeing)
            wanted = Vector3{away.x, 0.3f * away.y, away.z}.Unit() * (Dart * (1 - 0.6f * distance / Shyness));
        fish.velocity = engine::Lerp(fish.velocity, wanted, 1 - std::exp(-Agility * (isFleeing ? 2 : 1) * deltaTime));
        fish.place += fish.velocity * deltaTime;
        fish.place.y = std::clamp(fish.place.y, Least, m_Highest + 1);

        const float speed = fish.velocity.Length();
        fish.beat += deltaTime * (5 + 4 * speed);
        fish.body->SetLocalPosition(fish.place);
        if (speed < 0.05f) return;
        const Vector3 way = fish.velocity / speed;
        const float yaw = std::atan2(way.x, way.z) * Degrees, pitch = -std::asin(way.y) * Degrees;
        fish.body->SetLocalEulerAngles({0.7f * pitch, yaw + Swing * std::sin(fish.beat), 0});
    }

    float m_Radius = 4;                ///< metres, like the next two
    float m_Lowest = 1, m_Highest = 4; ///< above its object
    float m_Speed = 0.9f;              ///< metres a second
    float m_Spread = 0.35f;            ///< radians between two of them
    Ref<GameplayDirector> m_Director;
    std::vector<Fish> m_Fish;
    bool m_AreShown = false;
};

}

ENGINE_DESCRIBE(App::FishShoal) {
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_Lowest);
    ENGINE_FIELD(m_Highest);
    ENGINE_FIELD(m_Speed);
    ENGINE_FIELD(m_Spread);
}
