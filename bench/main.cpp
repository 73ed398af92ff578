#include "Side.h"
#include <cstdio>

// Prints each measure's name, its ratio and the aim; names given as arguments select. The best of many short turns counts:
// whatever else the machine does only makes them longer.
int main(int count, char** arguments) {
    using Clock = std::chrono::steady_clock;
    const auto time = [](const std::function<void()>& work) {
        const auto start = Clock::now();
        work();
        return std::chrono::duration<double, std::micro>(Clock::now() - start).count();
    };
    bool isWithin = true;
    for (const auto& measure : SideBySide::All()) {
        if (count > 1 && std::none_of(arguments + 1, arguments + count, [&](std::string_view name) { return measure.name.find(name) != std::string::npos; })) continue;
        double plain = time(measure.plain), engine = time(measure.engine);
        for (const auto end = Clock::now() + std::chrono::milliseconds(1500); Clock::now() < end;) {
            plain = std::min(plain, time(measure.plain));
            engine = std::min(engine, time(measure.engine));
        }
        const double ratio = engine / plain;
        std::printf("%-45s %6.2f  aim %.2f  (%.1f against %.1f us)%s\n", measure.name.c_str(), ratio, measure.aim, engine, plain, ratio > measure.aim ? "  MISSED" : "");
        isWithin &= ratio <= measure.aim;
    }
    return isWithin ? 0 : 1;
}
