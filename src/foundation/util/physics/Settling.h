#pragma once
#include "engine/physics/Body.h"

namespace App {

/// Limbs resting on each other would jitter forever: once all of them hardly move, they sleep.
class Settling {
public:
    /// In each physics step, with the bodies of one figure; `each` calls what it is given with every one of them.
    template <class F>
    void Step(float step, F&& each) {
        float fastest = 0, all = 0;
        int count = 0;
        each([&](engine::Body& body) {
            const float speed = body.Velocity().Length();
            fastest = std::max(fastest, speed);
            all += speed;
            ++count;
        });
        if (fastest == 0) { // asleep; whatever wakes it may move it slowly at first
            m_CalmTime = 0;
            return;
        }
        m_CalmTime = fastest < 0.4f && all < 0.15f * float(count) ? m_CalmTime + step : 0;
        if (m_CalmTime > 0.5f) each([](engine::Body& body) { body.Sleep(); });
    }

private:
    float m_CalmTime = 0; ///< seconds
};

}
