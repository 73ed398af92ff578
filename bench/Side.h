#pragma once

/// Two ways to do the same work, measured side by side: what the engine's way costs over the plain one.
struct SideBySide {
    /// Both functions do the work once. `aim` is the ratio that should not be passed.
    SideBySide(const char* name, double aim, std::function<void()> plain, std::function<void()> engine) {
        All().push_back({name, aim, std::move(plain), std::move(engine)});
    }

    struct Measure {
        std::string name;
        double aim;
        std::function<void()> plain, engine;
    };
    static std::vector<Measure>& All() {
        static std::vector<Measure> all;
        return all;
    }
};

/// A figure of its own that should not pass an aim: allocations, a share of real time, the worst frame over the median.
struct Figure {
    Figure(const char* name, double aim, std::function<double()> measure) {
        All().push_back({name, aim, std::move(measure)});
    }

    struct Measure {
        std::string name;
        double aim;
        std::function<double()> measure;
    };
    static std::vector<Measure>& All() {
        static std::vector<Measure> all;
        return all;
    }
};

/// Seconds that this thread has worked: what else the machine does is left out.
double ThreadSeconds();

/// How often memory was asked for so far.
size_t Allocations();

/// Processor seconds that this thread spends on the work.
double ProcessorSeconds(const std::function<void()>& work);

/// Steps one frame and counts its time under a name.
using TimedFrame = std::function<void(const std::string& name, const std::function<void()>& step)>;
/// The worst frame of a repeatable play, in milliseconds; those over `aim` are printed. It is played in three fresh
/// processes and each frame counts with its best time: a hitch comes back, what else the machine does does not.
double WorstRepeatedFrame(double aim, const std::function<void(const TimedFrame&)>& play);
