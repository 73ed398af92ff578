/*
 * Lets the hero run straight ahead over level ground, kerbs, stairs and a slope, and checks where
 * he ends up, how far his feet leave the surface and how slow he gets.
 */
#include "player/City.h"

using namespace App;
using engine::KeyCode;
using engine::Vector3;

TEST_F(City, RunsOverWhatLiesLowWithoutCatchingOrHopping) {
    struct Way {
        const char* name;
        std::function<void()> build;
        float height;             ///< where it leads to, metres
        float off;                ///< metres that the feet may be off the ground below them meanwhile
        float slowest = 4.1f;     ///< metres a second
    };
    // Kerb boxes are 0.3 high and centred at 0, so their tops lie at 0.15. The last of 14 stairs
    // is 14 * 0.18 = 2.52 high.
    const Way ways[] = {
        {"level", [] {}, 0, 0.01f},
        {"kerb", [&] { Box({0, 0, 22}, {4, 0.3f, 40}); }, 0.15f, 0.15f},
        {"down a kerb", [&] { Box({0, 0, -16}, {4, 0.3f, 40}); }, 0, 0.16f},
        {"stairs", [&] { for (int i = 0; i < 14; ++i) Box({0, 0.09f * float(i + 1), 22 + 0.3f * float(i)}, {4, 0.18f * float(i + 1), 40}); }, 2.52f, 0.2f},
        {"slope", [&] { Box({0, -0.5f, 2}, {4, 1, 60}, -25); }, 2.1f, 0.04f, 3.1f},
    };
    for (const Way& way : ways) {
        SCOPED_TRACE(way.name);
        // The child at index 0 is the ground itself and has to stay.
        for (const auto& box : ground->Children())
            if (box->SiblingIndex() > 0) box->Destroy();
        way.build();
        Put({0, 0.3f, -2});
        Hold(KeyCode::W);
        Wait(0.5f);
        float off = 0, slowest = 10;
        Wait(1.8f, [&] {
            // The ray starts one metre above his position, so a distance of 1 means that his feet
            // touch.
            const auto below = engine::Physics::CastRay(hero->Position() + Vector3::Up, Vector3::Down, 2, {.hitsTriggers = false, .without = hero->Sceneling()});
            off = std::max(off, std::abs(below.distance - 1));
            slowest = std::min(slowest, Velocity().z);
        });
        Hold(KeyCode::W, false);
        Wait(0.5f);
        EXPECT_NEAR(Place().y, way.height, 0.1f);
        EXPECT_LT(off, way.off);
        EXPECT_GT(slowest, way.slowest);
    }
}
