#include "Side.h"
#include "engine/loop/Profiler.h"
#include "engine/navigation/Navigation.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "journey/Tour.h"
#include "world/characters/EnemyAgent.h"
#include "world/population/DestroySceneling.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/RoadGraph.h"
#include <iostream>
#include "world/characters/EnemyAgent.h"
#include "world/population/DestroySceneling.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/RoadGraph.h"

namespace {

/// A hundred people surround the hero.
struct Crowd : Tour {
    explicit Crowd(int count = 100) {
        director->GetManager<App::VehicleSpawner>()->SetCanSpawn(false);
        const auto people = director->GetManager<App::HumanSpawner>();
        auto& kinds = App::SettingsManager::EnemySettings()->Items();
        engine::Vector3 place;
        engine::NavPoint hit;
        for (int i = 0; people->SpawnedEnemies().Count() < count; ++i)
            if (people->TryFindPosition(place, hit, {}, 1, -20, false, true))
                people->SpawnHuman(people->CreateEnemy(&kinds[i % 12]), place, {}, false);
        for (int i = 0; i < 120; ++i) engine::Loop::Step(Frame);
    }
};

const Figure speed("a minute among a hundred people, share of real time", 0.33, [] {
    const Crowd crowd;
    const double start = ThreadSeconds();
    for (int i = 0; i < 3600; ++i) engine::Loop::Step(Tour::Frame);
    const double share = (ThreadSeconds() - start) / 60;
    PrintProfile();
    return share;
});

const Figure traffic("a minute of full traffic at the main crossing, share of real time", 0.15, [] {
    const Tour tour;
    tour.hero->Sceneling()->SetPosition({312, 20.2f, 312});
    support::StepSeconds(45);
    const double start = ThreadSeconds();
    support::StepSeconds(60);
    const double share = (ThreadSeconds() - start) / 60;
    PrintProfile();
    engine::List<engine::Ref<App::VehicleComponents>> vehicles;
    tour.director->GetManager<App::VehicleSpawner>()->GetSpawnedVehicles(vehicles);
    std::printf("  %d vehicles\n", vehicles.Count());
    return share;
});

const Figure rushHour("a minute of 30 cars in traffic among a hundred people, share of real time", 0.33, [] {
    const Crowd crowd(109); // the pool has too few drivers left, so some of these become one
    for (const auto& person : crowd.director->GetManager<App::HumanSpawner>()->SpawnedEnemies())
        person->FindComponent<App::DestroySceneling>()->IsActive = false;
    const auto spawner = crowd.director->GetManager<App::VehicleSpawner>();
    engine::List<engine::Ref<App::RoadSegment>> segments;
    App::FindRoadSegments(crowd.hero->Position(), 140, segments);
    int cars = 0;
    for (const auto& segment : segments) {
        for (const auto& lane : segment->road->routes) {
            const engine::Vector3 place = segment->Sceneling()->PointToWorld({lane->offset, 0, segment->Length / 2});
            if (cars == 30 || segment->Length < 12) continue;
            spawner->SpawnAIVehicleOnSegment("Vehicle.Car", place, lane->GetRotation(segment), segment, lane,
                                             [&](const auto& car) {
                                                 car->template FindComponent<App::DestroySceneling>()->IsActive = false,
                                                               ++cars;
                                             },
                                             App::EnemyType::Civil, {});
            support::StepFrames(4);
        }
    }
    const double start = ThreadSeconds();
    support::StepSeconds(60);
    const double share = (ThreadSeconds() - start) / 60;
    PrintProfile();
    std::printf("  %d cars; %d people at the end, drivers included\n", cars,
                crowd.director->GetManager<App::HumanSpawner>()->SpawnedEnemies().Count());
    return share;
});

const Figure quiet("allocations in 100 quiet frames of the city", 0, [] {
    const Crowd crowd;
    for (int i = 0; i < 600; ++i) engine::Loop::Step(Tour::Frame);
    const size_t before = Allocations();
    for (int i = 0; i < 100; ++i) engine::Loop::Step(Tour::Frame);
    return double(Allocations() - before);
});

struct TourFrame {
    double seconds; ///< of the main thread's work
    double elapsed; ///< seconds with its waits for other threads, and for a busy machine
    const char* leg;
    float time; ///< seconds since the leg began
};

double ClockSeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// As in play, files are read and navigation tiles are rebuilt on other threads.
std::vector<TourFrame> TimeTour(bool isProfiling = false) {
    const Tour tour;
    support::StepSeconds(1);
    engine::Profiler::SetOn(isProfiling);
    engine::Assets::SetWaiting(false);
    engine::Jobs::SetSynchronous(false);
    std::vector<TourFrame> frames;
    for (const Tour::Leg& leg : Tour::Legs()) {
        double last = ThreadSeconds(), lastClock = ClockSeconds();
        tour.Go(leg, [&](float time) {
            frames.push_back({ThreadSeconds() - last, ClockSeconds() - lastClock, leg.name, time});
            last = ThreadSeconds(), lastClock = ClockSeconds();
        });
    }
    return frames;
}

/// A slow frame counts as far as every other run has one as slow nearby: what remains is the game's own doing, not the
/// machine's. Background work ends a little sooner or later in each run.
double WorstOverMedian(std::span<const std::vector<TourFrame>> runs, double TourFrame::* measure, const char* name) {
    constexpr float Nearby = 1; // seconds
    std::vector<TourFrame> frames = runs.front();
    for (const std::vector<TourFrame>& other : runs.subspan(1))
        for (TourFrame& frame : frames) {
            double slowest = 0;
            for (const TourFrame& each : other)
                if (each.leg == frame.leg && std::abs(each.time - frame.time) < Nearby)
                    slowest = std::max(slowest, each.*measure);
            if (slowest > 0) frame.*measure = std::min(frame.*measure, slowest);
        }
    std::ranges::sort(frames, std::greater(), measure);
    const double median = frames[frames.size() / 2].*measure;
    std::printf("  %s: %zu frames, median %.2f ms\n", name, frames.size(), median * 1000);
    for (const TourFrame& frame : std::span(frames).first(8))
        std::printf("    %4.1f medians: %s, %.2f s\n", frame.*measure / median, frame.leg, frame.time);
    return frames.front().*measure / median;
}

const Figure hitches("worst frame of the way across the city, medians", 3, [] {
    const std::array runs{TimeTour(), TimeTour(), TimeTour()};
    WorstOverMedian(runs, &TourFrame::elapsed, "with waits (true only on an idle machine)");
    const double worst = WorstOverMedian(runs, &TourFrame::seconds, "the main thread's work");
    TimeTour(true);
    for (const auto& frame : std::span(engine::Profiler::SlowestFrames()).first(3))
        engine::Profiler::Print(std::cout, frame);
    std::cout.flush();
    return worst;
});

}
