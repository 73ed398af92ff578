/*
 * Fills a world with 2,000 crates, a ragdoll and a driven car, lets it settle, and checks that a
 * hundred further steps with a ray cast in each allocate nothing. The global operator new and
 * Bullet's allocator hook raise the same counter, which is compared before and after.
 */
#include "Car.h"
#include "Ragdoll.h"
#include <LinearMath/btAlignedAllocator.h>

static std::atomic<int> s_Allocated;

#if !__has_feature(address_sanitizer) // it counts by itself
void* operator new(size_t size) {
    ++s_Allocated;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
#endif

class Quiet : public PhysicsTest {};

TEST_F(Quiet, StepsAllocateNothingAndTheCitySleeps) {
    btAlignedAllocSetCustom(
        [](size_t size) {
            ++s_Allocated;
            return std::malloc(size);
        },
        std::free);
    Floor();
    // Makes 50 columns and 40 rows, 3 m apart: i = 1999 gives x = -90 + 49 * 3 = 57 and z = -90 +
    // 39 * 3 = 27.
    for (int i = 0; i < 2000; ++i) FallingBox("crate", {-90 + i % 50 * 3.0f, 0.5f, -90 + i / 50 * 3.0f});
    Ragdoll person({0, 1, 60}, {});
    Car car({60, 0.5f, -80});
    Run(6);
    car.Drive(300, 0);
    Run(1);
    const int before = s_Allocated;
    for (int i = 0; i < 100; ++i) {
        Physics::CastRay({0, 5, 0}, {1, -0.1f, 1});
        Loop::Step(0.02);
    }
    EXPECT_EQ(s_Allocated, before);
    EXPECT_GT(car.Speed(), 3);
}
