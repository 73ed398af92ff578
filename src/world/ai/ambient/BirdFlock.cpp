#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"

namespace App {

using engine::Ref, engine::Vector3;

/// The birds below its object peck at the ground, fly up when the hero comes close, and return when he has gone on.
class BirdFlock final : public engine::Component {
    ENGINE_TYPE(BirdFlock)
private:
    struct Bird {
        Ref<engine::Sceneling> body;
        Vector3 home;      ///< beside the flock's object
        Vector3 size;      ///< its scale
        float yaw = 0;     ///< degrees
        float phase = 0;   ///< of its pecking, 0..1
        float courage = 0; ///< metres at which it takes off
        float height = 0;  ///< 0 on the ground, 1 where nobody sees it
        bool isFlying = false;
    };

    void OnFirstFrame() override {
        m_Director = FindInParents<GameplayDirector>();
        for (int i = 0; i < Sceneling()->ChildCount(); ++i) {
            const auto body = Sceneling()->Child(i);
            m_Birds.push_back({body, body->LocalPosition(), body->LocalScale(), engine::Random::Range(0.0f, 360.0f),
                               engine::Random::Value(), engine::Random::Range(2.5f, 4.5f)});
        }
    }
    void OnFrame(float deltaTime) override {
        constexpr float Reach = 50; // metres: they are small
        const auto player = m_Director ? m_Director->Player() : nullptr;
        if (!player) return;
        const float distance = Distance(player->Position(), Sceneling()->Position());
        const bool areShown = distance < Reach;
        if (std::exchange(m_AreShown, areShown) != areShown)
            for (Bird& bird : m_Birds) bird.body->SetActive(areShown);
        if (!areShown) return;
        for (Bird& bird : m_Birds) Move(bird, player->Position(), distance, deltaTime);
    }

    void Move(Bird& bird, Vector3 player, float distance, float deltaTime) const {
        constexpr float Calm = 14, TakeOff = 1.6f, Landing = 3; // metres, seconds, seconds
        constexpr float Far = 16, High = 9;                     // metres
        const float time = float(engine::Time::Now());
        if (Distance(player, Sceneling()->PointToWorld(bird.home)) < bird.courage)
            bird.isFlying = true;
        else if (distance > Calm + bird.courage)
            bird.isFlying = false;
        bird.height = engine::Clamp01(bird.height + deltaTime * (bird.isFlying ? 1 / TakeOff : -1 / Landing));
        bird.body->SetActive(bird.height < 1);
        if (bird.height >= 1) return;
        constexpr float Leaving = 0.4f; // of its way, on which it becomes smaller until nobody sees it
        bird.body->SetLocalScale(bird.size * std::min((1 - bird.height) / Leaving, 1.0f));

        if (bird.height > 0) {
            const Vector3 way = engine::Quaternion::Euler(0, bird.yaw, 0) * Vector3::Forward;
            const float flap = m_Flutter * std::sin(time * 45 + bird.phase * 6);
            bird.body->SetLocalPosition(bird.home + way * (Far * bird.height) +
                                        Vector3::Up * (High * std::sqrt(bird.height)));
            bird.body->SetLocalEulerAngles(
                {bird.isFlying ? -25.0f : 15.0f, bird.yaw + (bird.isFlying ? 0 : 180), flap});
            return;
        }
        // Some steps, then its beak goes down a few times.
        const float beat = time * 0.35f + bird.phase * 10, share = beat - std::floor(beat);
        const float peck = share > 0.5f ? 38 * std::abs(std::sin((share - 0.5f) * 6 * engine::Pi)) : 0;
        const float turn = 60 * std::sin(std::floor(beat) * 2.4f + bird.phase * 20);
        bird.body->SetLocalPosition(bird.home);
        bird.body->SetLocalEulerAngles({peck, bird.yaw + turn, 0});
    }

    float m_Flutter = 35; ///< degrees to each side in flight, for birds without wings of their own
    Ref<GameplayDirector> m_Director;
    std::vector<Bird> m_Birds;
    bool m_AreShown = true;
};

}

ENGINE_DESCRIBE(App::BirdFlock) { ENGINE_FIELD(m_Flutter); }
