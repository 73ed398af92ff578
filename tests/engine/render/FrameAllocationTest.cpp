/*
 * Replaces the global operator new of the whole test program with one that counts, then requires
 * ten frames of a lit, skinned and moving scene to allocate nothing. The counter is atomic because
 * any thread may allocate.
 */
#include "Studio.h"

using namespace engine;

static std::atomic<int> s_Allocations = 0;

void* operator new(size_t size) {
    ++s_Allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

TEST_F(Studio, AQuietFrameAllocatesNothing) {
    const Ref<Light> sun = Sceneling::Create("Sun")->AddComponent<Light>();
    sun->SetKind(Light::Kind::Sun);
    Sceneling::Create("Lamp")->AddComponent<Light>();
    for (int i = 0; i < 30; ++i) Put({float(i % 5) - 2, float(i / 5) - 2, 0}, {float(i % 2), 1, 0});
    const Held<Mesh> figure = MakeBox();
    // Ties each vertex fully to the first bone, so that moving it changes the skin.
    figure->weights.resize(figure->positions.size(), {{}, {1}});
    figure->boneNames = {"Bone"};
    figure->bindPoses.resize(1);
    const Ref<Sceneling> bone = Sceneling::Create("Bone"), skin = Sceneling::Create("Skin", bone);
    skin->AddComponent<SkinnedRenderer>()->SetMesh(figure);
    camera->Effects() = {.bloom = 0.2f, .blur = 0.5f};
    // Lets first-time allocations happen before the count is taken.
    for (int i = 0; i < 5; ++i) Loop::Step(0.02);
    const int before = s_Allocations;
    for (int i = 0; i < 10; ++i) {
        bone->SetPosition({float(i) * 0.01f, 0, 0}); // movement is no work for the memory either
        Loop::Step(0.02);
    }
    EXPECT_EQ(s_Allocations - before, 0);
}
