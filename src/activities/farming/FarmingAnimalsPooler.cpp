/*
 * Fills stocks of idle animals, one for each breed and variant, and moves animals between idle and
 * handed-out lists. `CreateAnimals` starts a runlet that spreads the spawning over many frames,
 * and `AnimalsCreated` turns true once it has gone through the breeds. An animal taken out sits in
 * `spawned` under its kind and also in `allSpawned`, and the two must change together.
 * `RemoveAnimal` puts it back for reuse; `ClearCaches` destroys both stocks.
 */
#include "activities/farming/FarmingAnimalsPooler.h"
#include "engine/core/Describe.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "world/ai/machines/animals/Animal.h"

ENGINE_DESCRIBE(App::FarmingAnimalsPooler) {}

namespace App {

using engine::Ref;

void FarmingAnimalsPooler::CreateAnimals() {
    if (!std::exchange(animalsCreating, true)) StartRunlet(FillStock());
}

// One animal a frame.
engine::Runlet FarmingAnimalsPooler::FillStock() {
    constexpr float SearchRadius = 4000; // metres
    // With no navigable point in range, the animals are created at the origin.
    const auto found = engine::Navigation::Nearest({}, SearchRadius);
    const engine::Vector3 place = found ? found.position : engine::Vector3{};
    const auto breeds = SettingsManager::FarmingAnimalsSettings();
    // A breed with three or more variants gets 16 × 3 = 48 animals if each load succeeds.
    for (const auto& breed : breeds->Items())
        for (int i = 0; i < MAX_POOL_COUNT; ++i)
            for (int variant = 0; variant < std::min(breed.BlueprintVariants().Count(), MAX_VARIANT_COUNT); ++variant) {
                const auto load = breed.BlueprintVariants()[size_t(variant)].LoadAsync();
                do co_await engine::NextFrame();
                while (!load.IsDone());
                // A failed load leaves that stock one animal short; the rest still gets filled.
                if (load.HasFailed()) continue;
                const auto animal = load.Result()->Instantiate(place, engine::Quaternion())->FindComponent<Animal>();
                animal->Initialize(m_GameplayDirector, breeds->Find(breed.ID()), {});
                animal->SetActive(false);
                cached[{breed.ID(), variant}].Add(animal);
            }
    animalsCreated = true;
}

Ref<Animal> FarmingAnimalsPooler::GetCachedAnimal(const std::string& breedID, int variant) {
    Animals& idle = cached[{breedID, variant}];
    if (idle.IsEmpty()) return {};
    // Comes before `TakeLast`, which removes the animal this line reads.
    allSpawned.Add(idle.Last());
    return spawned[{breedID, variant}].Add(idle.TakeLast());
}

Ref<Animal> FarmingAnimalsPooler::ActivateAnimal(const std::string& breedID, int variant, engine::Vector3 position,
                                                 engine::Quaternion rotation) {
    const auto animal = GetCachedAnimal(breedID, variant);
    if (!animal) return {};
    animal->Sceneling()->SetPose(position, rotation);
    animal->SetActive(true);
    return animal;
}

void FarmingAnimalsPooler::RemoveAnimal(Ref<Animal> animal) {
    for (auto& [kind, animals] : spawned) {
        if (!animals.Remove(animal)) continue;
        cached[kind].Add(animal);
        allSpawned.Remove(animal);
        animal->SetActive(false);
    }
}

void FarmingAnimalsPooler::ClearCaches() {
    allSpawned.Clear();
    // Each stock is emptied before its animals are destroyed, so the maps never list a destroyed
    // one.
    for (Stock* stock : {&cached, &spawned})
        for (const auto& [kind, animals] : std::exchange(*stock, {}))
            for (const auto& animal : animals) {
                if (!animal) continue;
                animal->Deinitialize();
                animal->Sceneling()->Destroy();
            }
}

}
