/*
 * Measures the HUD apart from the world: a frame is stepped with drawing off, then the canvases
 * alone are drawn and their draw calls counted. QuietHud empties the city and waits until the
 * greetings are gone, so that what remains is the HUD's own steady work. On it the figures count
 * allocations, moved rectangles and draw calls, and time the first opening of each screen.
 */
#include "Side.h"
#include "activities/loot/progress/ControlItem.h"
#include "engine/core/Value.h"
#include "engine/ui/Canvas.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "journey/Tour.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"

namespace {

using App::PanelType;

/// Before the city loads, as in play: loading readies the programs that its screens are drawn with.
struct OpenDevice {
    // Has to stay the first base of QuietHud: bases are built in the order listed, so the device
    // is there before Tour loads the city.
    OpenDevice() { engine::Device::Require(); }
};

struct HudFigure : CityFigure {
    HudFigure(const char* name, double aim, std::function<double()> measure)
        : CityFigure(name, aim, std::move(measure), true) {}
};

/// The hero stands in an empty city, and the HUD shows its hints.
struct QuietHud : OpenDevice, Tour {
    QuietHud() {
        director->GetManager<App::VehicleSpawner>()->SetCanSpawn(false);
        // Spawning stops before the removal, or the city could fill again.
        director->GetManager<App::HumanSpawner>()->SetCanSpawn(false);
        director->GetManager<App::HumanSpawner>()->DespawnAll();
        for (double time = 0; time < 15; time += Frame) Step(); // the greetings of a new profile fade
    }

    /// One frame in which only the canvases are drawn. Answers its draw calls.
    static int Step() {
        engine::Loop::Step(Frame);
        engine::Device::SetTarget();
        // The step before may have drawn something too, so only the difference counts: 4 before
        // and 12 after give 8.
        const int before = engine::Device::Figures().drawCalls;
        engine::Canvas::DrawOverlays();
        return engine::Device::Figures().drawCalls - before;
    }

    // Set after the bases and before the constructor's body, so the city with its interface
    // already exists.
    engine::Ref<App::MvcApp> gui = engine::Scenes::Find<App::MvcApp>();
};

// The world allocates now and then. What the HUD does every frame or every second is in each second.
const HudFigure allocations("HUD: allocations in the quietest of ten seconds", 0, [] {
    const QuietHud hud;
    // Starts at the largest value, so the first second always replaces it. Counts of 40, 0 and 3
    // give 0.
    size_t fewest = SIZE_MAX;
    for (int second = 0; second < 10; ++second) {
        const size_t before = Allocations();
        for (int frame = 0; frame < 60; ++frame) hud.Step();
        fewest = std::min(fewest, Allocations() - before);
    }
    return double(fewest);
});

const HudFigure layout("HUD: rectangles laid out anew in 300 quiet frames", 0, [] {
    const QuietHud hud;
    // Gathered once; places uses the same indices, and rectangles made later are not watched.
    engine::List<engine::Ref<engine::RectTransform>> rects;
    hud.gui->Sceneling()->FindAllInChildren(rects);
    std::vector<std::pair<engine::Vector2, engine::Vector2>> places;
    for (const auto& rect : rects) places.emplace_back(rect->AnchoredPosition(), rect->Size());
    int changes = 0;
    for (int frame = 0; frame < 300; ++frame) {
        hud.Step();
        for (int i = 0; i < rects.Count(); ++i) {
            const std::pair now(rects[i]->AnchoredPosition(), rects[i]->Size());
            // exchange keeps the new place and returns the old one, so a rectangle that jumps once
            // adds 1, and one that moves in every frame adds 300.
            changes += std::exchange(places[size_t(i)], now) != now;
        }
    }
    return changes;
});

const HudFigure drawCalls("HUD: draw calls", 10, [] {
    const QuietHud hud;
    engine::Loop::SetDrawing(true); // the minimap gets its texture
    support::StepFrames(4);
    // Off again before the count, so that Step adds up the canvases alone.
    engine::Loop::SetDrawing(false);
    return hud.Step();
});

const HudFigure opening("HUD: slowest first opening of a screen, ms", PhoneFrame / 2, [] {
    return FindWorstFrame([](PlayedFrames& frames) {
               const QuietHud hud;
               PlayAsShipped();
               const auto views = hud.gui->ViewsManager();
               // Opening and drawing make up one timed step, since a screen's first drawing
               // belongs to the cost of opening it.
               const auto measure = [&](PanelType screen, const std::function<void()>& open) {
                   frames.Step(engine::EnumText(screen), [&] { open(), hud.Step(); });
                   // Five unnamed frames let what the opening left behind run out before the next
                   // screen is timed. They count for the median only.
                   for (int i = 0; i < 5; ++i) frames.Step({}, [] { QuietHud::Step(); });
               };
               // Each screen is shown once in a play, and every run is a new process, so it is a
               // first opening each time.
               for (const PanelType screen :
                    {PanelType::Pause, PanelType::MusicSelection, PanelType::PlayersGuide, PanelType::Map,
                     PanelType::WeaponSelection, PanelType::HotMenuView, PanelType::Flying, PanelType::Vehicle,
                     PanelType::Respawn, PanelType::ProgressTracker})
                   measure(screen, [&] { views->ShowView(screen); });
               // These tabs are opened through SubViewManager, after the loop above has ended with
               // ProgressTracker; keep that order.
               for (const PanelType tab : {PanelType::Challenges, PanelType::ChallengeTrack, PanelType::Achievements,
                                           PanelType::Leaderboards})
                   measure(tab, [&] { engine::Scenes::Find<App::SubViewManager>()->ShowSubView(tab); });
           })
        .milliseconds;
});

}
