/*
 * Runs the engine's content check and prints the faults it reports.
 */
#include "engine/assets/Authored.h"

TEST(Content, HasNoFaults) {
    std::ostringstream faults;
    EXPECT_TRUE(engine::CheckContent(faults)) << faults.str();
}
