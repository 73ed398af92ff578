/*
 * Checks the easing curves by themselves and then tweens running in a stepped scene, where one
 * step is 0.02 s. Tweens are started with an owner or with null, and their callbacks write into
 * locals of the test, which are compared after a known number of steps. Much of it concerns
 * callbacks that start, cancel or fail while the tweens are being worked off.
 */
#include "engine/scene/Fixture.h"
#include "engine/ui/Tween.h"

using namespace engine;
using TweenTest = SceneTest;

namespace {
// Lets a test mark an owner as destroyed while the object itself still stands on the stack.
struct Owner : Object {
    void Kill() { MarkDestroyed(); }
};
}

TEST_F(TweenTest, EasingsMeetTheirEnds) {
    // Relies on InOutBounce being the last easing and on the values running from 0 without a gap.
    // A new one after it would not be tested.
    for (int i = 0; i <= int(Ease::InOutBounce); ++i) {
        const Ease ease = Ease(i);
        SCOPED_TRACE(i);
        EXPECT_EQ(Eased(ease, 0), 0);
        EXPECT_EQ(Eased(ease, 1), 1);
        float last = 0;
        // For a circle, the steepest step of 0.001 rises by about 0.045, just below the limit of
        // 0.05.
        for (float t = 0.001f; t <= 1; t += 0.001f) { // without a jump; a circle's ends are steep
            const float value = Eased(ease, t);
            EXPECT_LT(std::abs(value - last), 0.05f) << t;
            last = value;
        }
    }
    const struct {
        Ease ease;
        float t, value;
    } cases[] = {
        {Ease::InQuad, 0.5f, 0.25f},      {Ease::OutQuad, 0.5f, 0.75f},         {Ease::InOutCubic, 0.25f, 0.0625f},
        {Ease::OutBack, 0.6f, 1.0994f},   {Ease::InOutBack, 0.25f, -0.0997f},   {Ease::InElastic, 0.7f, 0.125f},
        {Ease::OutElastic, 0.3f, 0.875f}, {Ease::InOutElastic, 0.4f, -0.1175f}, {Ease::OutBounce, 0.5f, 0.765625f},
        {Ease::InExpo, 0.5f, 0.03125f},   {Ease::OutSine, 0.5f, 0.70711f},      {Ease::InCirc, 0.6f, 0.2f},
    };
    for (const auto& c : cases) EXPECT_NEAR(Eased(c.ease, c.t), c.value, 1e-3f) << int(c.ease);
}

TEST_F(TweenTest, EndExactlyAndTolerateChanges) {
    Owner owner, other;
    std::vector<float> values;
    std::string diary;
    // Values come in the steps at 0.04, 0.06 and 0.08 s. The tween is over at 0.075, so the third
    // value has to be exactly 0.7 and not beyond it. The callback holds first by reference, so it
    // must not run before Run has returned.
    const Tween first = Tweens::Run(&owner, 0, 0.7f, 0.045f, [&](float v) { values.push_back(v); },
                                    {.delay = 0.03f, .done = [&] {
                                         diary += values.back() == 0.7f ? "exact " : "off ";
                                         // By the time done is called, the handle already counts
                                         // as finished.
                                         EXPECT_FALSE(first);
                                         Tweens::CancelAll(&other);
                                         Tweens::Run(&owner, 1, 0, 0, [&](float) { diary += "next "; });
                                     }});
    Tweens::Run(&other, 0, 1, 10,
                [&](float) {
                    // Starts fifty more tweens in the middle of a step, so the set of running ones
                    // grows while it is being worked through. Its done is not reached, because
                    // first cancels it.
                    for (int i = 0; i < 50; ++i) Tweens::Wait(&owner, 0, {});
                },
                {.done = [&] { diary += "never "; }});
    Tween own = Tweens::Run(&owner, 0, 1, 1, [&](float) {
        // Writes after cancelling itself: the function and what it captured have to live until the
        // call returns.
        own.Cancel();
        diary += "once ";
    });
    // A callback that raises an error must not keep the other tweens from running; the diary below
    // shows that they did.
    Tweens::Run(&owner, 0, 1, 1, [](float) { Raise("expected by a test"); });
    Step();
    EXPECT_TRUE(values.empty());
    Step(6);
    EXPECT_EQ(diary, "once exact next ");
    EXPECT_EQ(values.size(), 3u);

    Vector3 place;
    Tweens::Run(&owner, Vector3{1, 2, 3}, Vector3{4, 5, 6}, 0.05f, [&](Vector3 v) { place = v; }, {.isEndless = true});
    Step(13);
    EXPECT_NEAR(place.x, 1 + 3 * 0.2f, 1e-3); // 0.26 s: a fifth into the sixth round
    // The tween is endless, so only the end of its owner can stop it here.
    owner.Kill();
    const Vector3 last = place;
    Step(3);
    EXPECT_EQ(place, last);
}

TEST_F(TweenTest, ChooseTheirClock) {
    float scaled = 0, real = 0;
    // Null as owner is allowed: such a tween hangs on nobody's life.
    Tweens::Run(nullptr, 0, 1, 1, [&](float v) { scaled = v; });
    Tweens::Run(nullptr, 0, 1, 1, [&](float v) { real = v; }, {.isUnscaled = true});
    Time::SetScale(0.0001f);
    Step(10);
    // Ten steps make 0.2 s of real time, but only 0.00002 s of scaled time.
    EXPECT_NEAR(real, 0.2f, 1e-4);
    EXPECT_NEAR(scaled, 0, 1e-4);
}
