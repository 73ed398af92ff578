/*
 * Tests the animation helpers on a figure made in memory, with one bone and two states, Idle and
 * Jump, that share a still clip of two seconds. Tests ask a helper for a change, step the loop or
 * the helper by a chosen time and look at the animator afterwards. The event helper is tested
 * without the figure.
 */
#include "engine/animation/Figure.h"
#include "foundation/util/animation/AnimatorEventBugFix.h"
#include "foundation/util/animation/AnimatorState.h"
#include "foundation/util/animation/AutoBlend.h"

using namespace App;

class AnimatorTools : public engine::Animation {
protected:
    AnimatorTools() {
        const auto skeleton = engine::NewAsset<engine::Skeleton>("Bone", std::vector<engine::Skeleton::Bone>{{"Root"}});
        const auto clip = engine::NewAsset<engine::Clip>("still");
        clip->length = 2;
        clip->frameCount = 2;
        clip->skeleton = skeleton;
        // The states name their clip by text, so "still" has to match the name given to the asset
        // above.
        animator = engine::MakeFigure(
            skeleton,
            engine::MakeController({clip}, R"({"parameters": [{"name": "Walk"}], "layers": [{"name": "Base Layer",
            "machine": {"states": [{"name": "Idle", "motion": {"clip": "still"}}, {"name": "Jump", "motion": {"clip": "still"}}]}}]})"));
        // One step puts the animator into Idle, which the first test takes for granted.
        engine::Loop::Step(0.1);
    }
    engine::Ref<engine::Animator> animator;
};

TEST_F(AnimatorTools, StatesRunNowOrNext) {
    AnimatorState idle("Base Layer.Idle", animator, 0), jump("Base Layer.Jump", animator, 0);
    const AnimatorMachine machine({jump, idle});
    EXPECT_TRUE(idle.Running() && !idle.RunningNext() && machine.Running() && !machine.RunningNext());
    jump.RunCross(0.5f);
    engine::Loop::Step(0.1);
    EXPECT_TRUE(idle.Running() && jump.RunningNext() && jump.RunningNowOrNext() && machine.RunningNext());
    // With the step before, 1.2 seconds have passed since the cross-fade began. That is enough
    // even if its 0.5 counts lengths of the two-second clip.
    for (int i = 0; i < 11; ++i) engine::Loop::Step(0.1);
    EXPECT_TRUE(jump.Running() && !jump.RunningNext());
    idle.RunPrompt();
    engine::Loop::Step(0);
    EXPECT_TRUE(idle.Running());
    animator->Sceneling()->SetActive(false);
    // A state asked for while the object is inactive must not start once it is active again.
    jump.RunPrompt();
    animator->Sceneling()->SetActive(true);
    engine::Loop::Step(0);
    EXPECT_TRUE(idle.Running());
}

TEST_F(AnimatorTools, ParameterMovesEvenly) {
    AutoBlend blend("Walk", 2, animator);
    EXPECT_TRUE(blend.Done());
    blend.BlendTo(1);
    // At a speed of 2 per second, 0.25 seconds move the value from 0 to 0.5.
    blend.Update(0.25f);
    EXPECT_FLOAT_EQ(animator->Float("Walk"), 0.5f);
    animator->SetFloat("Walk", 3); // somebody else: it goes on from there
    blend.Update(0.5f);
    EXPECT_FLOAT_EQ(animator->Float("Walk"), 2);
    // Five seconds would cover 10, but the value stops at its target of 1.
    blend.Update(5);
    EXPECT_TRUE(blend.Done() && animator->Float("Walk") == 1);
    // Even a blend to the present value counts as unfinished until the next Update, be it one of
    // no length.
    blend.BlendTo(1);
    EXPECT_FALSE(blend.Done());
    blend.Update(0);
    EXPECT_TRUE(blend.Done());
}

TEST_F(AnimatorTools, EventsActOnce) {
    AnimatorEventBugFix events(2);
    EXPECT_TRUE(events.SetFiredAndTest(1) && !events.SetFiredAndTest(1) && events.SetFiredAndTest(0));
    events.Clear();
    EXPECT_TRUE(events.SetFiredAndTest(1));
}
