#include "support/NewProfile.h"
#include <ctime>
#include <fstream>

namespace {

/// Tests that never start the game repeat exactly, too.
struct Seeder final : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { support::SeedChance(); }
};

/// TIMES=file adds a line for each test: its seconds of processor time, which a busy machine changes little.
struct Stopwatch final : testing::EmptyTestEventListener {
    explicit Stopwatch(const char* path) : file(path, std::ios::app) {}
    void OnTestStart(const testing::TestInfo&) override { before = std::clock(); }
    void OnTestEnd(const testing::TestInfo& test) override {
        file << double(std::clock() - before) / CLOCKS_PER_SEC << ' ' << test.test_suite_name() << '.' << test.name()
             << std::endl;
    }
    std::ofstream file;
    std::clock_t before = 0;
};

}

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    auto& listeners = testing::UnitTest::GetInstance()->listeners();
    listeners.Append(new Seeder);
    if (const char* path = std::getenv("TIMES")) listeners.Append(new Stopwatch(path));
    const int result = RUN_ALL_TESTS();
    engine::Device::Finish(); // a driver thread that still compiles a shader would crash or hang while the program ends
    return result;
}
