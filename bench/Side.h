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
        bool isInCity = false, isDrawn = false;
    };
    static std::vector<Measure>& All() {
        static std::vector<Measure> all;
        return all;
    }
};

/// One that begins with a `Tour` through the city.
struct CityFigure : Figure {
    CityFigure(const char* name, double aim, std::function<double()> measure, bool isDrawn = false)
        : Figure(name, aim, std::move(measure)) {
        All().back().isInCity = true;
        All().back().isDrawn = isDrawn;
    }
};

/// What one frame may take here, ms: a phone's core takes four times as long, and shows 30 a second.
constexpr double PhoneFrame = 8;

/// Whether everything only has to run, once and without judging times.
bool IsBrief();

/// How often memory was asked for so far.
size_t Allocations();

/// Processor seconds that this thread spends on the work: what else the machine does is left out.
double ProcessorSeconds(const std::function<void()>& work);

/// From now on other threads read files and rebuild navigation tiles; the play still repeats exactly.
void PlayAsShipped();

/// The frames of a play that goes the same way each time.
class PlayedFrames {
public:
    /// Steps one frame and counts its time. Frames without a name count for the median only.
    void Step(const std::string& name = {});
    void Step(const std::string& name, const std::function<void()>& step);
    /// Names the frame stepped last, when only its end tells what happened in it.
    void Name(const std::string& name);

private:
    friend struct WorstFrame FindWorstFrame(const std::function<void(PlayedFrames&)>& play);
    struct Shared;
    explicit PlayedFrames(Shared& shared) : m_Shared(shared) {}
    Shared& m_Shared;
    size_t m_Count = 0;
};

struct WorstFrame {
    double milliseconds = 0;
    double medians = 0;                                      ///< over the median of all frames
    double Median() const { return milliseconds / medians; } ///< milliseconds
};
/// The worst of the named frames. It is played in three fresh processes and each frame counts with its best time: a
/// hitch comes back, what else the machine does does not. Once more, and the slowest tell what they spent it on.
WorstFrame FindWorstFrame(const std::function<void(PlayedFrames&)>& play);

/// Plays on for some seconds and prints what an average frame of them spends its time on.
void PrintProfile(float seconds = 5);
