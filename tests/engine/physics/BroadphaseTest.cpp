/*
 * Lets 120 random boxes move, vanish and come back for 200 steps, and after each step compares the
 * pair cache of the broadphase with a plain check of all pairs. An overlapping pair with at least
 * one free member must be in the cache, and a cached pair must still overlap or nearly so.
 */
#include "engine/physics/Broadphase.h"
#include <LinearMath/btAabbUtil2.h>
#include <random>

namespace {

TEST(Broadphase, KeepsEveryOverlappingPairAndNoStaleOneWhileThingsComeMoveAndGo) {
    using engine::Broadphase;
    Broadphase broadphase;
    std::mt19937 random(1);
    const auto within = [&](float size) {
        std::uniform_real_distribution<float> any(-size, size);
        return btVector3{any(random), any(random), any(random)};
    };
    const auto create = [&] {
        // Unit boxes with their low corners within 4 of the origin stand so close that many
        // overlap.
        const btVector3 low = within(4);
        const bool isFree = random() % 2;
        // Fixed ones accept only free ones, so two fixed boxes must not form a pair even where
        // they overlap.
        return broadphase.createProxy(low, low + btVector3(1, 1, 1), 0, nullptr,
                                      isFree ? Broadphase::Free : Broadphase::Fixed,
                                      isFree ? Broadphase::Free | Broadphase::Fixed : Broadphase::Free, nullptr);
    };
    const auto overlap = [](const btBroadphaseProxy* a, const btBroadphaseProxy* b, float slack) {
        const btVector3 more(slack, slack, slack);
        return TestAabbAgainstAabb2(a->m_aabbMin - more, a->m_aabbMax + more, b->m_aabbMin, b->m_aabbMax);
    };
    std::vector<btBroadphaseProxy*> proxies(120);
    std::ranges::generate(proxies, create);

    size_t overlaps = 0;
    for (int step = 0; step < 200; ++step) {
        for (btBroadphaseProxy*& proxy : proxies) {
            const unsigned roll = unsigned(random() % 20); // most sleep, some creep, a few jump
            // Of 20 rolls, 0 jumps to a new random place, 1 to 7 creep by up to 0.04 on each axis,
            // and 8 to 19 do not call setAabb.
            const btVector3 move = roll == 0 ? within(4) - proxy->m_aabbMin : within(0.04f);
            if (roll < 8) broadphase.setAabb(proxy, proxy->m_aabbMin + move, proxy->m_aabbMax + move, nullptr);
            // One in 40 is replaced, about three per step.
            if (random() % 40 != 0) continue;
            broadphase.destroyProxy(proxy, nullptr);
            proxy = create();
        }
        broadphase.calculateOverlappingPairs(nullptr);

        btOverlappingPairCache& pairs = *broadphase.getOverlappingPairCache();
        int amongTheLiving = 0;
        for (size_t i = 0; i < proxies.size(); ++i)
            for (size_t j = 0; j < i; ++j) {
                btBroadphaseProxy *a = proxies[i], *b = proxies[j];
                const bool isAnyFree = (a->m_collisionFilterGroup | b->m_collisionFilterGroup) & Broadphase::Free;
                overlaps += isAnyFree && overlap(a, b, 0);
                if (pairs.findPair(a, b)) {
                    ++amongTheLiving;
                    // The slack of 0.21 allows for pairs that are kept while the boxes are
                    // slightly apart.
                    ASSERT_TRUE(isAnyFree && overlap(a, b, 0.21f)) << "stale in step " << step;
                } else {
                    ASSERT_FALSE(isAnyFree && overlap(a, b, 0)) << "missed in step " << step;
                }
            }
        // A surplus here would be a pair that names a destroyed proxy, which the loops above
        // cannot find.
        ASSERT_EQ(pairs.getNumOverlappingPairs(), amongTheLiving);
    }
    // Makes sure that the loops had real overlaps to check.
    EXPECT_GT(overlaps, 5000u);
    for (btBroadphaseProxy* proxy : proxies) broadphase.destroyProxy(proxy, nullptr);
}

}
