#include "Side.h"
#include "journey/Tour.h"
#include "world/rendering/voxel/lights/VoxelLights.h"
#include "world/rendering/voxel/occlusion/StaticShadows.h"
#include <malloc.h>

namespace {

double ResidentMegabytes() {
    size_t pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return double(resident) * 4096 / (1 << 20);
}

/// Unlike the resident size, this does not grow as the heap fragments.
double AllocatedMegabytes() {
    const auto heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / (1 << 20);
}

/// Goes back and forth between the menu and the city as in play: drawn, with files read in the background, and at HIGH,
/// whatever memory this machine has.
struct Commuter {
    Commuter() {
        engine::Preferences::Shared().SetInt("SaveRoot>settingsSave|Param:memoryRam", 6000);
        engine::Window::Open({.width = 1280, .height = 720, .isHeadless = true});
        engine::Loop::RunStartUp();
        engine::Scenes::Load("First");
        Tour::Arrive("Menu_Universal");
        support::PassTutorialQuests();
    }
    static auto Loader() { return engine::Scenes::Find<App::SceneBase>()->GetGameService<App::SceneLoadManager>(); }
    static void Enter() {
        Loader()->LoadGame();
        Tour::Arrive("SmallCity (Simple)");
    }
    static void Leave() {
        Loader()->LoadMainMenu();
        Tour::Arrive("Menu_Universal");
    }
};

const Figure load("loading the city from the menu, seconds on the main thread", 3, [] {
    if (IsBrief()) return 0.0; // the last of these measures goes the same way
    const Commuter game;
    const int64_t firstFrame = engine::Time::Frame();
    const double seconds = ProcessorSeconds(Commuter::Enter);
    std::printf("  %d frames of the loading screen\n", int(engine::Time::Frame() - firstFrame));
    return seconds;
});

const Figure memory("memory in the city, MB", 550, [] {
    if (IsBrief()) return 0.0;
    const Commuter game;
    game.Enter();
    support::StepSeconds(7); // the shadows option applies after five
    std::printf("  %.0f MB of it allocated\n", AllocatedMegabytes());
    return ResidentMegabytes();
});

const Figure leak("entering the city 20 times, MB lost in each", 1, [] {
    using Zt::VoxelRendering::StaticShadows, Zt::VoxelRendering::VoxelLights;
    constexpr int Visits = 20, Sample = 5, SettlingVisits = 3; // caches fill during the first ones
    const Commuter game;
    engine::Window::SetSize(320, 180);
    std::vector<double> sizes;
    std::optional<std::pair<int, int>> first;
    for (int visit = 1; visit <= Visits; ++visit) {
        game.Enter();
        support::StepFrames(40); // the registries take 32 entries a frame
        const std::pair counts(VoxelLights::LightsCount(), StaticShadows::GetBoxesBufferAndCount().value().count);
        sizes.push_back(AllocatedMegabytes());
        std::printf("  visit %2d: %.0f MB allocated, %.0f resident, %d lights, %d shadow boxes\n", visit, sizes.back(),
                    ResidentMegabytes(), counts.first, counts.second);
        if (first && counts != *first) return double(INFINITY);
        first = counts;
        game.Leave();
    }
    // What has been loaded so far varies from visit to visit, so the least of several counts.
    const auto least = [&](int first) { return std::ranges::min(std::span(sizes).subspan(first, Sample)); };
    return (least(Visits - Sample) - least(SettlingVisits)) / (Visits - Sample - SettlingVisits);
});

}
