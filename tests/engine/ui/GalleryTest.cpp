/*
 * Loads a whole user interface scene and checks that its graphics stay within the width of several
 * screens, and that an idle frame allocates nothing and needs few draw calls. Allocations are
 * counted by replacing the global operators new and delete for the whole test program.
 */
#include "Fixture.h"
#include "engine/core/Log.h"
#include "engine/render/Device.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Graphic.h"
#include "support/Steps.h"

using namespace engine;

// Atomic because other threads may allocate too. Under the address sanitizer nothing raises it.
static std::atomic<int> s_Allocations = 0;

#if !__has_feature(address_sanitizer) // it has its own
void* operator new(size_t size) {
    ++s_Allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Memory from the operator above comes from malloc, so both forms of delete have to hand it to
// free.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
#endif

/// The scene with every widget; SCREENSHOTS=folder keeps what it looks like on several screens.
class Gallery : public CanvasTest {
protected:
    Gallery() {
        // The loaded scene is shown without the fixture's own canvas, so "canvas" and "frame" are
        // not to be used in these tests.
        canvas->Sceneling()->Destroy();
        const int failures = Log::Failures();
        const SceneLoad load = Scenes::Load("Assets/scenes/ui.scene.json");
        // Loading gets up to 2000 frames, with a pause after each that leaves time to work done
        // outside the loop.
        for (int i = 0; i < 2000 && !load.IsDone(); ++i) {
            Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_TRUE(load.IsDone() && !load.HasFailed());
        EXPECT_EQ(Log::Failures(), failures);
    }
};

TEST_F(Gallery, FitsEveryScreen) {
    for (const auto& [name, width, height] :
         {std::tuple("phone", 1280, 720), {"tablet", 2048, 1536}, {"long", 2400, 1080}, {"small", 960, 540}}) {
        Window::SetSize(width, height);
        Step(2);
        support::SaveScreenshot(name);
        List<Ref<Graphic>> graphics;
        Scenes::FindAll(graphics);
        // Without this the loop below would pass on a scene that came up empty.
        EXPECT_GT(graphics.Count(), 50);
        for (const Ref<Graphic>& graphic : graphics) {
            const Rect r = graphic->Frame()->WorldRect();
            EXPECT_TRUE(r.x >= -0.5f && r.x + r.width <= float(width) + 0.5f) << name << ' ' << graphic->Path();
        }
    }
}

TEST_F(Gallery, IsCheapWhileNothingHappens) {
    Scenes::Find<Dropdown>()->Open();
    // Gives the opened list 0.6 s to settle before anything is counted.
    Step(30);
    support::SaveScreenshot("open");
    for (const char* model : {"car", "police", "taxi"})
        Scenes::FindByName(model)->SetActive(false); // they have many parts
    Step(2);
    // Reset only after the models are hidden and two more frames have passed, so that the cost of
    // these changes is not counted.
    s_Allocations = 0;
    Step(10);
    EXPECT_EQ(s_Allocations, 0);
    EXPECT_LE(Device::LastFigures().drawCalls, 6);
}
