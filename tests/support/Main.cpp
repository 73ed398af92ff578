#include "support/NewProfile.h"

namespace {

/// Tests that never start the game repeat exactly, too.
struct Seeder final : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { support::SeedChance(); }
};

}

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new Seeder);
    return RUN_ALL_TESTS();
}
