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

/// On a busy machine any frame may take long, so the search goes on until its frame is the slowest.
double SearchTime() {
    const auto& frames = Profiler::SlowestFrames();
    return std::max(20.0, frames.empty() ? 0 : 1.5 * frames.front().Milliseconds());
}

/// Works 6 ms in each frame hook, and once 20 ms or more in a delayed call.
class Busy final : public Component {
    ENGINE_TYPE(Busy)
private:
    void OnFirstFrame() override {
        CallLater(0.05f, [] {
            const Profiler::Scope scope(nullptr, "search");
            Work(SearchTime());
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
    Step(4); // the delayed calls are due in the last one
    Profiler::SetOn(false);
    Work(60); // between frames
    Step();

    const Profiler::Frame& slowest = Profiler::SlowestFrames().at(0);
    const auto* call = FindPart(slowest, "Busy: delayed call");
    ASSERT_TRUE(call && FindPart(slowest, "search"));
    EXPECT_EQ(call->calls, 2);
    EXPECT_GE(call->milliseconds, 40);
    EXPECT_LT(call->ownMilliseconds, call->milliseconds / 2) << "what is inside it counts there";
    EXPECT_EQ(FindPart(slowest, "search")->depth, call->depth + 1);

    const Profiler::Frame average = Profiler::Average();
    ASSERT_TRUE(FindPart(average, "Busy: frame"));
    EXPECT_EQ(FindPart(average, "Busy: frame")->calls, 2);
    EXPECT_GE(FindPart(average, "Busy: frame")->milliseconds, 12);
    EXPECT_GE(slowest.Milliseconds(), average.Milliseconds());
}
