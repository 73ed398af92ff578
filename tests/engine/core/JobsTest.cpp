/*
 * Checks that jobs start after those they depend on, do each index once, survive failures and may
 * wait inside other jobs. They share locals captured by reference, so each test completes the last
 * job of its chain before those locals go. The first two tests run in both modes, synchronous and
 * not.
 */
#include "engine/core/Jobs.h"
#include "engine/core/Log.h"

using engine::JobHandle;
using engine::Jobs;

class JobModes : public testing::TestWithParam<bool> {
protected:
    JobModes() { Jobs::SetSynchronous(GetParam()); }
    // The mode is static, so it is put back for the tests that follow.
    ~JobModes() override { Jobs::SetSynchronous(false); }
};
INSTANTIATE_TEST_SUITE_P(Jobs, JobModes, testing::Values(false, true));

TEST_P(JobModes, KeepTheirOrderAndDoEachIndexOnce) {
    for (int round = 0; round < 300; ++round) {
        std::vector<int> found;
        std::vector<std::atomic<int>> hits(1000);
        std::atomic<int> total = 0;
        const std::string note = "captures of any kind survive the way";
        const JobHandle gather = Jobs::Run([&, note] { found.resize(note.empty() ? 0 : 777); });
        const JobHandle count = Jobs::RunParallel([&] { return found.size(); }, 10, [&](int i) { ++hits[size_t(i)]; },
                                                  gather); // known only then
        const JobHandle other = Jobs::RunParallel(100, 1, [&](int) { ++total; });
        const JobHandle none = Jobs::RunParallel(0, 1, [&](int) { total = -1000; }, count);
        std::array<char, 300> large{"x"};
        const JobHandle end = Jobs::Run([&, large] { total += large[0] == 'x' && found.size() == 777 ? 1 : -1000; },
                                        Jobs::Combine({count, other, none, count}));
        end.Complete();
        EXPECT_TRUE(gather.IsDone() && count.IsDone() && other.IsDone() && end.IsDone());
        // 100 come from other and 1 from end. The job over no indexes must not run its body, which
        // would set the total to -1000.
        ASSERT_EQ(total, 101);
        for (int i = 0; i < 1000; ++i) ASSERT_EQ(hits[size_t(i)], i < 777) << i;
    }
    EXPECT_TRUE(JobHandle().IsDone());
}

TEST_P(JobModes, FailuresAreIsolatedAndJobsMayWait) {
    const int failures = engine::Log::Failures();
    std::atomic<int> sum = 0;
    const JobHandle bad = Jobs::Run([] { throw std::runtime_error("expected by a test"); });
    // More jobs that wait inside than there are workers
    const JobHandle outer = Jobs::RunParallel(
        100, 1, [&](int i) { Jobs::RunParallel(10, 3, [&](int k) { sum += i * k; }).Complete(); }, bad);
    outer.Complete();
    // A failed job still counts as done: outer runs after it, and the sum is 45 over k times 4950
    // over i.
    EXPECT_EQ(sum, 45 * 4950);
    EXPECT_EQ(engine::Log::Failures(), failures + 1);
}

TEST(Jobs, GoOnWhileFramesPass) {
    std::atomic<bool> mayEnd = false;
    const JobHandle slow = Jobs::Run([&] {
        while (!mayEnd) std::this_thread::yield();
    });
    const JobHandle next = Jobs::Run([] {}, slow);
    Jobs::Run([] {}).Complete(); // is not held up
    // EXPECT lets the test go on and release the slow job; returning here would leave it spinning
    // on a local that is gone.
    EXPECT_FALSE(slow.IsDone() || next.IsDone());
    mayEnd = true;
    next.Complete();
    EXPECT_TRUE(slow.IsDone());
}
