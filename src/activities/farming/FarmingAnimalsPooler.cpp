#include "activities/farming/AnimalSaveEntity.h"
#include "ai/machines/animals/Animal.h"
#include "app/gameplay/GameplayManager.h"
#include "engine/core/Describe.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/math/Rotation.h"
#include "engine/math/Vector.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Blueprint.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/FarmingSettings.h"

namespace App {

/// A stock of idle animals for each breed and variant, filled on request. The pens use `FarmingAnimalsSpawner`.
class FarmingAnimalsPooler final : public GameplayManager {
    ENGINE_TYPE(FarmingAnimalsPooler)
public:
    static constexpr int MAX_POOL_COUNT = 16, MAX_VARIANT_COUNT = 3;
    using Animals = engine::List<engine::Ref<Animal>>;

    bool AnimalsCreated() const { return animalsCreated; }
    const Animals& AllSpawned() const { return allSpawned; }

    void CreateAnimals() {
        if (!std::exchange(animalsCreating, true)) StartRunlet(FillStock());
    }

    engine::Ref<Animal> GetCachedAnimal(const std::string& breedID, int variant) {
        Animals& idle = cached[{breedID, variant}];
        if (idle.IsEmpty()) return {};
        allSpawned.Add(idle.TakeLast());
        return allSpawned.Last();
    }

    engine::Ref<Animal> ActivateAnimal(const std::string& breedID, int variant, engine::Vector3 position,
                                       engine::Quaternion rotation) {
        const auto animal = GetCachedAnimal(breedID, variant);
        if (!animal) return {};
        animal->Sceneling()->SetPose(position, rotation);
        animal->SetActive(true);
        return animal;
    }

    void RemoveAnimal(engine::Ref<Animal> animal) {
        allSpawned.Remove(animal);
        cached[{animal->Settings()->ID(), animal->SaveEntity() ? animal->SaveEntity()->blueprintVariationId : 0}].Add(
            animal);
        animal->SetActive(false);
    }

private:
    void OnDeinitialize() override {
        for (auto& [kind, idle] : cached) allSpawned.AddRange(idle);
        cached.clear();
        for (const auto& animal : std::exchange(allSpawned, {})) {
            if (!animal) continue;
            animal->Deinitialize();
            animal->Sceneling()->Destroy();
        }
    }

    /// One animal a frame.
    engine::Runlet FillStock() {
        const engine::Vector3 place = engine::Navigation::Nearest({}, 4000).position;
        for (const auto& breed : SettingsManager::FarmingAnimalsSettings()->Items())
            for (int i = 0; i < MAX_POOL_COUNT; ++i)
                for (int variant = 0; variant < std::min(breed.BlueprintVariants().Count(), MAX_VARIANT_COUNT);
                     ++variant) {
                    const auto load = breed.BlueprintVariants()[size_t(variant)].LoadAsync();
                    do co_await engine::NextFrame();
                    while (!load.IsDone());
                    if (load.HasFailed()) continue;
                    const auto animal =
                        load.Result()->Instantiate(place, engine::Quaternion())->FindComponent<Animal>();
                    animal->Initialize(m_GameplayDirector, SettingsManager::FarmingAnimalsSettings()->Find(breed.ID()),
                                       {});
                    animal->SetActive(false);
                    cached[{breed.ID(), variant}].Add(animal);
                }
        animalsCreated = true;
    }

    std::map<std::pair<std::string, int>, Animals> cached; ///< by breed and variant
    Animals allSpawned;
    bool animalsCreated = false, animalsCreating = false;
};

}

ENGINE_DESCRIBE(App::FarmingAnimalsPooler) {}
