#include "engine/loop/Profiler.h"
#include "Fixture.h"
#include "engine/core/Describe.h"

using namespace engine;

namespace {

void Work(double milliseconds) {
    const double end = Time::SinceStart() + milliseconds / 1000;
    while (Time::SinceStart() < end) {
    }
}

/// Works 6 ms in each frame hook, and once 20 ms in a delayed call.
class Busy final : public Component {
    ENGINE_TYPE(Busy)
private:
    void OnFirstFrame() override {
        CallLater(0.05f, [] {
            const Profiler::Scope scope(nullptr, "search");
            Work(20);
        });
    }
    void OnFrame(float) override { Work(6); }
};

const Profiler::Part* FindPart(const Profiler::Frame& frame, std::string_view name) {
    const auto found = std::ranges::find(frame.parts, name, &Profiler::Part::name);
    return found == frame.parts.end() ? nullptr : &*found;
}

}

ENGINE_DESCRIBE(Busy) {}

TEST_F(SceneTest, ProfilerNamesWhatTheSlowestFrameSpentItsTimeOn) {
    for (const char* name : {"a", "b"}) Sceneling::Create(name)->AddComponent<Busy>();
    Profiler::Clear();
    Profiler::SetOn(true);
    Step(8);
    Profiler::SetOn(false);
    Work(60); // between frames
    Step();

    const Profiler::Frame& slowest = Profiler::SlowestFrames().at(0);
    const auto* call = FindPart(slowest, "Busy: delayed call");
    ASSERT_TRUE(call && FindPart(slowest, "search"));
    EXPECT_EQ(call->calls, 2);
    EXPECT_GE(call->milliseconds, 40);
    EXPECT_LT(call->ownMilliseconds, 20) << "what is inside it counts there";
    EXPECT_EQ(FindPart(slowest, "search")->depth, call->depth + 1);

    const Profiler::Frame average = Profiler::Average();
    ASSERT_TRUE(FindPart(average, "Busy: frame"));
    EXPECT_EQ(FindPart(average, "Busy: frame")->calls, 2);
    EXPECT_GE(FindPart(average, "Busy: frame")->milliseconds, 12);
    EXPECT_GE(slowest.Milliseconds(), average.Milliseconds());
}
