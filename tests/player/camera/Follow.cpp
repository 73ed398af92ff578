/*
 * Sends the hero along a way of abrupt changes in velocity, with frames of uneven length, and
 * checks that the player camera neither jolts nor drifts off and ends at the distance at which it
 * began.
 */
#include "player/camera/Shot.h"

ENGINE_DESCRIBE(Stage) {}

// Nothing in the picture may jump, whatever the hero does and however long the frames last.
TEST_F(Shot, FollowsSmoothlyAtAnyFrameRate) {
    cameras->SetPlayerCamera();
    Wait(1);
    const float rest = (Eye() - Hero()).Length();
    struct { const char* what; Vector3 velocity; float seconds; } const way[] = {
        {"run", {0, 0, 6}, 2}, {"turn", {6, 0, 0}, 2}, {"climb", {0, 3, 0}, 2}, {"fall", {0, -15, 0}, 1}, {"stand", {}, 2}};
    Vector3 seen = Eye() - Hero(), speed;
    float farthest = 0;
    int frame = 0;
    for (const auto& leg : way) {
        const float change = (leg.velocity - hero->Velocity()).Length();
        float worst = 0;
        hero->SetVelocity(leg.velocity);
        for (float t = 0; t < leg.seconds; ++frame) {
            // One frame of 22 ms, then two of 7 ms, running on across the legs.
            const float delta = frame % 3 ? 1 / 144.f : 1 / 45.f;
            Loop::Step(delta);
            t += delta;
            const Vector3 now = Eye() - Hero(), newSpeed = (now - std::exchange(seen, now)) / delta;
            const float jolt = (newSpeed - std::exchange(speed, newSpeed)).Length();     // metres a second, between two frames
            if (t > 0.1f) worst = std::max(worst, jolt);
            farthest = std::max(farthest, std::abs(now.Length() - rest));
        }
        // A fifth of the change: stopping from a fall at 15 metres a second allows a jolt of less
        // than 3.
        EXPECT_LT(worst, 0.2f * change) << leg.what;
    }
    EXPECT_LT(farthest, 1);
    EXPECT_NEAR((Eye() - Hero()).Length(), rest, 0.01f);
}
