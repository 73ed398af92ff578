#include "Side.h"
#include "journey/Tour.h"
#include <alloca.h>
#include <csignal>
#include <cstdio>
#include <ctime>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

std::atomic<size_t> s_Allocations;
bool s_IsBrief = false;

/// Whether the work ends without a failure, as far as it gets in so many seconds of processor time.
bool Runs(const std::function<void()>& work, int seconds) {
    const itimerval end{{}, {seconds, 0}};
    for (const int signal : {SIGPROF, SIGALRM}) std::signal(signal, [](int) { _exit(0); });
    setitimer(ITIMER_PROF, &end, nullptr);
    alarm(unsigned(4 * seconds)); // who uploads or draws in the city of another process may wait for ever
    const support::FrameRate coarse(10);
    work();
    return true;
}

}

size_t Allocations() { return s_Allocations; }
bool IsBrief() { return s_IsBrief; }

double ProcessorSeconds(const std::function<void()>& work) {
    const auto now = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    };
    const double start = now();
    work();
    return now() - start;
}

void* operator new(size_t size) {
    ++s_Allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

// Prints each measure's name, its ratio and the aim; names given as arguments select. The best of many short turns
// counts: whatever else the machine does only makes them longer. With --briefly first, each runs once and none is
// judged.
int main(int count, char** arguments) {
    if (count > 1 && arguments[1] == std::string_view("--briefly")) s_IsBrief = true, --count, ++arguments;
    using Clock = std::chrono::steady_clock;
    size_t turn = 0;
    const auto time = [&](const std::function<void()>& work) {
        // Where the stack lies exactly a page's multiple from the data, reads wait for writes.
        static_cast<volatile char*>(alloca(++turn * 64 % 4096 + 1))[0] = 0;
        const auto start = Clock::now();
        work();
        return std::chrono::duration<double, std::micro>(Clock::now() - start).count();
    };
    const auto isWanted = [&](const std::string& measure) {
        return count == 1 || std::any_of(arguments + 1, arguments + count, [&](std::string_view name) {
                   return measure.find(name) != std::string::npos;
               });
    };
    // Each measure has a process of its own: no crowd of another one walks beside it.
    bool isWithin = true;
    const auto alone = [&](const std::string& name, const std::function<bool()>& measure) {
        std::fflush(stdout);
        const pid_t child = fork();
        if (child == 0) {
            const bool isMet = measure();
            std::fflush(stdout);
            _exit(isMet ? 0 : 1);
        }
        int status = 1;
        waitpid(child, &status, 0);
        if (s_IsBrief && status != 0) std::printf("%s does not run\n", name.c_str());
        isWithin &= status == 0;
    };
    constexpr int BriefSeconds = 8, BriefSecondsInCity = 2; // others take half of theirs to load it
    const auto& figures = Figure::All();
    std::erase_if(SideBySide::All(), [&](const auto& measure) { return !isWanted(measure.name); });
    std::erase_if(Figure::All(), [&](const auto& figure) { return !isWanted(figure.name); });
    for (const auto& measure : SideBySide::All())
        alone(measure.name, [&] {
            if (s_IsBrief) return Runs([&] { measure.plain(), measure.engine(); }, BriefSeconds);
            double plain = time(measure.plain), engine = time(measure.engine);
            for (const auto end = Clock::now() + std::chrono::milliseconds(1500); Clock::now() < end;) {
                plain = std::min(plain, time(measure.plain));
                engine = std::min(engine, time(measure.engine));
            }
            const double ratio = engine / plain;
            std::printf("%-45s %6.2f  aim %.2f  (%.1f against %.1f us)%s\n", measure.name.c_str(), ratio, measure.aim,
                        engine, plain, ratio > measure.aim ? "  MISSED" : "");
            return ratio <= measure.aim;
        });
    if (s_IsBrief && std::ranges::any_of(figures, &Figure::Measure::isInCity))
        alone("the city", [&] {
            const support::FrameRate coarse(10);
            const Tour city;
            for (const auto& figure : figures)
                if (figure.isInCity && !figure.isDrawn)
                    alone(figure.name, [&] { return Runs(figure.measure, BriefSecondsInCity); });
            return isWithin && Runs( // a forked process cannot draw
                                   [&] {
                                       for (const auto& figure : figures)
                                           if (figure.isDrawn) figure.measure();
                                   },
                                   BriefSeconds);
        });
    for (const auto& figure : figures) {
        if (s_IsBrief && figure.isInCity) continue;
        alone(figure.name, [&] {
            if (s_IsBrief) return Runs(figure.measure, BriefSeconds);
            const double value = figure.measure();
            if (!std::isfinite(value)) {
                std::printf("%-45s could not be measured\n", figure.name.c_str());
                return false;
            }
            std::printf("%-45s %6.2f  aim %.2f%s\n", figure.name.c_str(), value, figure.aim,
                        value > figure.aim ? "  MISSED" : "");
            return value <= figure.aim;
        });
    }
    return isWithin ? 0 : 1;
}
