/*
 * Runs coroutines and delayed calls on a component and compares the text they leave in a diary
 * with the expected order of events. Clerk's runlets write a word before and after each wait, and
 * its late frame hook writes a bar, so the bars show in which frame something happened. The tests
 * step the loop by 0.02 s at a time and stop, switch off or destroy the clerk in between.
 */
#include "Fixture.h"

using namespace engine;

namespace {

class Clerk final : public Component {
    ENGINE_TYPE(Clerk)
public:
    std::string own, *diary = &own;
    RunletHandle handle;

    Runlet Inner(int n) {
        *diary += "in" + std::to_string(n) + " ";
        co_await NextFrame();
        *diary += "out" + std::to_string(n) + " ";
        if (n == 9) Raise("inner failure");
    }
    Runlet Outer(std::string deed) {
        *diary += "start ";
        co_await Inner(1);
        *diary += "same "; // goes on in the frame in which the inner one ends
        if (deed == "stop") handle.Stop();
        if (deed == "off") Sceneling()->SetActive(false);
        if (deed == "destroy") Sceneling()->Destroy();
        if (deed == "fail") co_await Inner(9);
        *diary += "on "; // still runs on to its next wait
        co_await Seconds(0.05);
        *diary += "end ";
    }
    Runlet Places() {
        co_await NextPhysicsStep();
        *diary += Time::IsInPhysicsStep() ? "step " : "? ";
        co_await EndOfFrame();
        *diary += "frame end ";
    }
    Runlet Patience(std::string& diary) {
        // The condition switches off the runlet's own object and then reports success. The
        // object's state wins: the runlet ends there, so the condition is asked once and the line
        // after the wait is not reached.
        co_await Until([this, &diary] {
            Sceneling()->SetActive(false);
            diary += "asked ";
            return true;
        });
        diary += "never ";
    }
    Runlet Nap(std::string& diary) {
        co_await Seconds(0.05);
        diary += "never ";
    }
    Runlet Wake(std::string& diary, Ref<Clerk> other) {
        try {
            // If the other clerk goes during this wait, the wait ends with an Error here instead
            // of hanging, and this runlet goes on in its own object.
            co_await other->Nap(diary);
        } catch (const Error&) {
            diary += "alone ";
        }
    }
    void OnLateFrame(float) override { *diary += "| "; }
};

}

ENGINE_DESCRIBE(Clerk) {}

using Coroutines = SceneTest;

TEST_F(Coroutines, WaitAndEndWithTheirObject) {
    // Frame 1 ends Inner and starts the wait of 0.05 s at 0.02 s. It is due at 0.07 s, so "end"
    // comes in frame 4, at 0.08 s, after three bars. An inactive or destroyed clerk writes no bars
    // at all.
    const struct {
        const char* deed;
        const char* diary;
        bool fails;
    } cases[] = {
        {"", "start in1 out1 same on | | | end | | ", false},
        {"stop", "start in1 out1 same on | | | | | ", false},
        {"off", "start in1 out1 same on ", false},
        {"destroy", "start in1 out1 same on ", false},
        {"fail", "start in1 out1 same in9 | out9 | | | | ", true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.deed);
        std::string diary;
        const Ref<Clerk> clerk = Sceneling::Create("clerk")->AddComponent<Clerk>();
        // The text has to live outside the clerk, because it is read after the clerk may have been
        // destroyed.
        clerk->diary = &diary;
        const int failures = Log::Failures();
        clerk->handle = clerk->StartRunlet(clerk->Outer(c.deed));
        EXPECT_TRUE(clerk->handle);
        // Copied for the same reason: the clerk's own member may be gone after the steps.
        RunletHandle handle = clerk->handle;
        Step(5);
        EXPECT_EQ(diary, c.diary);
        EXPECT_FALSE(handle);
        EXPECT_EQ(Log::Failures() - failures, c.fails);
        EXPECT_EQ(Runlets::Count(), 0);
        Loop::ShutDown();
    }
}

TEST_F(Coroutines, ResumeInTheRightPhase) {
    const Ref<Clerk> clerk = Sceneling::Create("clerk")->AddComponent<Clerk>();
    clerk->StartRunlet(clerk->Places());
    Step();
    EXPECT_EQ(*clerk->diary, "step | frame end ");
    clerk->Sceneling()->SetActive(false);
    EXPECT_FALSE(clerk->StartRunlet(clerk->Places()));
}

TEST_F(Coroutines, EndWhenTheirConditionOrTheirObjectGoes) {
    std::string diary;
    const Ref<Clerk> a = Sceneling::Create("a")->AddComponent<Clerk>(),
                     b = Sceneling::Create("b")->AddComponent<Clerk>();
    a->StartRunlet(a->Patience(diary));
    Step(2);
    EXPECT_EQ(std::exchange(diary, ""), "asked ");
    // Run by others, yet they must not go on in memory that is somebody else's by now.
    Runlets::StartPersistent(a->Wake(diary, b));
    Runlets::StartPersistent(b->Nap(diary));
    b->Sceneling()->Destroy();
    Step(5);
    EXPECT_EQ(diary, "alone ");
    EXPECT_EQ(Runlets::Count(), 0);
}

TEST_F(Coroutines, DelayedCallsGoOnWhileInactiveAndEndWithTheirObject) {
    const Ref<Clerk> clerk = Sceneling::Create("clerk")->AddComponent<Clerk>();
    int calls = 0;
    // The steps reach 0.02, 0.04 and 0.06 s. This call comes once, in the second; the repeating
    // one is due at 0.01, 0.03 and 0.05 s and so comes in each of the three: 1 + 3 * 10 = 31.
    CallHandle once = clerk->CallLater(0.03f, [&] { ++calls; });
    CallHandle repeating = clerk->CallRepeating(0.01f, 0.02f, [&] { calls += 10; });
    clerk->Sceneling()->SetActive(false);
    Step(3);
    EXPECT_EQ(calls, 31);
    EXPECT_FALSE(once.IsPending());
    EXPECT_TRUE(repeating.IsPending());
    clerk->Sceneling()->Destroy();
    Step(3);
    EXPECT_EQ(calls, 31);
}
