/*
 * Each figure here builds a fresh Tour or Crowd, lets the city settle, and only then measures.
 * Three divide the processor seconds of a simulated minute by 60, two hand a play to
 * FindWorstFrame, and one counts allocations. Set-up and settling always come before the clock or
 * the counter is read, and the profile after it, so neither ends up in the result.
 */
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
#include "world/weather/WeatherManager.h"
#include <iostream>

namespace {

/// A hundred people surround the hero.
struct Crowd : Tour {
    explicit Crowd(int count = 100) {
        // No vehicles spawn from here on, so figures built on a Crowd have only the cars they add
        // themselves.
        director->GetManager<App::VehicleSpawner>()->SetCanSpawn(false);
        const auto people = director->GetManager<App::HumanSpawner>();
        auto& kinds = App::SettingsManager::EnemySettings()->Items();
        engine::Vector3 place;
        engine::NavPoint hit;
        // A place that cannot be found costs a turn but adds nobody, so i may run well past count.
        // People already in the city count too. The kinds repeat after twelve, so the catalogue
        // needs at least that many items.
        for (int i = 0; people->SpawnedEnemies().Count() < count; ++i)
            if (people->TryFindPosition(place, hit, {}, 1, -20, false, true))
                people->SpawnHuman(people->CreateEnemy(&kinds[i % 12]), place, {}, false);
        for (int i = 0; i < 120; ++i) engine::Loop::Step(Frame);
    }
};

const CityFigure speed("a minute among a hundred people, share of real time", 0.33, [] {
    const Crowd crowd;
    // 12 processor seconds for the 60 played would give 0.2.
    const double share = ProcessorSeconds([] { support::StepSeconds(60); }) / 60;
    // Plays on for another five seconds with the profiler on, so it has to follow the timing.
    PrintProfile();
    return share;
});

const CityFigure traffic("a minute of full traffic at the main crossing, share of real time", 0.15, [] {
    const Tour tour;
    // The jump and the 45 seconds after it, in which the streets can fill, are left out of the
    // share.
    tour.hero->Sceneling()->SetPosition({312, 20.2f, 312});
    support::StepSeconds(45);
    const double share = ProcessorSeconds([] { support::StepSeconds(60); }) / 60;
    PrintProfile();
    engine::List<engine::Ref<App::VehicleComponents>> vehicles;
    tour.director->GetManager<App::VehicleSpawner>()->GetSpawnedVehicles(vehicles);
    std::printf("  %d vehicles\n", vehicles.Count());
    return share;
});

/// Where most of the street's small scenes are around him.
const CityFigure scenes("a minute among the small scenes of the promenade, share of real time", 0.25, [] {
    const Tour tour;
    tour.hero->Sceneling()->SetPosition({330, 20.2f, 243});
    support::StepSeconds(30);
    const double share = ProcessorSeconds([] { support::StepSeconds(60); }) / 60;
    PrintProfile();
    std::printf("  %d people\n", tour.director->GetManager<App::HumanSpawner>()->GetHumanCount());
    return share;
});

/// What the highest quality level allows, drivers among the people.
const CityFigure busiest("a frame of 44 people and 26 cars in traffic, ms", 3, [] {
    // The result is the median frame, not the worst: a worst frame of 6 ms at 3 medians gives 2
    // ms.
    return FindWorstFrame([](PlayedFrames& frames) {
               constexpr int People = 44, Cars = 26;
               // 18 people on foot; the drivers of the 26 cars make up the rest of the 44.
               const Crowd crowd(People - Cars);
               const auto people = crowd.director->GetManager<App::HumanSpawner>();
               // With spawning stopped and each DestroySceneling switched off, the number of
               // people is meant to hold through all frames.
               people->SetCanSpawn(false);
               for (const auto& person : people->SpawnedEnemies())
                   person->FindComponent<App::DestroySceneling>()->IsActive = false;
               const auto spawner = crowd.director->GetManager<App::VehicleSpawner>();
               engine::List<engine::Ref<App::RoadSegment>> segments;
               App::FindRoadSegments(crowd.hero->Position(), 140, segments);
               int cars = 0;
               for (const auto& segment : segments) {
                   for (const auto& lane : segment->road->routes) {
                       // The middle of the lane: on a segment 30 long, 15 along it and the lane's
                       // offset to the side.
                       const engine::Vector3 place =
                           segment->Sceneling()->PointToWorld({lane->offset, 0, segment->Length / 2});
                       // Once the cars are complete the loops run out without spawning. Segments
                       // shorter than 12 are passed over.
                       if (cars == Cars || segment->Length < 12) continue;
                       // The count rises in this callback and not at the call, so the limit above
                       // sees only cars that were handed over.
                       const auto keep = [&](const auto& car) {
                           car->template FindComponent<App::DestroySceneling>()->IsActive = false;
                           ++cars;
                       };
                       spawner->SpawnAIVehicleOnSegment("Vehicle.Car", place, lane->GetRotation(segment), segment, lane,
                                                        keep, App::EnemyType::Civil, {});
                       support::StepFrames(4);
                   }
               }
               // Comes after the set-up, so that people and cars are placed before other threads
               // take part.
               PlayAsShipped();
               for (int i = 0; i < 600; ++i) frames.Step("traffic, frame " + std::to_string(i));
               std::printf("  %d cars, %d people\n", cars, people->SpawnedEnemies().Count());
           })
        .Median();
});

const CityFigure quiet("allocations in 100 quiet frames of the city", 0, [] {
    const Crowd crowd;
    engine::Scenes::Find<App::Weathers::WeatherManager>()->OnStopProgressState(); // or people open their umbrellas
    // Ten times the counted frames go by first, so that first-time work and growing buffers are
    // not counted.
    for (int i = 0; i < 600; ++i) engine::Loop::Step(Tour::Frame);
    // Allocations is a running total, so only the difference counts; with an aim of 0 a single one
    // is too many.
    const size_t before = Allocations();
    for (int i = 0; i < 100; ++i) engine::Loop::Step(Tour::Frame);
    return double(Allocations() - before);
});

/// What a frame asks for is finished in the next, so that runs repeat; in play that is spread, a millisecond a frame.
const CityFigure hitches("worst frame of the way across the city, ms", PhoneFrame, [] {
    return FindWorstFrame([](PlayedFrames& frames) {
               const Tour tour;
               // The shop on the way puts up all its weapons at once; in play their files take many frames.
               std::vector<engine::List<engine::Held<engine::Blueprint>>> weapons;
               for (const char* folder : {"Assets/weapons/guns", "Assets/weapons/melee", "Assets/templates/thrown"})
                   weapons.push_back(engine::Assets::LoadFolder<engine::Blueprint>(folder));
               support::StepSeconds(1);
               // The weapons above are loaded and held before this, so their files do not weigh on
               // the leg that passes the shop.
               PlayAsShipped();
               for (const Tour::Leg& leg : Tour::Legs())
                   tour.Go(leg, {}, [&](float time) {
                       // Four characters of the time are kept: 3.25 stays 3.25, and 12.345678
                       // becomes 12.3. The name has to be passed before the step, as the profiled
                       // run prints it from the timed ones.
                       frames.Step(std::string(leg.name) + ", second " + std::to_string(time).substr(0, 4),
                                   [] { engine::Loop::Step(Tour::Frame); });
                   });
           })
        .milliseconds;
});

}
