/*
 * Loads the blueprint of a breed over several frames, instantiates it as an animal and keeps it in
 * a list. The list is what ties the methods together: spawning adds to it, removal takes one out
 * and destroys it, and shutdown despawns whatever is left.
 */
#include "world/animals/FarmingAnimalsSpawner.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "world/ai/machines/animals/Animal.h"

ENGINE_DESCRIBE(App::FarmingAnimalsSpawner) {}

namespace App {

using engine::Ref;

engine::Runlet FarmingAnimalsSpawner::SpawnAnimal(std::string breedID, int variantIndex, engine::Vector3 position,
                                                  engine::Quaternion rotation,
                                                  std::function<void(const Ref<Animal>&)> callback) {
    const auto breed = SettingsManager::FarmingAnimalsSettings()->Find(breedID);
    if (!breed) co_return;
    // `variantIndex` must be a valid index into the breed's variants.
    const auto load = breed->BlueprintVariants()[size_t(variantIndex)].LoadAsync();
    while (!load.IsDone()) co_await engine::NextFrame();
    // Frames have passed since the call, so the director may be gone by now.
    if (load.HasFailed() || !m_GameplayDirector) co_return;
    const auto animal = load.Result()->Instantiate(position, rotation)->FindComponent<Animal>();
    animal->Initialize(m_GameplayDirector, breed, {});
    animal->SetActive(false);
    m_SpawnedAnimals.Add(animal);
    callback(animal);
}

void FarmingAnimalsSpawner::RemoveAnimal(Ref<Animal> animal) {
    m_SpawnedAnimals.Remove(animal);
    animal->Deinitialize();
    animal->Sceneling()->Destroy();
}

void FarmingAnimalsSpawner::OnDeinitialize() {
    // `TakeLast` shortens the list first, so the loop ends whatever a despawn does.
    while (!m_SpawnedAnimals.IsEmpty())
        if (const auto animal = m_SpawnedAnimals.TakeLast()) animal->Despawn(true);
}

}
