/*
 * Checks that a command manager runs its commands one at a time, in the order they were added, and
 * does nothing until it is initialised. Each Wait adds its letter to a log shared by the test, so
 * the log shows who ran, how often and in which order.
 */
#include "foundation/app/CommandManagerBase.h"

using namespace App;

namespace {

/// Done after some frames; writes down what happens to it.
struct Wait final : CommandBase {
    Wait(char name, int frames, std::string& log) : CommandBase({}), name(name), left(frames), log(log) {}
    void OnExecute(float) override {
        log += name;
        // The count goes down before it is compared, so a Wait of 2 frames is Executing once, then
        // Done, and logs its letter twice.
        SetCommandStatus(--left > 0 ? App::CommandStatus::Executing : App::CommandStatus::Done);
    }
    void OnDestroy() override {
        log += '-';
        log += name;
    }
    char name;
    int left;
    std::string& log;
};

struct Sequence final : CommandManagerBase {
    Sequence() : CommandManagerBase({}) {}
    using CommandManagerBase::Initialize;
};

}

TEST(Commands, RunOneAfterTheOther) {
    // Each digit is the number of frames of one command. "21" makes a with 2 and b with 1, which
    // logs "aab". Each command costs one tick beyond its frames: 2 + 1 + 1 + 1 = 5.
    const struct {
        const char* frames;
        const char* log;
        int ticks;
    } cases[] = {{"1", "a", 2}, {"21", "aab", 5}, {"", "", 0}};
    for (const auto& c : cases) {
        Sequence sequence;
        std::string log;
        for (const char* frames = c.frames; *frames; ++frames)
            sequence.Add(std::make_shared<Wait>(char('a' + (frames - c.frames)), *frames - '0', log));
        sequence.Execute(0.1f);
        EXPECT_EQ(log, ""); // it is not initialised yet
        sequence.Initialize();
        int ticks = 0;
        // The limit of 9 ends the loop if the sequence never gets done.
        for (; ticks < 9 && sequence.CommandStatus() != CommandStatus::Done; ++ticks) sequence.Execute(0.1f);
        EXPECT_EQ(log, c.log);
        if (c.ticks) EXPECT_EQ(ticks, c.ticks);
    }
}

TEST(Commands, EachIsDestroyedOnceInOrder) {
    Sequence sequence;
    std::string log;
    for (const char name : {'a', 'b'}) sequence.Add(std::make_shared<Wait>(name, 1, log));
    // Nothing has been executed, so the log holds the marks of OnDestroy() alone.
    sequence.Destroy();
    EXPECT_EQ(log, "-a-b");
}
