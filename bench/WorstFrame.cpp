/*
 * Each run of a play is a forked child that writes its frame times into one mapping shared with
 * the parent, which waits for it and starts the next. Frames are matched between runs by index
 * alone, so a play has to take the same steps in the same order every time. After the timed runs
 * the parent ranks the frames, and one more child replays them with the profiler on for the
 * slowest.
 */
#include "Side.h"
#include "engine/assets/Assets.h"
#include "engine/core/Jobs.h"
#include "engine/loop/Profiler.h"
#include "support/Steps.h"
#include <iostream>
#include <memory>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// MeasuredRuns also serves as the number of the profiled run: 0 to 2 are timed, 3 is profiled.
constexpr int MeasuredRuns = 3, FramesShown = 3;
/// Threads cut the navigation mesh, so that people, and whoever brakes for them, may go another way: such a run is
/// repeated.
constexpr int MostRepetitions = 12, WentDifferently = 3;

struct Frame {
    double seconds;
    char name[56]; ///< empty for one that nobody looks at
};

}

/// Shared by the processes of one play.
struct PlayedFrames::Shared {
    // Changed by the parent alone, between children; the mapping starts zeroed, so a brief play
    // sees run 0.
    int run;
    size_t count;
    std::array<Frame, 20'000> frames;
    std::array<size_t, FramesShown> slowest; ///< known when the last run begins
};

void PlayedFrames::Step(const std::string& name) {
    Step(name, [] { support::StepFrames(); });
}

void PlayedFrames::Step(const std::string& name, const std::function<void()>& step) {
    const size_t index = m_Count++;
    Frame& frame = m_Shared.frames.at(index);
    if (m_Shared.run < MeasuredRuns) {
        const double seconds = ProcessorSeconds(step);
        // The first run sets the time and later ones can only lower it: 9, 7 and 12 ms leave 7.
        frame.seconds = m_Shared.run == 0 ? seconds : std::min(frame.seconds, seconds);
        // This has to follow the increment of m_Count, since Name writes to the frame before it.
        if (!name.empty()) Name(name);
        return;
    }
    // The other frames still have to be stepped, or the play would not reach the slow ones in the
    // same state.
    const bool isShown = std::ranges::count(m_Shared.slowest, index) > 0;
    if (!isShown) return step();
    engine::Profiler::Clear();
    engine::Profiler::SetOn(true);
    step();
    engine::Profiler::SetOn(false);
    std::cout << "    " << std::fixed << std::setprecision(1) << frame.seconds * 1000 << " ms: " << frame.name << '\n';
    for (const auto& profiled : engine::Profiler::SlowestFrames()) engine::Profiler::Print(std::cout, profiled);
}

void PlayedFrames::Name(const std::string& name) {
    if (m_Shared.run == MeasuredRuns) return;
    Frame& frame = m_Shared.frames.at(m_Count - 1);
    // copy adds no terminator; the zeroed mapping supplies it after at most 55 characters. Later
    // runs compare only whether a frame is named, not the text.
    if (m_Shared.run == 0)
        name.copy(frame.name, sizeof frame.name - 1);
    else if (name.empty() != !frame.name[0])
        _exit(WentDifferently);
}

WorstFrame FindWorstFrame(const std::function<void(PlayedFrames&)>& play) {
    auto& shared = *static_cast<PlayedFrames::Shared*>(
        mmap(nullptr, sizeof(PlayedFrames::Shared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    if (IsBrief()) {
        PlayedFrames frames(shared);
        return play(frames), WorstFrame{0, 1};
    }
    WorstFrame worst;
    int repetitions = 0;
    for (shared.run = 0; shared.run <= MeasuredRuns; ++shared.run) {
        if (shared.run == MeasuredRuns) {
            std::vector<Frame*> frames;
            for (Frame& frame : std::span(shared.frames).first(shared.count)) frames.push_back(&frame);
            std::ranges::sort(frames, std::greater(), &Frame::seconds);
            const double median = frames.at(frames.size() / 2)->seconds;
            // Unnamed frames go only after the median is taken, so they weigh in it but cannot be
            // the worst.
            std::erase_if(frames, [](const Frame* frame) { return !frame->name[0]; });
            for (size_t i = 0; i < shared.slowest.size(); ++i)
                shared.slowest[i] = size_t(frames.at(i) - shared.frames.data());
            worst = {frames.front()->seconds * 1000, frames.front()->seconds / median};
            std::printf("  median %.2f ms, worst of %zu frames %.1f medians\n", median * 1000, frames.size(),
                        worst.medians);
        }
        // Text still buffered at the fork would be printed by both processes.
        std::fflush(stdout);
        // A run that breaks off has already lowered some times, so a repetition starts from this
        // copy.
        const auto before = std::make_unique<decltype(shared.frames)>(shared.frames);
        if (const pid_t child = fork()) {
            // Stays nonzero if waitpid fails, which then counts as a failed run.
            int status = 1;
            waitpid(child, &status, 0);
            if (status == 0) continue;
            if (WIFEXITED(status) && WEXITSTATUS(status) == WentDifferently && ++repetitions <= MostRepetitions) {
                shared.frames = *before;
                // Cancels the loop's increment, so the same run is played again.
                --shared.run;
                continue;
            }
            std::printf("  run %d failed or went differently\n", shared.run + 1);
            return {INFINITY, INFINITY};
        }
        PlayedFrames frames(shared);
        play(frames);
        shared.count = frames.m_Count;
        std::cout.flush();
        std::fflush(stdout);
        // Skips destructors and exit handlers inherited from the parent, hence the flushes by
        // hand.
        _exit(0);
    }
    return worst;
}

void PlayAsShipped() {
    if (IsBrief()) return; // its processes share a city, and have no threads
    engine::Jobs::SetSynchronous(false);
    engine::Assets::SetWaiting(true, false);
}

void PrintProfile(float seconds) {
    engine::Profiler::SetOn(true);
    support::StepSeconds(seconds);
    engine::Profiler::SetOn(false);
    engine::Profiler::Print(std::cout, engine::Profiler::Average());
    std::cout.flush();
}
