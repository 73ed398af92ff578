/*
 * Plays the same seconds in the city twice within one process and expects everybody in the same
 * places. State that survives the end of a run, such as a static variable or a random sequence
 * that goes on, shows up as a difference. For that each run starts with a new profile, and ends by
 * erasing it and shutting the loop down.
 */
#include "engine/scene/Scene.h"
#include "support/NewProfile.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

using namespace App;
using engine::Vector3;

/// Where everybody in the city is, once a second, while the hero makes trouble.
static std::vector<std::vector<Vector3>> Play() {
    constexpr int Seconds = 15;
    support::PrepareNewProfile();
    EXPECT_TRUE(support::StartScene("SceneSettings.City"));
    const auto director = engine::Scenes::Find<CityGameplayDirector>();
    director->Player()->Sceneling()->SetPosition({552, 20.3f, 759});
    std::vector<std::vector<Vector3>> places;
    for (int second = 0; second < Seconds; ++second) {
        support::Press(engine::KeyCode::MouseLeft, 0.5f);
        support::StepSeconds(0.5f);
        // The player comes first, then the enemies, then the vehicles, as their spawners list
        // them, so a changed order counts as a difference too.
        auto& now = places.emplace_back(std::vector{director->Player()->Position()});
        for (const auto& one : director->HumanSpawner()->SpawnedEnemies()) now.push_back(one->Position());
        engine::List<engine::Ref<VehicleComponents>> vehicles;
        director->GetManager<VehicleSpawner>()->GetSpawnedVehicles(vehicles);
        for (const auto& vehicle : vehicles) now.push_back(vehicle->Position());
    }
    support::EraseProfile();
    engine::Loop::ShutDown();
    return places;
}

// Or a test could fail because of those before it in its process.
TEST(Runs, AreTheSameWhateverWentBefore) {
    const auto first = Play(), second = Play();
    // Two runs of an empty city would be equal as well, so the last second must hold more than 20
    // places.
    EXPECT_GT(first.back().size(), 20u);
    // The mismatch stops at the first second that differs, and its index is that second.
    const auto differs = std::ranges::mismatch(first, second);
    EXPECT_EQ(differs.in1, first.end()) << "from second " << differs.in1 - first.begin();
}
